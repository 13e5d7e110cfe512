import { TestBed } from '@angular/core/testing';
import { AlertController, ModalController, PopoverController } from '@ionic/angular';
import { NotificationsService } from './notifications.service';

describe('questions to the user', () => {
  const create = vi.fn();
  let notifications: NotificationsService;

  const closedWith = (detail: object) =>
    create.mockResolvedValueOnce({
      present: vi.fn(),
      addEventListener: vi.fn(),
      onDidDismiss: async () => detail,
    });

  beforeEach(() => {
    create.mockReset();
    TestBed.configureTestingModule({
      providers: [AlertController, ModalController, PopoverController].map((provide) => ({
        provide,
        useValue: { create },
      })),
    });
    notifications = TestBed.inject(NotificationsService);
  });

  it.each([
    ['accept', true, true],
    ['cancel', false, false],
    ['backdrop', false, undefined],
  ])('take %s as %s', async (role, answer, toSegmenter) => {
    closedWith({ role });
    expect(await notifications.showAlert('Borrar', '¿Seguro?', 'Si', 'No')).toBe(answer);
    const [{ buttons }] = create.mock.lastCall as [{ buttons: { text: string }[] }];
    expect(buttons.map(({ text }) => text)).toEqual(['No', 'Si']);

    closedWith({ role });
    expect(await notifications.showAlertAceptarCancelarSegmentador('Aviso', '')).toBe(toSegmenter);
  });

  it('begin a new line where a service wants one, and show its other signs as they are', async () => {
    closedWith({});
    await notifications.showAlertAceptar('Stock', 'Sin M1<br><br/>Sin <b>B1</b>');
    expect(create.mock.lastCall).toMatchObject([{ message: 'Sin M1\n\nSin <b>B1</b>' }]);
  });

  it.each([
    ['accept', 'b', 'b'],
    ['accept', undefined, undefined],
    ['cancel', 'b', undefined],
  ])('give a choice that was accepted: %s %s', async (role, values, answer) => {
    closedWith({ role, data: { values } });
    const choices = ['a', 'b'].map((value) => ({ value, label: value, validFor: '' }));
    expect(await notifications.showChoice('Frente', choices, 'a')).toBe(answer);
  });

  it.each([
    ['wait for a choice', undefined, false],
    ['may leave the present choice', 'a', true],
    ['may leave it at none', '', true],
  ])('%s', async (_, chosen, closesWithout) => {
    closedWith({ role: 'cancel' });
    await notifications.showChoice('Tipo', [{ value: 'a', label: 'A' }], chosen);
    const [{ buttons }] = create.mock.lastCall as [
      { buttons: { handler?: (value?: string) => boolean }[] },
    ];
    const accept = buttons[1].handler!;
    expect([accept(), accept('a')]).toEqual([closesWithout, true]);
  });

  it('hear a choice that comes before the popover has come to rest', async () => {
    const listeners: ((detail: object) => void)[] = [];
    create.mockResolvedValueOnce({
      present: async () => listeners.forEach((hear) => hear({ data: 'quick' })),
      onWillDismiss: () => new Promise((resolve) => listeners.push(resolve)),
    });
    const Popover = class {
      close = vi.fn<(result?: string) => void>();
    };
    expect(await notifications.openPopover(Popover)).toBe('quick');
  });

  it('open once when the user taps twice', async () => {
    closedWith({ data: 'a' });
    closedWith({ data: 'b' });
    const Modal = class {
      close = vi.fn<(result?: string) => void>();
    };
    const taps = [notifications.openModal(Modal), notifications.openModal(Modal)];
    expect(await Promise.all(taps)).toEqual(['a', undefined]);
    expect(await notifications.openModal(Modal)).toBe('b');
  });
});
