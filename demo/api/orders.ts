import type { Endpoints } from '../answers.ts'

export const endpoints: Endpoints = {}
