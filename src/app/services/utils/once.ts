const busy = new WeakSet<object>();

/** Does the work unless its owner is still busy with the one before: a hurried user taps twice. */
export async function once(owner: object, work: () => Promise<unknown>): Promise<void> {
  if (busy.has(owner)) return;
  busy.add(owner);
  try {
    await work();
  } finally {
    busy.delete(owner);
  }
}
