/** Rejects if the promise has not settled after the given number of milliseconds. */
export const withTimeout = <T>(promise: Promise<T>, milliseconds: number): Promise<T> =>
  Promise.race([
    promise,
    new Promise<never>((_, reject) =>
      setTimeout(() => reject(new Error(`No answer after ${milliseconds} ms`)), milliseconds),
    ),
  ]);

/**
 * Longest wait, in milliseconds, until the org says whether it has carried out a save whose response was lost. If it
 * takes longer, there is probably no connection, and the user should be told.
 */
export const lostResponseTimeout = 10_000;

/**
 * The same before the save is repeated. It can't be repeated without that answer, so this allows as much time as for
 * the save itself.
 */
export const repeatedSaveTimeout = 60_000;
