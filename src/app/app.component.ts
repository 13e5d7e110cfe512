import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, linkedSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Navigation, NavigationStart, Router } from '@angular/router';
import {
  IonApp,
  IonMenu,
  IonRouterOutlet,
  MenuController,
  NavController,
  Platform,
} from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { exhaustMap } from 'rxjs';
import { CampaignsPanelComponent } from './components/visits/campaigns-panel/campaigns-panel.component';
import { ObjectivesPanelComponent } from './components/visits/objectives-panel/objectives-panel.component';
import { entryOfScreen, menuButtonsArray, type MenuEntry } from './constants/menus';
import {
  iconAbrirMenuLateral,
  iconAvatarPath,
  iconLogOutPath,
  menuOpen,
} from './constants/pictures';
import { UserDataService } from './services/data/user-data.service';
import { EventsService } from './services/screen/events.service';
import { LoadingService } from './services/screen/loading.service';
import { NotificationsService } from './services/screen/notifications.service';
import { PagesService } from './services/screen/pages.service';
import { Stores } from './services/screen/stores';
import { AuthService } from './services/session/auth.service';
import { SignOutService } from './services/session/sign-out.service';
import { StartUpService } from './services/session/start-up.service';

const settlement = menuButtonsArray.find(({ route }) => route === 'gastos-excepcionales')!;

/** The toolkit's priority of side menus is 99, that of dialogs 100. */
const aboveMenus = 99.5;

const isPageCovered = () =>
  !!document.querySelector(
    ':is(ion-alert, ion-loading, ion-modal, ion-popover):not(.overlay-hidden)',
  );

/** The shell around every screen. */
@Component({
  selector: 'app-root',
  templateUrl: 'app.component.html',
  styleUrl: 'app.component.css',
  imports: [
    CampaignsPanelComponent,
    IonApp,
    IonMenu,
    IonRouterOutlet,
    NgTemplateOutlet,
    ObjectivesPanelComponent,
  ],
})
export class AppComponent {
  protected readonly pictures = { iconAbrirMenuLateral, iconAvatarPath, iconLogOutPath, menuOpen };
  /** The rail and the side menu are there for a signed-in user only. */
  hideMenu = true;
  /** The settlement page joins them, at the end, once a user has accounts in the Lumaro programme. */
  pages = menuButtonsArray.filter((page) => page !== settlement);
  /** By the address of a screen: whoever goes back finds the same entry marked. */
  private readonly markedAt = new Map<string, string>();
  /** Route of the entry whose screen is on show. What was opened from a screen belongs to the same entry. */
  readonly activeMenuSection = linkedSignal<Navigation | null, string>({
    source: () => this.router.lastSuccessfulNavigation(),
    computation: (navigation, marked) => {
      const address = navigation?.finalUrl;
      const screen = address?.root.children['primary']?.segments[0].path ?? '';
      const before = navigation?.trigger === 'popstate' && this.markedAt.get(`${address}`);
      const entry = entryOfScreen[screen] || before || marked?.value || '';
      this.markedAt.set(`${address}`, entry);
      return entry;
    },
  });
  /** A menu that is still moving cannot be closed. */
  private menuMoved = Promise.resolve(true);

  private readonly router = inject(Router);
  private readonly users = inject(UserDataService);
  private readonly menus = inject(MenuController);
  private readonly navigation = inject(NavController);
  private readonly events = inject(EventsService);
  private readonly notifications = inject(NotificationsService);
  private readonly auth = inject(AuthService);
  private readonly leaving = inject(SignOutService);
  private readonly stores = inject(Stores);
  private readonly loading = inject(LoadingService);
  private readonly shown = inject(PagesService);

  private readonly platform = inject(Platform);

  constructor() {
    this.stores.register(this);
    this.subscribeToEventService();
    this.keepPageUnderDialogs();
    this.closeDialogsWithPage();
    this.showPageAfterDialogs();
    inject(TranslateService).use('es');
    inject(StartUpService)
      .start()
      .catch((error) => console.error(error));
  }

  /** The next user may have no accounts in the programme. */
  clear(): void {
    this.pages = this.pages.filter((page) => page !== settlement);
  }

  get userName(): string {
    return this.users.getMyUser()?.Name ?? '';
  }

  /** Opens the side menu, or closes it. */
  onClick(): void {
    this.menuMoved = this.menus.toggle('menuLeft');
  }

  openPage({ route }: MenuEntry): void {
    this.activeMenuSection.set(route);
    void this.navigation.navigateForward(`/${route}`);
    void this.menuMoved.then(() => this.menus.close());
  }

  /** Signs the user out once he has confirmed it. */
  async logout(): Promise<void> {
    await this.leaving.signOut();
  }

  /** Every request fails from now on: who stays, to copy what he typed, is left alone for a minute. */
  private async offerSignIn(): Promise<void> {
    // It comes to lie above what the screen says of its own request.
    await pause(500);
    if (!this.auth.signedIn) return;
    const kept = this.stores.getWaiting().length
      ? 'Lo que está pendiente de sincronizar se conserva si entra con el mismo usuario. '
      : '';
    const accepted = await this.notifications.showAlert(
      'Su sesión ha caducado',
      `Inicie sesión de nuevo para seguir trabajando. ${kept}Si tiene abierto un formulario sin guardar y quiere copiarlo antes, pulse «Quedarse».`,
      'Iniciar sesión',
      'Quedarse',
    );
    if (accepted) await this.auth.signInAgain();
    else await pause(60_000);
  }

  /** The toolkit calls the whole page its main part, beside the page's own, and its search field in English. */
  protected nameParts({ enteringView }: { enteringView: { element: HTMLElement } }): void {
    const { element } = enteringView;
    element.querySelector('ion-content:has(main)')?.removeAttribute('role');
    element.querySelector('ion-searchbar input')?.setAttribute('aria-label', 'Buscar');
    element.querySelector('ion-searchbar button')?.setAttribute('aria-label', 'Borrar búsqueda');
  }

  private subscribeToEventService(): void {
    this.events.onSignal('showMenu').subscribe(() => (this.hideMenu = false));
    this.events.onSignal('hideMenu').subscribe(() => {
      this.hideMenu = true;
      void this.menus.close();
    });
    this.events
      .onSignal('sessionOver')
      .pipe(exhaustMap(() => this.shown.begin(() => this.offerSignIn())))
      .subscribe();
    this.events.on('verGastos').subscribe(() => {
      if (!this.pages.includes(settlement)) this.pages.push(settlement);
    });
  }

  /** The tablet's back button belongs to what covers the page and its panels, also when it may not close it. */
  private keepPageUnderDialogs(): void {
    this.platform.backButton.subscribeWithPriority(aboveMenus, (next) => {
      if (!isPageCovered()) next();
    });
  }

  /** What asks about a page goes with it when the user goes back in the browser. What he was saving does not. */
  private closeDialogsWithPage(): void {
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (!(event instanceof NavigationStart) || event.navigationTrigger !== 'popstate') return;
      void this.notifications.closeWithPage(this.loading.end, !!this.stores.inSaving.size);
      void this.menus.close();
      // What he was typing is saved as from its own page, which a refusal names.
      if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    });
  }

  /** Of two dialogs that close at the same time, each leaves it to the other to show the page to screen readers. */
  private showPageAfterDialogs(): void {
    for (const dialog of ['Alert', 'Loading', 'Modal', 'Popover'])
      document.addEventListener(`ion${dialog}DidDismiss`, () =>
        queueMicrotask(() => {
          if (!isPageCovered()) document.querySelector('#mainNav')?.removeAttribute('aria-hidden');
        }),
      );
  }
}

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
