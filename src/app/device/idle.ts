/** Does it once the screen has nothing else to do, or after a second. Where the browser cannot tell, it does so at once. */
export function whenIdle(work: () => void): void {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(work, { timeout: 1000 });
  else setTimeout(work);
}
