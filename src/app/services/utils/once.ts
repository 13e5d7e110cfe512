const busy = new WeakSet<object>();

/** Runs the task unless the owner's previous one is still running. Prevents double taps. */
export async function once(owner: object, work: () => Promise<unknown>): Promise<void> {
  if (busy.has(owner)) return;
  busy.add(owner);
  try {
    await work();
  } finally {
    busy.delete(owner);
  }
}
