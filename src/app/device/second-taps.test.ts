import { ignoreSecondTaps } from './second-taps';

it('keeps the second tap of two from what the first has uncovered', () => {
  const reached: string[] = [];
  const [dialog, account] = ['dialog', 'account'].map((name) => {
    const button = document.createElement('button');
    button.addEventListener('click', () => reached.push(name));
    document.body.append(button);
    return button;
  });
  const tap = (target: HTMLElement, at: number, x = 100) => {
    const event = new PointerEvent('click', { bubbles: true, clientX: x, pointerType: 'touch' });
    vi.spyOn(event, 'timeStamp', 'get').mockReturnValue(at);
    target.dispatchEvent(event);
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
});
