import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, linkedSignal } from '@angular/core';
import { type Navigation, Router } from '@angular/router';
import {
  IonApp,
  IonMenu,
  IonRouterOutlet,
  IonSpinner,
  MenuController,
  NavController,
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
import { leaveInputField, PageDialogsService } from './services/screen/page-dialogs.service';
import { isStepBack } from './services/screen/page-navigation';
import { PagesService } from './services/screen/pages.service';
import { Stores } from './services/screen/stores';
import { AuthService } from './services/session/auth.service';
import { SignOutService } from './services/session/sign-out.service';
import { StartUpService } from './services/session/start-up.service';

const settlementEntry = menuButtonsArray.find(({ route }) => route === 'gastos-excepcionales')!;

/** Frame around every screen, with the menus. */
@Component({
  selector: 'app-root',
  templateUrl: 'app.component.html',
  styleUrl: 'app.component.css',
  host: { '(window:beforeunload)': 'warnOfLoss($event)' },
  imports: [
    CampaignsPanelComponent,
    IonApp,
    IonMenu,
    IonRouterOutlet,
    IonSpinner,
    NgTemplateOutlet,
    ObjectivesPanelComponent,
  ],
})
export class AppComponent {
  protected readonly pictures = { iconAbrirMenuLateral, iconAvatarPath, iconLogOutPath, menuOpen };
  /** Whether the main menu is hidden, because nobody is signed in. */
  hideMenu = true;
  /**
   * Entries of the main menu. If the user has accounts in the Lumaro programme, the page "Resumen Gastos
   * Excepcionales" is added at the end.
   */
  pages = menuButtonsArray.filter((page) => page !== settlementEntry);
  /** Menu entry that was active at each URL, so that going back to the URL activates the same entry. */
  private readonly entryByAddress = new Map<string, string>();
  /** Route of the active menu entry. On a screen without its own entry, the previous entry stays active. */
  readonly activeMenuSection = linkedSignal<Navigation | null, string>({
    source: () => this.router.lastSuccessfulNavigation(),
    computation: (navigation, previousEntry) => {
      const address = navigation?.finalUrl;
      const screen = address?.root.children['primary']?.segments[0].path ?? '';
      const storedEntry =
        navigation && isStepBack(navigation) && this.entryByAddress.get(`${address}`);
      const entry = entryOfScreen[screen] || storedEntry || previousEntry?.value || '';
      this.entryByAddress.set(`${address}`, entry);
      return entry;
    },
  });
  /** Promise that resolves when the side menu has stopped moving. The menu can't be closed before that. */
  private menuAnimation = Promise.resolve(true);

  protected readonly readingIndicator = inject(LoadingService).readingIndicator;
  private readonly router = inject(Router);
  private readonly users = inject(UserDataService);
  private readonly menus = inject(MenuController);
  private readonly navigation = inject(NavController);
  private readonly events = inject(EventsService);
  private readonly notifications = inject(NotificationsService);
  private readonly auth = inject(AuthService);
  private readonly signOutService = inject(SignOutService);
  private readonly stores = inject(Stores);
  private readonly pagesService = inject(PagesService);
  /** Created with this component, because it has to listen for the Escape key before Ionic does. */
  private readonly dialogs = inject(PageDialogsService);

  constructor() {
    this.stores.register(this);
    this.subscribeToEventService();
    inject(TranslateService).use('es');
    inject(StartUpService)
      .start()
      .catch((error) => console.error(error));
  }

  /**
   * Removes the page "Resumen Gastos Excepcionales" from the main menu, because the next user may have no
   * accounts in the Lumaro programme.
   */
  clear(): void {
    this.pages = this.pages.filter((page) => page !== settlementEntry);
  }

  get userName(): string {
    return this.users.getMyUser()?.Name ?? '';
  }

  /** Opens or closes the side menu. */
  onClick(): void {
    this.menuAnimation = this.menus.toggle('menuLeft');
  }

  openPage({ route }: MenuEntry): void {
    this.activeMenuSection.set(route);
    void this.navigation.navigateForward(`/${route}`);
    void this.menuAnimation.then(() => this.menus.close());
  }

  /** Lets the browser ask before it reloads or closes Velmo while there is unsaved work. */
  protected warnOfLoss(event: BeforeUnloadEvent): void {
    leaveInputField();
    if (this.signOutService.hasUnsavedWork || this.dialogs.hasInput()) event.preventDefault();
  }

  /** Signs the user out after they have confirmed it. */
  async logout(): Promise<void> {
    await this.signOutService.signOut();
  }

  /**
   * Asks the user to sign in again after the session has expired. They can decline, for example to copy typed
   * text first. Velmo then doesn't ask again for a minute, although every request to the org fails.
   */
  private async offerSignIn(): Promise<void> {
    // The screen also shows an error message when the session expires. Wait, so that the question whether to
    // sign in again appears above that message.
    await pause(500);
    if (!this.auth.isSignedIn) return;
    const unsavedWorkHint = this.stores.getUnsavedInput().length
      ? 'Lo que está pendiente de sincronizar se conserva si entra con el mismo usuario. '
      : '';
    const accepted = await this.notifications.showAlert(
      'Su sesión ha caducado',
      `Inicie sesión de nuevo para seguir trabajando. ${unsavedWorkHint}Si tiene abierto un formulario sin guardar y quiere copiarlo antes, pulse «Quedarse».`,
      'Iniciar sesión',
      'Quedarse',
    );
    if (accepted) await this.auth.signInAgain();
    else await pause(60_000);
  }

  /**
   * Corrects Ionic's information for screen readers: removes a second "main" role around the page's own
   * <main>, and translates the names of the search field and its button.
   */
  protected fixAccessibility({ enteringView }: { enteringView: { element: HTMLElement } }): void {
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
      .pipe(exhaustMap(() => this.pagesService.startWork(() => this.offerSignIn())))
      .subscribe();
    this.events.on('verGastos').subscribe(() => {
      if (!this.pages.includes(settlementEntry)) this.pages.push(settlementEntry);
    });
  }
}

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
