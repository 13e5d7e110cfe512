import { OnScreenKeyboard } from './on-screen-keyboard';

describe('OnScreenKeyboard', () => {
  const [field, otherField] = [document.createElement('input'), document.createElement('input')];
  const send = (event: string) => dispatchEvent(new Event(event));

  beforeEach(() => document.body.append(field, otherField));
  afterEach(() => void vi.useRealTimers());

  it('stays open if the user taps another text field while it closes', async () => {
    const keyboard = new OnScreenKeyboard();
    field.focus();
    send('keyboardDidShow');
    const isClosed = keyboard.close();
    expect(document.activeElement).not.toBe(field);
    otherField.focus();
    send('keyboardDidHide');
    expect(await isClosed).toBe(false);
    expect(document.activeElement).toBe(otherField);
  });

  it('makes the user wait only once if the tablet does not report that it has closed', async () => {
    vi.useFakeTimers();
    const keyboard = new OnScreenKeyboard();
    send('keyboardDidShow');
    const isClosed = keyboard.close();
    vi.advanceTimersByTime(1000);
    expect(await isClosed).toBe(true);
    expect(await keyboard.close()).toBe(true);
  });
});
