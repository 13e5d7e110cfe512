import { inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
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

/**
 * Closes the dialogs of a page when the user leaves the page. A form with unsaved input stays open, and is
 * shown on the next page too.
 */
@Injectable({ providedIn: 'root' })
export class PageDialogsService {
  private readonly loading = inject(LoadingService);
  private readonly pages = inject(PagesService);
  private readonly stores = inject(Stores);
  /** Modals with unsaved input. Search fields don't count. */
  private readonly modalsWithInput = new WeakSet<HTMLElement>();

  constructor() {
    fromEvent(document, 'input')
      .pipe(takeUntilDestroyed())
      .subscribe(({ target }) => {
        const field = target as HTMLElement;
        const modal = field.closest('ion-modal');
        if (modal && !field.closest('[role=search], [type=search]'))
          this.modalsWithInput.add(modal);
      });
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
