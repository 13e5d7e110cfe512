import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { MenuController } from '@ionic/angular';
import { PagesService } from './pages.service';

/** Side panels of a page. At most one panel is open, and it closes when the user goes to another page. */
@Injectable({ providedIn: 'root' })
export class SidePanelsService {
  private readonly menus = inject(MenuController);
  private readonly pages = inject(PagesService);
  private latestPanel?: string;

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd && this.latestPanel) void this.close(this.latestPanel);
    });
  }

  async open(panel: string): Promise<void> {
    const page = this.pages.currentUrl;
    this.latestPanel = panel;
    await this.menus.enable(true, panel);
    await this.menus.open(panel);
    // A panel that is still opening can't be closed. Close it now if the user has gone to another page
    // meanwhile.
    if (page !== this.pages.currentUrl) await this.close(panel);
  }

  close(panel: string): Promise<boolean> {
    return this.menus.close(panel);
  }
}
