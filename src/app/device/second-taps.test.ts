import { ignoreHeldKeys, ignoreSecondTaps } from './second-taps';

it('A double tap that closes a dialog does not also tap the element below the dialog', () => {
  const reached: string[] = [];
  const [dialog, account] = ['dialog', 'account'].map((name) => {
    const button = document.createElement('button');
    button.addEventListener('click', () => reached.push(name));
    document.body.append(button);
    return button;
  });
  const click = (target: HTMLElement, time: number, x: number) => {
    // On older iPads, click events say that they come from a mouse, and don't contain the number of clicks.
    const event = new PointerEvent('click', { bubbles: true, clientX: x, pointerType: 'mouse' });
    vi.spyOn(event, 'timeStamp', 'get').mockReturnValue(time);
    target.dispatchEvent(event);
  };
  const tap = (target: HTMLElement, time: number, x = 100) => {
    target.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, pointerType: 'touch' }));
    click(target, time, x);
  };
  ignoreSecondTaps(document);

  tap(dialog, 1000);
  tap(account, 1200, 110);
  tap(account, 1500, 110);
  expect(reached).toEqual(['dialog']);
  tap(account, 2000, 110);
  tap(account, 2200, 110);
  tap(dialog, 2300, 400);
  expect(reached).toEqual(['dialog', 'account', 'account', 'dialog']);

  // When the user taps the caption of a field, the browser also clicks the field. This click must not be
  // ignored.
  click(account, 2300, 400);
  expect(reached.at(-1)).toBe('account');
});

it.each([
  ['Enter', 'button', { isHandled: false, isPrevented: true }],
  ['Escape', 'button', { isHandled: false, isPrevented: true }],
  ['Enter', 'textarea', { isHandled: false, isPrevented: false }],
  ['Backspace', 'input', { isHandled: true, isPrevented: false }],
])('If the user holds %s in a %s, the repeated events have this effect: %o', (key, tag, effect) => {
  const page = document.implementation.createHTMLDocument();
  ignoreHeldKeys(page);
  const element = page.body.appendChild(page.createElement(tag));
  const handler = vi.fn();
  element.addEventListener('keydown', handler);
  const press = (repeat: boolean) =>
    !element.dispatchEvent(
      new KeyboardEvent('keydown', { key, repeat, bubbles: true, cancelable: true }),
    );
  expect(press(false)).toBe(false);
  const isPrevented = press(true);
  expect({ isHandled: handler.mock.calls.length === 2, isPrevented }).toEqual(effect);
});
