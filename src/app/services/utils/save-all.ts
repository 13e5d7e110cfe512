/** Saves all records at the same time. Returns those that the org has not accepted, and the last failure. */
export async function saveAll<T>(
  records: T[],
  save: (record: T, task: (failure: unknown) => unknown) => Promise<boolean>,
): Promise<{ left: T[]; reason: unknown }> {
  let reason: unknown;
  const note = async (failure: unknown) => (reason = failure);
  const saved = await Promise.all(records.map((record) => save(record, note)));
  return { left: records.filter((_, at) => !saved[at]), reason };
}
