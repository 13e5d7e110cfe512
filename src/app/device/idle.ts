/** Runs the task when the browser is idle, within one second. Without support for this, runs it at once. */
export function whenIdle(task: () => void): void {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(task, { timeout: 1000 });
  else setTimeout(task);
}
