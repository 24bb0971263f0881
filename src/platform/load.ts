import { feedback, showLoading } from './feedback'

/** Loads the code that a tap has asked for. No other tap counts meanwhile, and whoever has left the page gets nothing more. */
export async function load<Part>(part: Promise<Part>): Promise<Part> {
  const { page } = feedback
  const loaded = showLoading({ title: '加载中', mask: true })
  const code = await part.catch(cause => { throw new Error('没有加载出来，请检查网络后重试', { cause }) }).finally(loaded)
  if (feedback.page !== page) throw new Error('load:fail cancel')
  return code
}
