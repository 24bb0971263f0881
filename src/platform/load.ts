import { loadAnew } from './anew'
import { agrees, feedback, showLoading } from './feedback'

/**
 * Loads the code that a tap has asked for. No other tap counts meanwhile, and whoever has left the page gets nothing more. Without it
 * only the whole client can be loaded anew, which forgets what was typed.
 */
export async function load<Part>(part: Promise<Part>): Promise<Part> {
  const { page } = feedback
  const loaded = showLoading({ title: '加载中', mask: true })
  const code = await part.catch(console.warn).finally(loaded)
  if (code && feedback.page === page) return code
  if (!code && await agrees('这个功能没有加载出来，需要刷新页面后再试', { confirmText: '刷新' })) void loadAnew()
  throw new Error('load:fail cancel')
}
