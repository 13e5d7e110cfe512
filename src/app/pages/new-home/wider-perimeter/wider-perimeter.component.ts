import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { RetryComponent } from '../../../components/basics/retry.component';
import type { homeAccount } from '../../../models/home-account';
import { AccountListComponent } from '../account-list/account-list.component';
import { AccountListService } from '../account-list/account-list.service';
import { PerimeterCardComponent } from './perimeter-card/perimeter-card.component';
import { WiderPerimeterService, type PerimeterChange } from './wider-perimeter.service';

/** "Ver todo": accounts outside the user's perimeter, which they can add to it. */
@Component({
  selector: 'app-wider-perimeter',
  templateUrl: 'wider-perimeter.component.html',
  imports: [AccountListComponent, IonButton, PerimeterCardComponent, RetryComponent],
})
export class WiderPerimeterComponent implements OnInit {
  protected readonly list = inject(AccountListService);
  protected readonly perimeter = inject(WiderPerimeterService);
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    this.list.show([]);
    void this.load();
  }

  /**
   * Loads the list. At first, it hides accounts marked for closing from promoters, but not from GCC users.
   */
  protected async load(): Promise<void> {
    await this.perimeter.load();
    const { allCuentas, isPro } = this.perimeter;
    if (!allCuentas.length || this.destroyRef.destroyed) return;
    this.list.setFiltersOfTab({ checkBloqueado: 'No' });
    if (isPro) this.list.setFiltersOfTab({ checkDesBotella: 'No' });
    this.list.show(allCuentas, (all) => (isPro ? all.filter(({ baja }) => !baja) : all));
  }

  /**
   * Lets the user filter the accounts before the download, and shows all that were found. Clears the filters
   * set by tabs, because they would hide some of these accounts in the next search.
   */
  protected async descargar(): Promise<void> {
    if (!(await this.perimeter.filter())) return;
    this.list.clearFiltersOfTab();
    this.list.show(this.perimeter.allCuentas);
  }

  /** Changes an account, and removes it from the list once it belongs to the user's perimeter. */
  protected async change(account: homeAccount, change: PerimeterChange): Promise<void> {
    const isAccepted = await this.perimeter.change(account, change);
    if (isAccepted && !this.destroyRef.destroyed) this.list.remove(account);
  }
}
