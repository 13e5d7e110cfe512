import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { RetryComponent } from '../../../components/basics/retry.component';
import type { homeAccount } from '../../../models/home-account';
import { AccountListComponent } from '../account-list/account-list.component';
import { AccountListService } from '../account-list/account-list.service';
import { PerimeterCardComponent } from './perimeter-card/perimeter-card.component';
import { WiderPerimeterService, type PerimeterChange } from './wider-perimeter.service';

/** "Ver todo": the accounts that the user can take into his own perimeter. */
@Component({
  selector: 'app-wider-perimeter',
  templateUrl: 'wider-perimeter.component.html',
  imports: [AccountListComponent, IonButton, PerimeterCardComponent, RetryComponent],
})
export class WiderPerimeterComponent implements OnInit {
  protected readonly list = inject(AccountListService);
  protected readonly perimeter = inject(WiderPerimeterService);
  private readonly life = inject(DestroyRef);

  ngOnInit(): void {
    this.list.show([]);
    void this.load();
  }

  /** A promoter does not see at first what is marked for closing; a GCC user does. */
  protected async load(): Promise<void> {
    await this.perimeter.load();
    const { allCuentas, isPro } = this.perimeter;
    if (!allCuentas.length || this.life.destroyed) return;
    this.list.setFiltersOfTab({ checkBloqueado: 'No' });
    if (isPro) this.list.setFiltersOfTab({ checkDesBotella: 'No' });
    this.list.show(allCuentas, (all) => (isPro ? all.filter(({ baja }) => !baja) : all));
  }

  /** What the user has asked for is shown whole, and no mark that another tab filters by hides it later. */
  protected async descargar(): Promise<void> {
    if (!(await this.perimeter.filter())) return;
    this.list.clearFiltersOfTab();
    this.list.show(this.perimeter.allCuentas);
  }

  /** The account leaves the list once it belongs to the user. */
  protected async change(account: homeAccount, change: PerimeterChange): Promise<void> {
    const isTaken = await this.perimeter.change(account, change);
    if (isTaken && !this.life.destroyed) this.list.remove(account);
  }
}
