const busyOwners = new WeakSet<object>();

/** Runs the task unless the owner's previous one is still running. Prevents double taps. */
export async function once(owner: object, task: () => Promise<unknown>): Promise<void> {
  if (busyOwners.has(owner)) return;
  busyOwners.add(owner);
  try {
    await task();
  } finally {
    busyOwners.delete(owner);
  }
}
