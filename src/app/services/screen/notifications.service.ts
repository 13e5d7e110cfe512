import { effect, inject, Injectable, type InputSignal, type Type } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  AlertController,
  type AlertOptions,
  ModalController,
  PopoverController,
  ToastController,
} from '@ionic/angular';
import { fromEvent } from 'rxjs';
import { OnScreenKeyboard } from '../../device/on-screen-keyboard';
import type { PicklistEntry } from '../../models/picklist';
import { formClass, retryClass, showSubject } from './page-dialogs.service';
import { PagesService } from './pages.service';
import { RefusedFieldsService } from './refused-fields.service';

/** Values for the inputs of a component, both signal inputs and ordinary fields. */
export type Inputs<Component> = {
  [Name in keyof Component]?: Component[Name] extends InputSignal<infer Value>
    ? Value
    : Component[Name];
};

/** Component in a modal or popover. `close` closes that modal or popover, with or without a result. */
interface Overlay<Result> {
  close(result?: Result): unknown;
}
type ResultOf<Component> = Component extends Overlay<infer Result> ? Result : never;

/** Option in a short list from which the user chooses one. */
export type Choice = Pick<PicklistEntry, 'value' | 'label'>;

/**
 * Shows alerts, toasts, modals and popovers. If the user has gone to another page since the tap that caused a
 * message or dialog, it names the visit, account or page that it is about.
 */
@Injectable({ providedIn: 'root' })
export class NotificationsService {
  private readonly alerts = inject(AlertController);
  private readonly modals = inject(ModalController);
  private readonly popovers = inject(PopoverController);
  private readonly toasts = inject(ToastController);
  private readonly keyboard = inject(OnScreenKeyboard);
  private readonly pages = inject(PagesService);
  private readonly refusedFields = inject(RefusedFieldsService);
  /** Alerts, modals and popovers that are just opening, so that a double tap opens them only once. */
  private readonly openingDialogs = new Set<unknown>();
  /**
   * Messages with the button "Aceptar" that have not begun to close. Each promise resolves when its message has
   * closed.
   */
  private readonly openMessages = new Map<string, Promise<true>>();
  /** Latest toast with each text. A new toast with the same text replaces it. */
  private readonly shownToasts = new Map<string, HTMLIonToastElement>();
  /** Current toast about work in progress, such as "Borrando...". */
  private progressToast?: HTMLIonToastElement;
  /** Latest toast about empty mandatory fields. */
  private emptyFieldsToast?: HTMLIonToastElement;

  constructor() {
    // Close the toast about empty fields when no field is marked any more, because the user has filled them
    // in, saved or closed the form.
    effect(() => {
      if (!this.refusedFields.messages().size) void this.emptyFieldsToast?.dismiss();
    });
    // Close drop-down lists when the user turns the tablet, because their fields move. Don't listen to "resize",
    // because the on-screen keyboard causes it too.
    fromEvent(window, 'orientationchange')
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        for (const popover of document.querySelectorAll('ion-popover'))
          if (popover.event) void popover.dismiss();
      });
  }

  /** Asks a question, and returns whether the user has accepted. A tap outside the alert counts as no. */
  async showAlert(
    header: string,
    message: string,
    acceptLabel?: string,
    denyLabel?: string,
  ): Promise<boolean> {
    return (
      (await this.showQuestion({ header, message }, acceptLabel, denyLabel))?.role === 'accept'
    );
  }

  /**
   * Asks whether to repeat failed steps. The question stays open if the user goes to another page or taps
   * outside, because the steps would be lost without an answer.
   */
  async askForRetry(message: string): Promise<boolean> {
    const question = { header: 'Aviso', message, cssClass: retryClass, backdropDismiss: false };
    return (await this.showQuestion(question))?.role === 'accept';
  }

  /**
   * Asks before something is deleted, annulled or discarded. The more prominent button is the one that keeps
   * the data.
   */
  async confirmLoss(
    header: string,
    message: string,
    acceptLabel?: string,
    denyLabel?: string,
  ): Promise<boolean> {
    const question = { header, message, cssClass: 'loss' };
    return (await this.showQuestion(question, acceptLabel, denyLabel))?.role === 'accept';
  }

  /**
   * Recommends the segmenter, a questionnaire about the point of sale. Returns whether the user wants to open
   * it, or undefined after a tap outside the alert.
   */
  async showAlertAceptarCancelarSegmentador(
    header: string,
    message: string,
  ): Promise<boolean | undefined> {
    const answer = await this.showQuestion({ header, message }, 'Segmentador');
    return answer?.role === 'accept' || (answer?.role === 'cancel' ? false : undefined);
  }

  /**
   * Lets the user choose one of a few options. Returns the value of the option, or undefined if the user
   * cancels. If there is a `currentValue`, the user can accept it without a new choice, even if it is an
   * empty text. Otherwise, they have to choose an option first.
   */
  async showChoice(
    header: string,
    choices: Choice[],
    currentValue?: string,
  ): Promise<string | undefined> {
    const inputs = choices.map(({ value, label }) => ({
      type: 'radio' as const,
      value,
      label,
      checked: value === currentValue,
    }));
    const canAccept = (value?: string) => !!value || currentValue !== undefined;
    const answer = await this.showQuestion({ header, inputs }, 'Aceptar', 'Cancelar', canAccept);
    return answer?.role === 'accept' ? answer.data?.values : undefined;
  }

  /**
   * Shows a message that only the button "Aceptar" closes. Resolves after it has closed. If the same message
   * is already open, doesn't show it again.
   */
  async showAlertAceptar(header: string, message: string): Promise<true> {
    if (this.pages.isObsolete) return true;
    const { subject } = this.pages;
    const key = [header, subject, message].join('\n');
    const closing = this.openMessages.get(key) ?? this.showMessage(key, header, subject, message);
    this.openMessages.set(key, closing);
    return closing;
  }

  private async showMessage(
    key: string,
    header: string,
    subHeader: string,
    message: string,
  ): Promise<true> {
    const alert = await this.alerts.create({
      header,
      subHeader,
      message: withLineBreaks(message),
      buttons: ['Aceptar'],
      backdropDismiss: false,
    });
    alert.addEventListener('willDismiss', () => this.openMessages.delete(key));
    await alert.present();
    // The user may have signed out while the message was opening.
    if (this.pages.isObsolete) void alert.dismiss();
    await alert.onDidDismiss();
    return true;
  }

  /**
   * Shows a message that disappears after a few seconds or a tap. A long message, such as an Apex exception,
   * is shown as an alert instead. A message about work in progress, such as "Borrando...", also disappears when
   * the next message tells its result.
   */
  async showToast(message: string, { isInProgress = false } = {}): Promise<void> {
    if (this.pages.isObsolete) return;
    if (message.length > maxToastLength || message.split('\n').length > maxToastLines) {
      // Don't wait until the user closes the alert: the caller's loading indicator would stay open and cover
      // it.
      void this.showAlertAceptar('Aviso', message);
      return;
    }
    // Show the toast at the top while a form is open or the user is typing in the lower half of a page, because it
    // would cover fields at the bottom.
    const isAtTop =
      isTypingInLowerHalf() ||
      !!document.querySelector(
        'ion-modal.show-modal:not(.overlay-hidden), ion-menu[side=end].show-menu',
      );
    const toast = await this.toasts.create({
      header: this.pages.subject,
      message,
      // Give the user more time for long messages and for several lines, which the org may send.
      duration:
        3000 + 50 * Math.max(0, message.length - 150) + 2000 * (message.split('\n').length - 1),
      position: isAtTop ? 'top' : 'bottom',
      cssClass: isAtTop ? 'above' : '',
    });
    toast.addEventListener('click', () => void toast.dismiss());
    void this.shownToasts.get(message)?.dismiss();
    this.shownToasts.set(message, toast);
    void this.progressToast?.dismiss();
    this.progressToast = isInProgress ? toast : undefined;
    if (this.refusedFields.isTapRefused) {
      void this.emptyFieldsToast?.dismiss();
      this.emptyFieldsToast = toast;
    }
    await toast.present();
  }

  /**
   * Opens a modal, and returns its result after it has closed. Only its own buttons close it, unless
   * `backdropDismiss` allows a tap outside. If the modal has nothing to fill in (`isReadOnly`), the tablet's
   * back button and the Escape key close it too. Returns undefined if it closes without a result.
   */
  async openModal<Modal extends Overlay<never>>(
    component: Type<Modal>,
    inputs: Inputs<Modal> = {},
    { backdropDismiss = false, isReadOnly = false } = {},
  ): Promise<ResultOf<Modal> | undefined> {
    const { subject } = this.pages;
    const modal = await this.open(component, async () => {
      const modal = await this.modals.create({
        component,
        componentProps: inputs,
        backdropDismiss,
        cssClass: isReadOnly ? '' : formClass,
      });
      if (subject) modal.addEventListener('willPresent', () => showSubject(modal, subject));
      return ignoreEarlyTaps(modal);
    });
    const answer = (await modal?.onDidDismiss<ResultOf<Modal>>())?.data;
    if (answer) this.pages.continueOnCurrentPage();
    return answer;
  }

  /**
   * Opens a popover, and returns its result. With an `event`, the popover appears below the tapped element
   * and has the same width, otherwise in the middle of the screen. A tap outside closes the popover without a
   * result. First closes the on-screen keyboard, because the tapped element moves when that closes. The popover does
   * not open if the user has meanwhile left the page or tapped a text field, or if the tapped element has disappeared.
   */
  async openPopover<Content extends Overlay<never>>(
    component: Type<Content>,
    inputs: Inputs<Content> = {},
    event?: Event,
  ): Promise<ResultOf<Content> | undefined> {
    const isKeyboardClosed = await this.keyboard.close();
    const element = event?.target as HTMLElement | undefined;
    if (!isKeyboardClosed || this.pages.hasLeftPage || element?.isConnected === false)
      return undefined;
    const width = element?.offsetWidth ?? 0;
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
      // Set the width here, because Ionic's own option would place the popover under the tablet's system
      // bars. A popover is at least 200 px wide.
      if (width >= 200) popover.style.setProperty('--width', `${width}px`);
      // Listen for the result before the popover opens, because a fast user can choose during the opening
      // animation.
      dismissal = popover.onWillDismiss<ResultOf<Content>>();
      return popover;
    });
    return (await dismissal)?.data;
  }

  /**
   * Shows an alert with two buttons. Returns the role of the tapped button, or "backdrop" after a tap outside
   * the alert, and the selected option.
   */
  private async showQuestion(
    question: AlertOptions,
    acceptLabel = 'Aceptar',
    denyLabel = 'Cancelar',
    canAccept?: (value?: string) => boolean,
  ) {
    const { subject } = this.pages;
    const key = [subject, question.message ?? question.header].join('\n');
    const alert = await this.open(key, async () =>
      ignoreEarlyTaps(
        await this.alerts.create({
          ...question,
          subHeader: subject,
          buttons: [
            { text: denyLabel, role: 'cancel' },
            { text: acceptLabel, role: 'accept', handler: canAccept },
          ],
        }),
      ),
    );
    const answer = await alert?.onDidDismiss<{ values?: string }>();
    if (answer?.role === 'accept') this.pages.continueOnCurrentPage();
    return answer;
  }

  /**
   * Opens a dialog. Returns undefined if nobody waits for it any more, or if the same dialog is already opening
   * because of a double tap.
   */
  async open<Dialog extends HTMLIonAlertElement | HTMLIonModalElement | HTMLIonPopoverElement>(
    key: unknown,
    create: () => Promise<Dialog>,
  ): Promise<Dialog | undefined> {
    if (this.pages.isObsolete || this.openingDialogs.has(key)) return undefined;
    this.openingDialogs.add(key);
    try {
      const overlay = await create();
      await overlay.present();
      return overlay;
    } finally {
      this.openingDialogs.delete(key);
    }
  }
}

/**
 * Ignores taps outside a dialog in the first second after it appears. On a slow line, an impatient user taps a
 * button again just when the dialog opens, and the second tap would close it.
 */
function ignoreEarlyTaps<Dialog extends HTMLElement>(dialog: Dialog): Dialog {
  let openingTime = Infinity;
  dialog.addEventListener('didPresent', () => (openingTime = performance.now()));
  dialog.addEventListener(
    'ionBackdropTap',
    (event) => {
      if (performance.now() - openingTime < 1000) event.stopPropagation();
    },
    { capture: true },
  );
  return dialog;
}

function isTypingInLowerHalf(): boolean {
  const field = document.activeElement;
  return (
    !!field?.matches('input, textarea') &&
    field.getBoundingClientRect().bottom > window.innerHeight / 2
  );
}

/** Maximum length of a toast, in characters. Nobody can read more in a few seconds. */
const maxToastLength = 300;
const maxToastLines = 6;

/**
 * Replaces `<br>` tags, which some of the org's messages contain, with line breaks. Other tags are shown as
 * plain text.
 */
const withLineBreaks = (message: string) => message.replace(/<br\s*\/?>/gi, '\n');
