import { isWritten, loadAnew } from './anew'
import { agrees, feedback, showLoading } from './feedback'

/** Asks for a part of the client until it comes, three times at most: on bad lines a file gets lost now and then. */
export async function insist<Part>(ask: () => Promise<Part>, times = 3): Promise<Part> {
  try {
    return await ask()
  } catch (error) {
    if (times === 1) throw error
    await new Promise(done => setTimeout(done, 500))
    return insist(ask, times - 1)
  }
}

/**
 * Loads the code that a tap has asked for. No other tap counts meanwhile, and whoever has left the page gets nothing more. Without it
 * only the whole client can be loaded anew, which forgets what was typed.
 */
export async function load<Part>(part: () => Promise<Part>): Promise<Part> {
  const { page } = feedback
  const loaded = showLoading({ title: '加载中', mask: true })
  const code = await insist(part).catch(console.warn).finally(loaded)
  if (code && feedback.page === page) return code
  const loss = isWritten() ? '。还没有提交的内容要重新填写' : ''
  if (!code && await agrees('这个功能没有加载出来，需要刷新页面后再试' + loss, { confirmText: '刷新' })) void loadAnew()
  throw new Error('load:fail cancel')
}
