import { ok, refuse, type Endpoints } from '../answers.ts'
import { findShopper, openSession } from '../shoppers.ts'

export const endpoints: Endpoints = {
  'user/login': ({ username, password }) => {
    const user = findShopper(username)
    return user && user.password === password ? ok(openSession(user)) : refuse('用户名或密码不正确')
  },
}
