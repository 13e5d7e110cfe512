import { inject, Injectable } from '@angular/core';
import { EventManager } from '@angular/platform-browser';
import { PagesService } from './pages.service';

/**
 * Event manager that starts a new piece of work for each tap or other event on the screen, see
 * `PagesService`.
 */
@Injectable()
export class PageEvents extends EventManager {
  private readonly pages = inject(PagesService);

  override addEventListener(
    ...[element, name, handler, options]: Parameters<EventManager['addEventListener']>
  ): ReturnType<EventManager['addEventListener']> {
    const handleAsNewWork = (event: unknown) =>
      this.pages.startWork(() => handler(event) as unknown);
    return super.addEventListener(element, name, handleAsNewWork, options);
  }
}
