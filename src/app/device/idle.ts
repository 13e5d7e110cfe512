/**
 * Runs the task when the browser is idle, but after one second at the latest. Browsers that can't tell
 * whether they are idle run it immediately.
 */
export function whenIdle(task: () => void): void {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(task, { timeout: 1000 });
  else setTimeout(task);
}
