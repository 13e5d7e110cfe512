import { DestroyRef, inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { MenuController, Platform } from '@ionic/angular';
import { fromEvent, merge } from 'rxjs';
import { closingClass, LoadingService } from './loading.service';
import { PagesService } from './pages.service';
import { Stores } from './stores';

/** CSS class that Ionic gives to hidden dialogs. */
const hiddenClass = 'overlay-hidden';
/** CSS class of questions about a retry, which stay open if the user goes to another page. */
export const retryClass = 'retry';
/**
 * CSS class of dialogs with something to fill in. The tablet's back button and the Escape key don't close them,
 * because the input would be lost.
 */
export const formClass = 'form-dialog';

/** Priority of Velmo's handler for the tablet's back button: above that of Ionic's handler for dialogs (100). */
const backButtonPriority = 101;

/**
 * Closes dialogs with the tablet's back button and the Escape key, and when the user leaves their page. A form
 * with unsaved input stays open, and is shown on the next page too.
 */
@Injectable({ providedIn: 'root' })
export class PageDialogsService {
  private readonly loading = inject(LoadingService);
  private readonly pages = inject(PagesService);
  private readonly stores = inject(Stores);
  private readonly menus = inject(MenuController);
  /** Modals with unsaved input. Search fields don't count. */
  private readonly modalsWithInput = new WeakSet<HTMLElement>();

  constructor() {
    this.noteInput();
    this.closeWithBackButton();
    this.closeWithEscape();
    this.closeWithBrowser();
    this.showPageAfterDialogs();
  }

  private noteInput(): void {
    fromEvent(document, 'input')
      .pipe(takeUntilDestroyed())
      .subscribe(({ target }) => {
        const field = target as HTMLElement;
        // Calendars and clocks are modals too, but stay in the document after they have closed.
        const modal = field.closest<HTMLElement>(`ion-modal.${formClass}`);
        if (modal && !field.closest('[role=search], [type=search]'))
          this.modalsWithInput.add(modal);
      });
  }

  /**
   * Keeps the page and its side panels open when the user presses the tablet's back button while a dialog
   * covers them.
   */
  private closeWithBackButton(): void {
    const subscription = inject(Platform).backButton.subscribeWithPriority(
      backButtonPriority,
      (next) => {
        if (!closeTopDialog()) next();
      },
    );
    inject(DestroyRef).onDestroy(() => subscription.unsubscribe());
  }

  /**
   * Lets the Escape key do the same as the tablet's back button, also together with keys such as Shift. Ionic would
   * also close some forms.
   */
  private closeWithEscape(): void {
    fromEvent<KeyboardEvent>(document, 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (event.key === 'Escape' && closeTopDialog()) event.stopImmediatePropagation();
      });
  }

  /** Closes the dialogs of a page when the user leaves the page with the browser's back button. */
  private closeWithBrowser(): void {
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (!(event instanceof NavigationStart) || event.navigationTrigger !== 'popstate') return;
        void this.closeWithPage();
        void this.menus.close();
        // Save the text of the current input field while its page is still open. Error messages can then name
        // the page.
        leaveInputField();
      });
  }

  /**
   * Shows the page to screen readers again after the last dialog has closed. Ionic doesn't do this if two
   * dialogs close at the same time.
   */
  private showPageAfterDialogs(): void {
    const dialogs = ['Alert', 'Loading', 'Modal', 'Popover'];
    merge(...dialogs.map((dialog) => fromEvent(document, `ion${dialog}DidDismiss`)))
      .pipe(takeUntilDestroyed())
      .subscribe(() =>
        queueMicrotask(() => {
          if (!topDialog()) document.querySelector('#mainNav')?.removeAttribute('aria-hidden');
        }),
      );
  }

  /** Whether a form with unsaved input is open. */
  hasInput(): boolean {
    return openDialogs().some((dialog) => this.modalsWithInput.has(dialog));
  }

  /** Closes all dialogs and toasts, so that the next user does not see them. */
  async closeAll(): Promise<void> {
    await closeOneByOne(openDialogs());
    await Promise.all([...document.querySelectorAll('ion-toast')].map((toast) => toast.dismiss()));
  }

  /**
   * Closes the dialogs of a page that the user leaves. A form with unsaved input, or one that is being saved,
   * is not closed but hidden. If the page has a loading indicator, the form stays hidden until that work has
   * ended. It then appears on the page that the user has opened, unless a successful save has closed it.
   */
  async closeWithPage(): Promise<void> {
    const { workEnd } = this.loading;
    const visibleDialogs = openDialogs().filter(
      ({ classList }) => !classList.contains(hiddenClass) && !classList.contains(retryClass),
    );
    const form = visibleDialogs.findLast(
      (dialog) =>
        this.modalsWithInput.has(dialog) ||
        (workEnd && this.stores.isSaving && dialog.tagName === 'ION-MODAL'),
    );
    if (form) void this.hideUntil(workEnd, form);
    const otherDialogs = visibleDialogs.filter((dialog) => dialog !== form);
    for (const dialog of otherDialogs) dialog.classList.add(closingClass);
    await closeOneByOne(otherDialogs);
  }

  private async hideUntil(workEnd: Promise<void> | undefined, form: HTMLIonModalElement) {
    const page = this.pages.currentUrl;
    const closed = form.onDidDismiss();
    form.classList.add(hiddenClass);
    await workEnd;
    await Promise.race([closed, new Promise((resolve) => setTimeout(resolve, 500))]);
    form.classList.remove(hiddenClass);
    showSubject(form, this.pages.subjectOf(page));
  }
}

/**
 * Shows in the header of a dialog which visit, account or page the dialog is about. Does nothing if the
 * header already shows a name.
 */
export function showSubject(modal: HTMLElement, subject: string): void {
  const name = modal.querySelector('.subject');
  if (!name?.textContent) name?.replaceChildren(subject);
}

/** Removes the focus from the current input field, because some texts are only saved when the user leaves the field. */
export function leaveInputField(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}

/** Returns the topmost dialog, or undefined if no dialog covers the page. */
export const topDialog = () =>
  [
    ...document.querySelectorAll<HTMLIonModalElement>(
      ':is(ion-alert, ion-loading, ion-modal, ion-popover):not(.overlay-hidden)',
    ),
  ].at(-1);

/**
 * Closes the topmost dialog unless the user has to close it with its own buttons. Returns whether a dialog covers
 * the page.
 */
function closeTopDialog(): boolean {
  const dialog = topDialog();
  if (dialog && isClosable(dialog)) void dialog.dismiss(undefined, 'backdrop');
  return !!dialog;
}

/**
 * Whether the tablet's back button and the Escape key close a dialog. They close neither forms, because the input
 * would be lost, nor messages that the user has to answer.
 */
const isClosable = ({ tagName, classList, backdropDismiss }: HTMLIonModalElement) =>
  !classList.contains(formClass) && (tagName === 'ION-MODAL' || backdropDismiss);

const openDialogs = () => [
  ...document.querySelectorAll<HTMLIonModalElement>('ion-modal, ion-popover, ion-alert'),
];

/**
 * Closes dialogs one after another, starting with the topmost. If they closed at the same time, the page
 * would stay hidden from screen readers.
 */
async function closeOneByOne(dialogs: HTMLIonModalElement[]): Promise<void> {
  for (const dialog of dialogs.reverse()) await dialog.dismiss();
}
