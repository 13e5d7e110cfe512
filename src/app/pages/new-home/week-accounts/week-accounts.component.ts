import { Component, DestroyRef, effect, inject, untracked, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TodayService } from '../../../services/screen/today.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { AccountCardComponent } from '../account-card/account-card.component';
import { AccountListComponent } from '../account-list/account-list.component';
import { AccountListService } from '../account-list/account-list.service';
import { WeekAccountsService } from './week-accounts.service';

/** Tab "Mi Semana": an account card for each visit of the current week, with a heading for each day. */
@Component({
  selector: 'app-week-accounts',
  templateUrl: 'week-accounts.component.html',
  styleUrl: 'week-accounts.component.css',
  imports: [AccountCardComponent, AccountListComponent, IonButton],
})
export class WeekAccountsComponent implements OnInit {
  protected readonly list = inject(AccountListService);
  protected readonly week = inject(WeekAccountsService);
  private readonly dates = inject(DateUtilsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly today = inject(TodayService);

  constructor() {
    // Update the list when a visit is planned or annulled. Also update it on each new day, because the page may
    // stay open for days.
    effect(() => {
      this.week.visits();
      this.today.day();
      this.week.retryCount();
      untracked(() => void this.reload());
    });
  }

  ngOnInit(): void {
    this.list.clearFiltersOfTab();
    this.list.show(this.week.listaSemana);
  }

  private async reload(): Promise<void> {
    if (!(await this.week.reloadAccounts()) || this.destroyRef.destroyed) return;
    await this.list.refresh(this.week.listaSemana);
  }

  /**
   * Returns the heading above an account card: the day of its visit, or an empty text if the previous card
   * has the same day. If the list is not sorted by date, a day can have several headings.
   */
  protected getTituloDia(index: number): string {
    const { accounts } = this.list;
    const { fecha } = accounts[index];
    return fecha === accounts[index - 1]?.fecha
      ? ''
      : this.dates.getStringFromDateWithFormat(fecha, 'LLLL');
  }
}
