import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { RetryComponent } from '../../../components/basics/retry.component';
import type { homeAccount } from '../../../models/home-account';
import { AccountListComponent } from '../account-list/account-list.component';
import { AccountListService } from '../account-list/account-list.service';
import { PerimeterCardComponent } from './perimeter-card/perimeter-card.component';
import { WiderPerimeterService, type PerimeterChange } from './wider-perimeter.service';

/** Tab "Ver todo": accounts outside the user's perimeter, with controls to add them to the perimeter. */
@Component({
  selector: 'app-wider-perimeter',
  templateUrl: 'wider-perimeter.component.html',
  imports: [AccountListComponent, IonButton, PerimeterCardComponent, RetryComponent],
})
export class WiderPerimeterComponent implements OnInit {
  protected readonly list = inject(AccountListService);
  protected readonly perimeter = inject(WiderPerimeterService);
  private readonly destroyRef = inject(DestroyRef);

  /** Message that appears if no account matches. For promoters, the list has no segmentations to filter by. */
  protected get noMatch(): string {
    const { ejecucion, frente, opb, canal, perfil } = this.list.dialogFilters;
    return this.perimeter.isPro && (ejecucion || frente || opb || canal || perfil)
      ? 'No hay cuentas que coincidan. En esta lista no se puede filtrar por ejecución, frente, opb, canal ni perfil.'
      : 'No hay cuentas que coincidan. Cambie la búsqueda o los filtros.';
  }

  ngOnInit(): void {
    this.list.show([]);
    void this.load();
  }

  /**
   * Downloads and lists the accounts outside the user's perimeter. Promoters don't see accounts that are
   * marked for closing. GCC users see them until they search or filter the list.
   */
  protected async load(): Promise<void> {
    await this.perimeter.load();
    const { allCuentas, isPro } = this.perimeter;
    if (!allCuentas.length || this.destroyRef.destroyed) return;
    this.list.setFiltersOfTab({ checkBloqueado: 'No' });
    if (isPro) this.list.setFiltersOfTab({ checkDesBotella: 'No' });
    // If the user has searched during the download, apply the search.
    await this.list.refresh(allCuentas, () =>
      this.list.show(allCuentas, (all) => (isPro ? all.filter(({ baja }) => !baja) : all)),
    );
  }

  /**
   * Lets the user set filters, and then downloads and lists the matching accounts. Clears the filters that
   * the tab has set by itself, such as the one that hides accounts marked for closing. Otherwise, the next
   * search would hide some of the downloaded accounts.
   */
  protected async descargar(): Promise<void> {
    if (!(await this.perimeter.filter())) return;
    this.list.clearFiltersOfTab();
    this.list.show(this.perimeter.allCuentas);
  }

  /** Adds an account to the user's perimeter. If the org accepts this, removes the account from the list. */
  protected async change(account: homeAccount, change: PerimeterChange): Promise<void> {
    const isAccepted = await this.perimeter.change(account, change);
    if (isAccepted && !this.destroyRef.destroyed) this.list.remove(account);
  }
}
