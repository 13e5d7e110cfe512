import { effect, inject, Injectable, type InputSignal, type Type } from '@angular/core';
import {
  AlertController,
  type AlertOptions,
  ModalController,
  PopoverController,
  ToastController,
} from '@ionic/angular';
import type { PicklistEntry } from '../../models/picklist';
import { PagesService } from './pages.service';
import { RefusedFieldsService } from './refused-fields.service';

/** What can be handed to a component: a value for each input, however it is declared. */
export type Inputs<Component> = {
  [Name in keyof Component]?: Component[Name] extends InputSignal<infer Value>
    ? Value
    : Component[Name];
};

/** A component that closes the modal or popover around it, with a result or with nothing. */
interface Overlay<Result> {
  close(result?: Result): unknown;
}
type ResultOf<Component> = Component extends Overlay<infer Result> ? Result : never;

/** One of a few from which the user chooses. */
export type Choice = Pick<PicklistEntry, 'value' | 'label'>;

/** Short exchanges with the user. Where he is on another page by then, they name what they are about. */
@Injectable({ providedIn: 'root' })
export class NotificationsService {
  private readonly alerts = inject(AlertController);
  private readonly modals = inject(ModalController);
  private readonly popovers = inject(PopoverController);
  private readonly toasts = inject(ToastController);
  private readonly pages = inject(PagesService);
  private readonly refusedFields = inject(RefusedFieldsService);
  /** Questions, modals and popovers on their way to the screen. */
  private readonly opening = new Set<unknown>();
  /** Modals in which the user has typed something. What he only looks for does not count. */
  private readonly written = new WeakSet<HTMLElement>();
  /** By its message, the toast that said it last. */
  private readonly said = new Map<string, HTMLIonToastElement>();
  /** Says that something is going on, as "Borrando...". */
  private progress?: HTMLIonToastElement;
  /** The latest toast about empty fields of a form. */
  private missingInput?: HTMLIonToastElement;

  constructor() {
    // The marks disappear when the user fills in the fields, saves or closes the form. The toast would be out of date.
    effect(() => {
      if (!this.refusedFields.latest().size) void this.missingInput?.dismiss();
    });
  }

  /** Asks the user, and tells whether he accepted. A tap beside the question refuses. */
  async showAlert(
    header: string,
    message: string,
    accept?: string,
    deny?: string,
  ): Promise<boolean> {
    return (await this.ask({ header, message }, accept, deny))?.role === 'accept';
  }

  /** Asks before something is deleted, annulled or discarded. The button that keeps it is filled. */
  async confirmLoss(
    header: string,
    message: string,
    accept?: string,
    deny?: string,
  ): Promise<boolean> {
    const question = { header, message, cssClass: 'loss' };
    return (await this.ask(question, accept, deny))?.role === 'accept';
  }

  /** Recommends the segmenter: the answer is whether to go there, and nothing after a tap beside the question. */
  async showAlertAceptarCancelarSegmentador(
    header: string,
    message: string,
  ): Promise<boolean | undefined> {
    const answer = await this.ask({ header, message }, 'Segmentador');
    return answer?.role === 'accept' || (answer?.role === 'cancel' ? false : undefined);
  }

  /**
   * Lets the user choose one out of a few. Gives nothing unless he has chosen and accepted. `chosen` is the
   * present choice, even if it is empty; without it he cannot accept before he has chosen.
   */
  async showChoice(
    header: string,
    choices: Choice[],
    chosen?: string,
  ): Promise<string | undefined> {
    const inputs = choices.map(({ value, label }) => ({
      type: 'radio' as const,
      value,
      label,
      checked: value === chosen,
    }));
    const mayAccept = (value?: string) => !!value || chosen !== undefined;
    const answer = await this.ask({ header, inputs }, 'Aceptar', 'Cancelar', mayAccept);
    return answer?.role === 'accept' ? answer.data?.values : undefined;
  }

  /** A message that only "Aceptar" closes; the answer comes then. */
  async showAlertAceptar(header: string, message: string): Promise<true> {
    if (this.pages.isSignedOut) return true;
    const alert = await this.alerts.create({
      header,
      subHeader: this.pages.subject,
      message: inLines(message),
      buttons: ['Aceptar'],
      backdropDismiss: false,
    });
    await alert.present();
    await alert.onDidDismiss();
    return true;
  }

  /** Shows a message that goes by itself or with a tap. A long one, such as an Apex exception, becomes an alert. */
  async showToast(message: string): Promise<void> {
    if (this.pages.isSignedOut) return;
    if (message.length > maxToastLength || message.split('\n').length > maxToastLines) {
      // The caller may show an indicator, which would cover the alert while it waits for the answer.
      void this.showAlertAceptar('Aviso', message);
      return;
    }
    // Never over the fields of a form.
    const isAbove = !!document.querySelector(
      'ion-modal.show-modal:not(.overlay-hidden), ion-menu[side=end].show-menu',
    );
    const toast = await this.toasts.create({
      header: this.pages.subject,
      message,
      // What the org has to say can be longer than the application's own texts, and be several things.
      duration:
        3000 + 50 * Math.max(0, message.length - 150) + 2000 * (message.split('\n').length - 1),
      position: isAbove ? 'top' : 'bottom',
      cssClass: isAbove ? 'above' : '',
    });
    toast.addEventListener('click', () => void toast.dismiss());
    void this.said.get(message)?.dismiss();
    this.said.set(message, toast);
    // The next message tells how that has ended.
    void this.progress?.dismiss();
    this.progress = message.endsWith('...') ? toast : undefined;
    if (this.refusedFields.isTapRefused) {
      void this.missingInput?.dismiss();
      this.missingInput = toast;
    }
    await toast.present();
  }

  /**
   * Shows a modal that only its own buttons close, unless a tap beside it is to do so too. Gives what it was
   * closed with, or nothing, once it has left the screen.
   */
  async openModal<Modal extends Overlay<never>>(
    component: Type<Modal>,
    inputs: Inputs<Modal> = {},
    { backdropDismiss = false } = {},
  ): Promise<ResultOf<Modal> | undefined> {
    const { subject } = this.pages;
    const modal = await this.open(component, async () => {
      const modal = await this.modals.create({
        component,
        componentProps: inputs,
        backdropDismiss,
      });
      if (subject) modal.addEventListener('willPresent', () => nameSubject(modal, subject));
      modal.addEventListener('input', ({ target }) => {
        if (!(target as HTMLElement).closest('[role=search], [type=search]'))
          this.written.add(modal);
      });
      return modal;
    });
    const answer = (await modal?.onDidDismiss<ResultOf<Modal>>())?.data;
    if (answer) this.pages.noteAnswer();
    return answer;
  }

  /**
   * Shows a popover under what was tapped and as wide as that, or in the middle of the screen. A tap
   * beside it closes it with nothing.
   */
  async openPopover<Content extends Overlay<never>>(
    component: Type<Content>,
    inputs: Inputs<Content> = {},
    event?: Event,
  ): Promise<ResultOf<Content> | undefined> {
    const width = event?.target instanceof HTMLElement ? event.target.offsetWidth : 0;
    let dismissal: Promise<{ data?: ResultOf<Content> }> | undefined;
    await this.open(component, async () => {
      const popover = await this.popovers.create({
        component,
        componentProps: inputs,
        event,
        alignment: 'start',
        showBackdrop: !event,
        arrow: false,
      });
      // The toolkit's own way to do so would place it under the tablet's bars. It is 200 px wide at least.
      if (width >= 200) popover.style.setProperty('--width', `${width}px`);
      // From the start: a quick finger chooses before the popover has come to rest.
      dismissal = popover.onWillDismiss<ResultOf<Content>>();
      return popover;
    });
    return (await dismissal)?.data;
  }

  /** Closes all dialogs and toasts, so that the next user reads none of them. */
  async closeAll(): Promise<void> {
    await this.close(overlays());
    await Promise.all([...document.querySelectorAll('ion-toast')].map((toast) => toast.dismiss()));
  }

  /**
   * Closes the dialogs of a page that the user leaves. A form in which he has typed something only goes out of sight, and
   * so does one that is being saved. Unless it closes at the end of all that covers the page, it comes back as it was
   * filled in.
   */
  async closeWithPage(end: Promise<unknown> | undefined, isSaving: boolean): Promise<void> {
    const open = overlays().filter(({ classList }) => !classList.contains(outOfSight));
    const form = open.findLast(
      (one) => this.written.has(one) || (end && isSaving && one.tagName === 'ION-MODAL'),
    );
    if (form) void this.setAside(form, end);
    await this.close(open.filter((overlay) => overlay !== form));
  }

  /** Closes the topmost first. Closed together, they would leave the page hidden from screen readers. */
  private async close(open: HTMLIonModalElement[]): Promise<void> {
    for (const overlay of open.reverse()) await overlay.dismiss();
  }

  private async setAside(form: HTMLIonModalElement, end?: Promise<unknown>): Promise<void> {
    const page = this.pages.onShow;
    const closed = form.onDidDismiss();
    form.classList.add(outOfSight);
    await end;
    await Promise.race([closed, new Promise((resolve) => setTimeout(resolve, 500))]);
    form.classList.remove(outOfSight);
    nameSubject(form, this.pages.subjectOf(page));
  }

  /** Gives the role of the button that was tapped, or "backdrop", and what was chosen. */
  private async ask(
    question: AlertOptions,
    accept = 'Aceptar',
    deny = 'Cancelar',
    mayAccept?: (value?: string) => boolean,
  ) {
    const alert = await this.open(question.message ?? question.header, () =>
      this.alerts.create({
        ...question,
        subHeader: this.pages.subject,
        buttons: [
          { text: deny, role: 'cancel' },
          { text: accept, role: 'accept', handler: mayAccept },
        ],
      }),
    );
    const answer = await alert?.onDidDismiss<{ values?: string }>();
    if (answer?.role === 'accept') this.pages.noteAnswer();
    return answer;
  }

  /** A second tap that comes before the first has covered the screen opens nothing. */
  async open<Shown extends HTMLIonAlertElement | HTMLIonModalElement | HTMLIonPopoverElement>(
    what: unknown,
    create: () => Promise<Shown>,
  ): Promise<Shown | undefined> {
    if (this.pages.isSignedOut || this.opening.has(what)) return undefined;
    this.opening.add(what);
    try {
      const overlay = await create();
      await overlay.present();
      return overlay;
    } finally {
      this.opening.delete(what);
    }
  }
}

/** Limits for a toast, because nobody reads more in a few seconds. */
const maxToastLength = 300;
const maxToastLines = 6;

/** The toolkit's own mark of dialogs that are not on screen. */
const outOfSight = 'overlay-hidden';

const overlays = () => [
  ...document.querySelectorAll<HTMLIonModalElement>('ion-modal, ion-popover, ion-alert'),
];

/** In the head of its dialog. The first name stays, to whatever page the user goes then. */
function nameSubject(modal: HTMLElement, subject: string): void {
  const name = modal.querySelector('.subject');
  if (!name?.textContent) name?.replaceChildren(subject);
}

/** Some services of the org begin a new line in their own way. Whatever else they send is text, and shown as it is. */
const inLines = (message: string) => message.replace(/<br\s*\/?>/gi, '\n');
