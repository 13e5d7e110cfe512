/** Error for a window that the browser blocked. Browsers only open windows shortly after the user's tap. */
export class WindowBlocked extends Error {}

export function openWindow(url: string): void {
  if (!window.open(url, '_blank')) throw new WindowBlocked(`The browser has not opened ${url}`);
}
