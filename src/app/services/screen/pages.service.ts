import { inject, Injectable } from '@angular/core';
import { Router, RoutesRecognized } from '@angular/router';
import type {} from 'zone.js';
import { entryOfScreen, menuButtonsArray } from '../../constants/menus';
import { Stores } from './stores';

/**
 * Work that a tap has started, with everything that follows from it, however late. Pages are given as URLs.
 */
interface Work {
  /** Page that the work is about. */
  subjectPage: string;
  /** Page on which the user waits for the result. */
  page: string;
  /** Number of sign-outs before the work was started. */
  signOutCount: number;
}

/** Knows which page the running work belongs to, because the user may go to another one before it ends. */
@Injectable({ providedIn: 'root' })
export class PagesService {
  private readonly router = inject(Router);
  private readonly stores = inject(Stores);

  constructor() {
    this.router.events.subscribe((event) => {
      // Work that opens another page continues there.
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
    return this.stores.isSignedOut || this.work.signOutCount !== this.stores.signOutCount;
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
      ''
    );
  }

  /** Whether the user has gone to another page since the work began. */
  get hasLeftPage(): boolean {
    return this.work.subjectPage !== this.currentUrl;
  }

  /** Whether the user waits for this work on the current page. */
  isAwaited({ page, signOutCount }: Work): boolean {
    return page === this.currentUrl && signOutCount === this.stores.signOutCount;
  }

  /** Runs a task as new work of the current page. Use this for taps, and for tasks that belong to no page. */
  startWork<T>(task: () => T): T {
    return this.run(this.workOn(this.currentUrl), task);
  }

  /**
   * Runs the last save of a component that is being destroyed. `id` is the ID of the record that the save is
   * about.
   */
  finishWork<T>(id: string, task: () => T): T {
    const { currentUrl } = this;
    const { signOutCount } = this.work;
    const subjectPage = currentUrl.includes(id) ? currentUrl : `/${id}`;
    return this.run({ subjectPage, page: currentUrl, signOutCount }, task);
  }

  private run<T>(newWork: Work, task: () => T): T {
    const parentZone = Zone.current.getZoneWith('work')?.parent ?? Zone.current;
    const workZone = parentZone.fork({
      name: 'work',
      properties: { work: newWork },
      // Event listeners that are added during this work, such as those of the calendar, start new work for
      // each event.
      onInvokeTask: (zones, _, target, event, ...call) => {
        const runListener = () => zones.invokeTask(target, event, ...call) as unknown;
        return event.type === 'eventTask' ? this.startWork(runListener) : runListener();
      },
    });
    return workZone.run(task);
  }

  /** Notes that the user waits on the current page from now on, because they have answered a dialog there. */
  continueOnCurrentPage(): void {
    this.work.page = this.currentUrl;
  }

  private workOn(page: string): Work {
    return { subjectPage: page, page, signOutCount: this.stores.signOutCount };
  }
}
