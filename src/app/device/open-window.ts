/**
 * Error for a new window that the browser has blocked. Browsers allow new windows only shortly after a tap.
 */
export class WindowBlocked extends Error {}

export function openWindow(url: string): void {
  if (!window.open(url, '_blank')) throw new WindowBlocked(`The browser has not opened ${url}`);
}
