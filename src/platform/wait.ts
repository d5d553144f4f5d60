/** Resolves after so many ms. What belongs to a page waits by `page.later`. */
export const wait = (ms: number) =>
  new Promise<void>((resolve) => {
    setTimeout(resolve, ms)
  })
