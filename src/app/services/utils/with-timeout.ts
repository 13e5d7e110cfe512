/** Rejects if the promise has not settled after the given number of milliseconds. */
export async function withTimeout<T>(promise: Promise<T>, milliseconds: number): Promise<T> {
  let timer: ReturnType<typeof setTimeout>;
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`No answer after ${milliseconds} ms`)), milliseconds);
  });
  return Promise.race([promise, timeout]).finally(() => clearTimeout(timer));
}

/**
 * Longest wait, in milliseconds, until the org says whether it has carried out a save whose response was lost. If it
 * takes longer, there is probably no connection, and the user should be told.
 */
export const lostResponseTimeout = 10_000;

/**
 * Longest wait for this answer before a save is repeated, or after the org has responded that it can't find the
 * record. It is longer, because the save can't continue without the answer, or because there is a connection.
 */
export const repeatedSaveTimeout = 60_000;
