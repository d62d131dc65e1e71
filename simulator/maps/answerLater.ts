export type Answer = (status: string, answer: any) => void

/** Answers come later, as from a server. */
export const answerLater = (done: Answer, isFound: boolean, found: object) =>
  setTimeout(() => (isFound ? done('complete', { info: 'OK', ...found }) : done('no_data', {})), 100)
