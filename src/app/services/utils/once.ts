const busyOwners = new WeakSet<object>();

/**
 * Runs the task unless the previous task of the same owner, such as a page, is still running. A double tap
 * then runs the task only once.
 */
export async function once(owner: object, task: () => Promise<unknown>): Promise<void> {
  if (busyOwners.has(owner)) return;
  busyOwners.add(owner);
  try {
    await task();
  } finally {
    busyOwners.delete(owner);
  }
}
