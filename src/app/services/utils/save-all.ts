/**
 * Saves several records at the same time. Returns the records that the org has not accepted, and the reason
 * for the latest failure.
 */
export async function saveAll<T>(
  records: T[],
  save: (record: T, task: (failure: unknown) => unknown) => Promise<boolean>,
): Promise<{ failed: T[]; reason: unknown }> {
  let reason: unknown;
  const keepReason = async (failure: unknown) => (reason = failure);
  const saved = await Promise.all(records.map((record) => save(record, keepReason)));
  return { failed: records.filter((_, index) => !saved[index]), reason };
}
