import { inject, Injectable, NgZone } from '@angular/core';
import { Router, RoutesRecognized } from '@angular/router';
import type {} from 'zone.js';
import { entryOfScreen, menuButtonsArray } from '../../constants/menus';
import { Stores } from './stores';

/**
 * Piece of work: a tap of the user and everything that the application does because of it, such as a save and
 * the message that it has succeeded. Pages are given as URLs.
 */
interface Work {
  /** Page that the work is about, such as the page of the visit that is being saved. */
  subjectPage: string;
  /** Page on which the user waits until the work has ended. Only this page shows the loading indicator. */
  page: string;
  /** Number of sign-outs before the work was started. Shows whether the user has signed out since. */
  signOutCount: number;
  /** Whether the work only reads. Its messages are then shown on its own page only. */
  isReading?: boolean;
  /** Whether the user no longer waits for this work, because they have left its tab or dialog. */
  isAbandoned?: boolean;
  /** Whether the work belongs to the sign-in page, on which nobody is signed in yet. */
  isSignIn?: boolean;
}

/**
 * Knows which page the running work belongs to. The user may go to another page before the work has ended.
 */
@Injectable({ providedIn: 'root' })
export class PagesService {
  private readonly router = inject(Router);
  private readonly stores = inject(Stores);

  constructor() {
    this.startWorkInAngular(inject(NgZone));
    this.router.events.subscribe((event) => {
      // Work that opens another page belongs to that page from then on.
      if (event instanceof RoutesRecognized) {
        const page = event.urlAfterRedirects;
        Object.assign(this.work, { subjectPage: page, page });
      }
    });
  }

  /** URL of the current page. */
  get currentUrl(): string {
    return this.router.url;
  }

  /** Current work. Work that no tap started, such as a timer, belongs to the current page. */
  get work(): Work {
    return (Zone.current.get('work') as Work | undefined) ?? this.workOn(this.currentUrl);
  }

  /** Whether the user who started the work has signed out since. */
  get isSignedOut(): boolean {
    const { isSignIn, signOutCount } = this.work;
    return (this.stores.isSignedOut && !isSignIn) || signOutCount !== this.stores.signOutCount;
  }

  /**
   * Whether messages and dialogs of the current work would only confuse the user, because they have signed out
   * or left the page, tab or dialog whose data the work was reading.
   */
  get isObsolete(): boolean {
    const { isReading, isAbandoned } = this.work;
    return this.isSignedOut || !!isAbandoned || (!!isReading && this.hasLeftPage);
  }

  /** Name of the visit, account or page that the work is about. Empty while the user is on that page. */
  get subject(): string {
    return this.subjectOf(this.work.subjectPage);
  }

  subjectOf(page: string): string {
    if (page === this.currentUrl) return '';
    const segments = this.router.parseUrl(page).root.children['primary']?.segments ?? [];
    const ids = segments.flatMap(({ path, parameters }) => [path, ...Object.values(parameters)]);
    const [screen] = ids;
    return (
      ids.map((id) => this.stores.nameOf(id)).find((name) => name) ??
      menuButtonsArray.find(({ route }) => route === entryOfScreen[screen])?.title ??
      // The menu has no entry for this page.
      (screen === 'notifications' ? 'Notificaciones' : '')
    );
  }

  /** Whether the user has gone to another page since the work began. */
  get hasLeftPage(): boolean {
    return this.work.subjectPage !== this.currentUrl;
  }

  /** Whether the user waits on the current page until the given work has ended. */
  isAwaited({ page, signOutCount }: Work): boolean {
    return page === this.currentUrl && signOutCount === this.stores.signOutCount;
  }

  /**
   * Runs a task as a new piece of work, which belongs to the current page. `PageEvents` calls this for every
   * tap. Call it yourself for tasks that have nothing to do with the work that has triggered them.
   */
  startWork<T>(task: () => T): T {
    return this.run(this.workOn(this.currentUrl), task);
  }

  /** Runs a task of the sign-in page, which can show messages although nobody is signed in. */
  startSignIn<T>(task: () => T): T {
    return this.run({ ...this.workOn(this.currentUrl), isSignIn: true }, task);
  }

  /**
   * Runs the last save of a component that is being destroyed because the user has closed its page. `id` is
   * the ID of the visit or account that is being saved, so that error messages can name it.
   */
  finishWork<T>(id: string, task: () => T): T {
    const { currentUrl } = this;
    const { signOutCount } = this.work;
    const subjectPage = currentUrl.includes(id) ? currentUrl : `/${id}`;
    return this.run({ subjectPage, page: currentUrl, signOutCount }, task);
  }

  /**
   * Makes everything that Angular runs part of a piece of work, such as the requests of a page that opens.
   * Without this, messages about them would be shown to the next user.
   */
  private startWorkInAngular(zone: NgZone): void {
    const run = zone.run.bind(zone) as NgZone['run'];
    zone.run = (task, applyThis, applyArgs) => {
      const { work } = this;
      return run(
        (...args: unknown[]) => this.run(work, () => task.apply(applyThis, args)),
        applyThis,
        applyArgs,
      );
    };
  }

  /** Runs a task as the given piece of work. */
  run<T>(newWork: Work, task: () => T): T {
    const parentZone = Zone.current.getZoneWith('work')?.parent ?? Zone.current;
    const workZone = parentZone.fork({
      name: 'work',
      properties: { work: newWork },
      // Listeners that are added during this work, such as those of the calendar, are also called for later
      // taps. Start new work for each of these calls, because a later tap does not belong to this work.
      onInvokeTask: (zones, _, target, event, ...call) => {
        const runListener = () => zones.invokeTask(target, event, ...call) as unknown;
        return event.type === 'eventTask' ? this.startWork(runListener) : runListener();
      },
    });
    return workZone.run(task);
  }

  /**
   * Notes that the user now waits for the work on the current page, because they have just answered a dialog
   * there.
   */
  continueOnCurrentPage(): void {
    this.work.page = this.currentUrl;
  }

  private workOn(page: string): Work {
    return { subjectPage: page, page, signOutCount: this.stores.signOutCount };
  }
}
