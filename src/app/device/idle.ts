/** Runs the task when the browser is idle, within one second. Without support for this, runs it at once. */
export function whenIdle(work: () => void): void {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(work, { timeout: 1000 });
  else setTimeout(work);
}
