import { orSign } from '@/core/picture'
import { webRoot } from '@/platform/site'

/** A picture of the red packets, which lie on the operator's server. */
export const pageImg = (name: string): string | undefined => orSign(`${webRoot}/statics/images/fxhb/${name}.png`, 'fxhb/' + name)
