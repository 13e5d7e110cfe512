import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular';
import { filter, firstValueFrom, race, Subject, timer } from 'rxjs';
import type { Event } from '../../models/event';
import { once } from '../utils/once';

/** Options for the page of a visit. */
interface VisitView {
  /** Whether the visit was opened from a list of past visits. */
  historico?: boolean;
  /**
   * Shows the notes on the visit instead of the first tab. This also works for visits that have no tab for
   * their notes.
   */
  tabInicial?: 'notas';
  /**
   * Whether the visit was opened only for its notes. The user can then add notes even if the visit is closed.
   */
  volver?: boolean;
}

/** Tab of the account page, or a view that opens inside a tab, such as the channel segmenter. */
export type AccountView =
  | 'vision'
  | 'vision-segmentador'
  | 'segmentador-canal'
  | 'datos'
  | 'datos-generales'
  | 'volumen'
  | 'lumaro'
  | 'lumaro-gastos-detalle'
  | 'picos'
  | 'planes'
  | 'plan-accion'
  | 'reporting'
  | 'visitas';

/**
 * Opens screens to which many other screens link. URLs contain only IDs, never text that a user has typed.
 */
@Injectable({ providedIn: 'root' })
export class ScreensService {
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);

  /** Emits the URL of each visit page that the user opens, but not when the user goes back to the page. */
  readonly visitOpened = new Subject<string>();

  /**
   * Goes back from the page with this URL, if it is still the current page. The user may have tapped twice or
   * gone back in the browser before. Resolves when another page is shown.
   */
  goBackFrom(url: string): Promise<void> {
    return once(this, async () => {
      if (this.router.url !== url) return;
      const pageChanges = this.router.events.pipe(
        filter((event) => event instanceof NavigationEnd),
      );
      // Stop waiting if there is no page to go back to, so that the next tap works again.
      const nextPageChange = firstValueFrom(race(pageChanges, timer(2000)));
      this.navigation.back();
      await nextPageChange;
    });
  }

  /**
   * Opens the page of a visit. The visit has to be in its in-memory store. If the user has opened the page
   * before, Ionic may show the page again as it was. `visitOpened` then tells the page to return to its first
   * tab.
   */
  openVisit(visit: Event, view: VisitView = {}): void {
    const page = ['/activity-details', { id: visit.Id, historico: false, tabInicial: 0, ...view }];
    const url = this.router.createUrlTree(page).toString();
    const open = async () => {
      await this.navigation.navigateForward(page);
      // Check the URL: if the user goes to another page before the visit has opened, the visit does not open.
      if (this.router.url === url) this.visitOpened.next(url);
    };
    void open();
  }

  /** Opens a past visit on the page that the visit history of its account uses. */
  openPastVisit({ Id: id }: Event): void {
    void this.navigation.navigateForward(['/account-historico-detalle', { id }]);
  }

  /** Opens an existing action plan, or a new action plan for a distributor. */
  openActionPlan(plan: { id: string } | { distribuidorId: string }): void {
    void this.navigation.navigateForward(['/account-action-plans-details', plan]);
  }

  openAccount(id: string): void {
    void this.navigation.navigateForward(['/account-detail', id]);
  }

  /**
   * Opens the account of a visit, on the first tab or on `tabInicial`. The ID of the visit makes the URL
   * unique. Otherwise a page of the same account that is still open would be shown again as the user left it.
   */
  openAccountOf({ Id: visita, Velmo_fld_cuenta__c: id }: Event, tabInicial?: AccountView): void {
    void this.navigation.navigateForward([
      '/account-detail',
      id,
      { visita, ...(tabInicial && { tabInicial }) },
    ]);
  }

  /**
   * Opens the discount matrix: a table of the maximum discounts that are allowed on the products of these
   * distributors.
   */
  openDiscountMatrix(distributorIds: string[]): void {
    void this.navigation.navigateForward([
      '/lumaro-sim',
      { distribuidores: distributorIds.join(',') },
    ]);
  }

  /**
   * Opens the page on which the user requests promotional material. The promotional sheets for this request
   * are in `ImplementacionFrostelDataService`.
   */
  openImplementationRequest(): void {
    void this.navigation.navigateForward(['/multi-fichas', { editMode: false }]);
  }

  /**
   * Opens the page on which the user selects the stickers and bottles of a promotional sheet. The page that
   * requests the material gets them through `implementacionSubject`.
   */
  openComplements(ficha: string): void {
    void this.navigation.navigateForward(['/implementacion-details', { ficha }]);
  }

  openImplementation(id: string): void {
    void this.navigation.navigateForward(['/implementacion-info', { id }]);
  }

  /** Opens the unanswered alerts of all points of sale, or of one. */
  openAlerts(accountId?: string): void {
    void this.navigation.navigateForward(['/notifications', accountId ? { accountId } : {}]);
  }

  /**
   * Opens the form for a new support request. `group` is the code of the request's group in the org's
   * picklist.
   */
  openSupportRequest(group: string): void {
    void this.navigation.navigateForward(['/peticion-soporte', { group }]);
  }
}
