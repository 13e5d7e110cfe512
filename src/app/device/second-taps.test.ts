import { ignoreSecondTaps } from './second-taps';

it('The second tap of a double tap does not reach the element that the first tap uncovered', () => {
  const reached: string[] = [];
  const [dialog, account] = ['dialog', 'account'].map((name) => {
    const button = document.createElement('button');
    button.addEventListener('click', () => reached.push(name));
    document.body.append(button);
    return button;
  });
  const click = (target: HTMLElement, time: number, x: number) => {
    // Older iPads report a mouse here, and don't count clicks.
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

  // A tap on a caption makes the browser click its field as well. This second click has to arrive.
  click(account, 2300, 400);
  expect(reached.at(-1)).toBe('account');
});
