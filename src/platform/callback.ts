/** What an operation of the phone tells its caller. */
export interface Result { errMsg: string }

/** Every operation ends in exactly one of `success` and `fail`, and then in `complete`. */
export interface Callbacks<Success = Result> {
  success?(result: Success): void
  fail?(failure: Result): void
  complete?(result: Success | Result): void
}

/** Hands the end of an operation to the caller's callbacks. */
export function settle<Success>(work: Promise<Success>, { success, fail, complete }: Callbacks<Success>): Promise<void> {
  const end = <R extends Success | Result>(callback: ((result: R) => void) | undefined, result: R) => {
    try { callback?.(result) } finally { complete?.(result) }
  }
  return work.then(
    result => end(success, result),
    (reason: unknown) => end(fail, { errMsg: reasonText(reason) }),
  )
}

/** Whether a failure says that the shopper cancelled. */
export const wasCancelled = (error: unknown): boolean => /cancel/i.test(String((error as Partial<Error> | undefined)?.message))

const reasonText = (reason: unknown): string =>
  (reason instanceof Error ? reason.message : (reason as Partial<Result> | undefined)?.errMsg ?? String(reason)) || '操作没有成功，请稍后重试'

/** A phone that wakes runs its timers first; what happened meanwhile is told right after. */
export async function passed(milliseconds: number): Promise<true> {
  for (const part of [milliseconds, 500]) await new Promise(done => setTimeout(done, part))
  return true
}

/** Gives up on an answer that may never come. */
export const within = <Answer>(milliseconds: number, answer: Promise<Answer>, late = '没有回应，请重试'): Promise<Answer> =>
  Promise.race([answer, passed(milliseconds).then(() => { throw new Error(late) })])
