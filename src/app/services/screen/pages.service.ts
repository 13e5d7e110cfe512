import { inject, Injectable } from '@angular/core';
import { EventManager } from '@angular/platform-browser';
import { Router, RoutesRecognized } from '@angular/router';
import { NavController } from '@ionic/angular';
import type {} from 'zone.js';
import { entryOfScreen, menuButtonsArray } from '../../constants/menus';
import { Stores } from './stores';

/** All that follows from one tap, however late. The pages are known by their addresses. */
interface Work {
  /** What it is about. */
  from: string;
  /** Where the user waits for it. */
  page: string;
  /** Number of sign-outs before the work was started. */
  signOuts: number;
}

/** Knows to which page belongs what is going on: the user may be on another one before it ends. */
@Injectable({ providedIn: 'root' })
export class PagesService {
  private readonly router = inject(Router);
  private readonly stores = inject(Stores);

  constructor() {
    this.router.events.subscribe((event) => {
      // What leads to another page goes on there.
      if (event instanceof RoutesRecognized) {
        const page = event.urlAfterRedirects;
        Object.assign(this.work, { from: page, page });
      }
    });
  }

  /** Address of the page that the user has before him. */
  get onShow(): string {
    return this.router.url;
  }

  /** What was begun by no tap belongs to the page on show. */
  get work(): Work {
    return (Zone.current.get('work') as Work | undefined) ?? this.workOn(this.onShow);
  }

  /** Whether the user who started the work has signed out since. */
  get isSignedOut(): boolean {
    return this.stores.isSignedOut || this.work.signOuts !== this.stores.signOuts;
  }

  /** The visit, account or screen that the work is about, unless the user has it before him. */
  get subject(): string {
    return this.subjectOf(this.work.from);
  }

  subjectOf(page: string): string {
    if (page === this.onShow) return '';
    const segments = this.router.parseUrl(page).root.children['primary']?.segments ?? [];
    const ids = segments.flatMap(({ path, parameters }) => [path, ...Object.values(parameters)]);
    const [screen] = ids;
    return (
      ids.map((id) => this.stores.nameOf(id)).find((name) => name) ??
      menuButtonsArray.find(({ route }) => route === entryOfScreen[screen])?.title ??
      ''
    );
  }

  /** The user has gone elsewhere since the work began. */
  get isLeft(): boolean {
    return this.work.from !== this.onShow;
  }

  /** Whether the user waits for this work on the page on show. */
  isAwaited({ page, signOuts }: Work): boolean {
    return page === this.onShow && signOuts === this.stores.signOuts;
  }

  /** Does what the user begins on the page on show, or what is about no page. */
  begin<T>(task: () => T): T {
    return this.run(this.workOn(this.onShow), task);
  }

  /** Does what a part of a page has to save once it is gone. It is about the record with this id. */
  finish<T>(id: string, task: () => T): T {
    const { onShow } = this;
    const { signOuts } = this.work;
    const from = onShow.includes(id) ? onShow : `/${id}`;
    return this.run({ from, page: onShow, signOuts }, task);
  }

  private run<T>(begun: Work, task: () => T): T {
    const outside = Zone.current.getZoneWith('work')?.parent ?? Zone.current;
    const work = outside.fork({
      name: 'work',
      properties: { work: begun },
      // A page that the work has opened may listen to the screen by itself, as the calendar does.
      onInvokeTask: (zones, _, target, event, ...call) => {
        const hear = () => zones.invokeTask(target, event, ...call) as unknown;
        return event.type === 'eventTask' ? this.begin(hear) : hear();
      },
    });
    return work.run(task);
  }

  /** The user has answered, on whatever page he is: there he waits for what comes next. */
  noteAnswer(): void {
    this.work.page = this.onShow;
  }

  private workOn(page: string): Work {
    return { from: page, page, signOuts: this.stores.signOuts };
  }
}

/** Every tap on the screen begins a work of its own. */
@Injectable()
export class PageEvents extends EventManager {
  private readonly pages = inject(PagesService);

  override addEventListener(
    ...[element, name, handler, options]: Parameters<EventManager['addEventListener']>
  ): ReturnType<EventManager['addEventListener']> {
    const begin = (event: unknown) => this.pages.begin(() => handler(event) as unknown);
    return super.addEventListener(element, name, begin, options);
  }
}

/** What a page does at the end of a save, as leading back to a list, is not for a user who has left it before. */
@Injectable({ providedIn: 'root' })
export class PageNavigation extends NavController {
  private readonly pages = inject(PagesService);

  override navigateForward(
    ...[url, options]: Parameters<NavController['navigateForward']>
  ): Promise<boolean> {
    return this.pages.isLeft ? Promise.resolve(false) : super.navigateForward(url, options);
  }

  override navigateBack(
    ...[url, options]: Parameters<NavController['navigateBack']>
  ): Promise<boolean> {
    return this.pages.isLeft ? Promise.resolve(false) : super.navigateBack(url, options);
  }
}
