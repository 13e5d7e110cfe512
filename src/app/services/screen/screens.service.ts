import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { NavController } from '@ionic/angular';
import { filter, firstValueFrom, race, Subject, timer } from 'rxjs';
import type { Event } from '../../models/event';
import { once } from '../utils/once';

/** How a visit is shown. */
interface VisitView {
  /** It was opened from a list of past visits. */
  historico?: boolean;
  /** What is shown first in place of the first tab: the notes, whether the visit has a tab for them or not. */
  tabInicial?: 'notas';
  /** Its notes lead back to where it was opened. */
  volver?: boolean;
}

/** What the account page shows: one of its tabs, or a page inside one. */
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

/** The ways to the screens that many others lead to. An address holds ids, and nothing that a user typed. */
@Injectable({ providedIn: 'root' })
export class ScreensService {
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);

  /** Address of each visit page that the user has opened. Going back to a page doesn't count. */
  readonly visitOpened = new Subject<string>();

  /**
   * Back from the page with this address, and no further: the user may tap twice, or have gone back in the browser
   * before. Ends when another page is on show.
   */
  leave(url: string): Promise<void> {
    return once(this, async () => {
      if (this.router.url !== url) return;
      const isGone = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
      // Where there is nothing to go back to, the next tap is to count again.
      const hasLeft = firstValueFrom(race(isGone, timer(2000)));
      this.navigation.back();
      await hasLeft;
    });
  }

  /**
   * Opens the page of a visit, which reads the visit from its store. A page that already exists under the same address
   * is shown again, so `visitOpened` tells it to start from its first tab.
   */
  openVisit(visit: Event, view: VisitView = {}): void {
    const page = ['/activity-details', { id: visit.Id, historico: false, tabInicial: 0, ...view }];
    const url = this.router.createUrlTree(page).toString();
    const open = async () => {
      await this.navigation.navigateForward(page);
      // The page stays closed if the user has gone elsewhere meanwhile.
      if (this.router.url === url) this.visitOpened.next(url);
    };
    void open();
  }

  /** As the history of its account shows it. */
  openPastVisit({ Id: id }: Event): void {
    void this.navigation.navigateForward(['/account-historico-detalle', { id }]);
  }

  /** A plan, or a new one with the distributor. */
  openActionPlan(plan: { id: string } | { distribuidorId: string }): void {
    void this.navigation.navigateForward(['/account-action-plans-details', plan]);
  }

  openAccount(id: string): void {
    void this.navigation.navigateForward(['/account-detail', id]);
  }

  /**
   * The account of a visit, on its first tab or another. The visit may have been opened from a page of the same
   * account: under the same address that one would be shown again, as the user left it.
   */
  openAccountOf({ Id: visita, Velmo_fld_cuenta__c: id }: Event, tabInicial?: AccountView): void {
    void this.navigation.navigateForward([
      '/account-detail',
      id,
      { visita, ...(tabInicial && { tabInicial }) },
    ]);
  }

  /** The highest discounts on what these distributors sell. */
  openDiscountMatrix(distributorIds: string[]): void {
    void this.navigation.navigateForward([
      '/lumaro-sim',
      { distribuidores: distributorIds.join(',') },
    ]);
  }

  /** A request for the sheets that `ImplementacionFrostelDataService` holds. */
  openImplementationRequest(): void {
    void this.navigation.navigateForward(['/multi-fichas', { editMode: false }]);
  }

  /** The stickers and complements of one of its sheets, which come back by `implementacionSubject`. */
  openComplements(ficha: string): void {
    void this.navigation.navigateForward(['/implementacion-details', { ficha }]);
  }

  openImplementation(id: string): void {
    void this.navigation.navigateForward(['/implementacion-info', { id }]);
  }

  /** The alerts that wait for an answer, of all points of sale or of one. */
  openAlerts(accountId?: string): void {
    void this.navigation.navigateForward(['/notifications', accountId ? { accountId } : {}]);
  }

  /** A new request to the service desk; the group is a code of its picklist. */
  openSupportRequest(group: string): void {
    void this.navigation.navigateForward(['/peticion-soporte', { group }]);
  }
}
