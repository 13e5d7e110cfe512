/** Rejects if the promise has not settled after the given number of milliseconds. */
export const withTimeout = <T>(promise: Promise<T>, milliseconds: number): Promise<T> =>
  Promise.race([
    promise,
    new Promise<never>((_, reject) =>
      setTimeout(() => reject(new Error('The org does not respond')), milliseconds),
    ),
  ]);
