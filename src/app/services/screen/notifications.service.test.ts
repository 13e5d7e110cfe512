import { TestBed } from '@angular/core/testing';
import {
  AlertController,
  ModalController,
  PopoverController,
  ToastController,
} from '@ionic/angular';
import { NotificationsService } from './notifications.service';
import { PagesService } from './pages.service';
import { RefusedFieldsService } from './refused-fields.service';

describe('NotificationsService', () => {
  const create = vi.fn();
  let notifications: NotificationsService;

  const closeNextDialogWith = (detail: object) =>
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
  ])(
    'after a tap on "%s", showAlert returns %s, and showAlertAceptarCancelarSegmentador returns %s',
    async (role, answer, toSegmenter) => {
      closeNextDialogWith({ role });
      expect(await notifications.showAlert('Borrar', '¿Seguro?', 'Si', 'No')).toBe(answer);
      const [{ buttons }] = create.mock.lastCall as [{ buttons: { text: string }[] }];
      expect(buttons.map(({ text }) => text)).toEqual(['No', 'Si']);

      closeNextDialogWith({ role });
      expect(await notifications.showAlertAceptarCancelarSegmentador('Aviso', '')).toBe(
        toSegmenter,
      );
    },
  );

  it('ignores taps outside a question in the first second, because they were meant for the button below', async () => {
    const now = vi.spyOn(performance, 'now').mockReturnValue(0);
    const alert = document.createElement('div');
    const backdrop = alert.appendChild(document.createElement('div'));
    const close = vi.fn();
    alert.addEventListener('ionBackdropTap', close);
    const present = vi.fn();
    create.mockResolvedValueOnce(
      Object.assign(alert, { present, onDidDismiss: async () => ({ role: 'backdrop' }) }),
    );
    await notifications.showAlert('Finalizar', '¿Seguro?');
    expect(present).toHaveBeenCalled();
    alert.dispatchEvent(new Event('didPresent'));
    const closingsAt = (time: number) => {
      now.mockReturnValue(time);
      backdrop.dispatchEvent(new Event('ionBackdropTap', { bubbles: true }));
      return close.mock.calls.length;
    };
    expect([closingsAt(900), closingsAt(1100)]).toEqual([0, 1]);
    now.mockRestore();
  });

  it('shows <br> in a message as a line break, and other tags as plain text', async () => {
    closeNextDialogWith({});
    await notifications.showAlertAceptar('Stock', 'Sin M1<br><br/>Sin <b>B1</b>');
    expect(create.mock.lastCall).toMatchObject([{ message: 'Sin M1\n\nSin <b>B1</b>' }]);
  });

  it('shows a message again as soon as the same one begins to close, but not while it is open', async () => {
    // This promise never resolves, so the first message stays in its closing animation.
    const onDidDismiss = () => Promise.race([]);
    const alert = Object.assign(document.createElement('div'), { present: vi.fn(), onDidDismiss });
    create.mockResolvedValueOnce(alert);
    closeNextDialogWith({});
    const show = () => void notifications.showAlertAceptar('Aviso', 'Sin conexión');
    show();
    show();
    await vi.waitFor(() => expect(alert.present).toHaveBeenCalled());
    expect(create).toHaveBeenCalledTimes(1);
    alert.dispatchEvent(new Event('willDismiss'));
    show();
    expect(create).toHaveBeenCalledTimes(2);
  });

  it('closes a message if the user signs out while it is opening', async () => {
    const isObsolete = vi.spyOn(TestBed.inject(PagesService), 'isObsolete', 'get');
    const present = async () => void isObsolete.mockReturnValue(true);
    const dismiss = vi.fn();
    const addEventListener = vi.fn();
    const onDidDismiss = vi.fn();
    create.mockResolvedValueOnce({ present, dismiss, addEventListener, onDidDismiss });
    await notifications.showAlertAceptar('Error', 'Su sesión ha caducado');
    expect(dismiss).toHaveBeenCalledOnce();
    isObsolete.mockRestore();
  });

  it.each([
    ['accept', 'b', 'b'],
    ['accept', undefined, undefined],
    ['cancel', 'b', undefined],
  ])(
    'returns the selected option only if the user accepts: button "%s", option "%s"',
    async (role, values, answer) => {
      closeNextDialogWith({ role, data: { values } });
      const choices = ['a', 'b'].map((value) => ({ value, label: value, validFor: '' }));
      expect(await notifications.showChoice('Frente', choices, 'a')).toBe(answer);
    },
  );

  it.each([
    ['lets the user accept only after a choice if there is no current value', undefined, false],
    ['lets the user accept the current value without a new choice', 'a', true],
    ['lets the user accept without a choice if the current value is an empty text', '', true],
  ])(
    'showChoice, which offers a list of options, %s',
    async (_, currentValue, canAcceptWithoutChoice) => {
      closeNextDialogWith({ role: 'cancel' });
      await notifications.showChoice('Tipo', [{ value: 'a', label: 'A' }], currentValue);
      const [{ buttons }] = create.mock.lastCall as [
        { buttons: { handler?: (value?: string) => boolean }[] },
      ];
      const accept = buttons[1].handler!;
      expect([accept(), accept('a')]).toEqual([canAcceptWithoutChoice, true]);
    },
  );

  it('returns a choice that the user makes while the popover is still opening', async () => {
    const listeners: ((detail: object) => void)[] = [];
    create.mockResolvedValueOnce({
      present: async () => listeners.forEach((listener) => listener({ data: 'quick' })),
      onWillDismiss: () => new Promise((resolve) => listeners.push(resolve)),
    });
    const Popover = class {
      close = vi.fn<(result?: string) => void>();
    };
    expect(await notifications.openPopover(Popover)).toBe('quick');
  });

  it('opens a modal only once if the user taps twice', async () => {
    closeNextDialogWith({ data: 'a' });
    closeNextDialogWith({ data: 'b' });
    const Modal = class {
      close = vi.fn<(result?: string) => void>();
    };
    const taps = [notifications.openModal(Modal), notifications.openModal(Modal)];
    expect(await Promise.all(taps)).toEqual(['a', undefined]);
    expect(await notifications.openModal(Modal)).toBe('b');
  });
});

describe('Toast about empty fields', () => {
  it('closes when the user has filled in the fields, while other toasts stay open', async () => {
    const closed: string[] = [];
    const create = async ({ message }: { message: string }) => ({
      addEventListener: vi.fn(),
      present: vi.fn(),
      dismiss: () => closed.push(message),
    });
    TestBed.configureTestingModule({
      providers: [{ provide: ToastController, useValue: { create } }],
    });
    const notifications = TestBed.inject(NotificationsService);
    const fields = TestBed.inject(RefusedFieldsService);
    const pages = TestBed.inject(PagesService);

    await pages.startWork(() => {
      fields.markMissing(['idRuta', 'Ruta', '']);
      return notifications.showToast('Debe seleccionar una ruta');
    });
    await pages.startWork(() => notifications.showToast('Visita creada correctamente'));
    TestBed.tick();
    expect(closed).toEqual([]);
    fields.removeMarks(['idRuta']);
    TestBed.tick();
    expect(closed).toEqual(['Debe seleccionar una ruta']);
  });
});
