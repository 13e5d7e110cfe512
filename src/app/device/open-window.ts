/** A browser opens no window long after the user's last tap. With another one it does. */
export class WindowBlocked extends Error {}

export function openWindow(url: string): void {
  if (!window.open(url, '_blank')) throw new WindowBlocked(`The browser has not opened ${url}`);
}
