/** Time at which a request started and ended. `end` is null while the request is still running. */
interface Span {
  start: number;
  end: number | null;
}

/**
 * Returns how many requests had to wait for each other: the length of the longest chain in which each request
 * starts after the previous one has ended. Requests that are still running don't count, because the user did
 * not have to wait for them.
 */
export function requestsInARow(requests: Span[]): number {
  const ended = requests.filter(
    (request): request is { start: number; end: number } => request.end !== null,
  );
  let count = 0;
  let lastEnd = -Infinity;
  // Always continue the chain with the request that ends first, because it leaves most time for others.
  for (const { start, end } of ended.sort((a, b) => a.end - b.end)) {
    if (start < lastEnd) continue;
    count++;
    lastEnd = end;
  }
  return count;
}
