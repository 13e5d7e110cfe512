import { inject, Injectable, signal, type WritableSignal } from '@angular/core';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../data/account-data.service';
import { HttpService } from '../../org/http.service';
import { Drafts } from '../../saving/drafts';
import { SavingService } from '../../saving/saving.service';
import { NotificationsService } from '../../screen/notifications.service';
import { Stores } from '../../screen/stores';
import { DateUtilsService } from '../../utils/date-utils.service';
import { withReason } from '../../utils/messages';
import { virtualVisitObstacle, type VirtualVisitLimit } from './virtual-visit-limit';

const virtualVisit = 'Velmo_fld_visitaVirtual__c';

type Field = keyof Account;
/** What holds a text. */
export type TextField = { [F in Field]: Account[F] extends string ? F : never }[Field];

interface Change {
  account: Account;
  field: Field;
  /** The user may think better of it while it is on its way. */
  value: WritableSignal<Account[Field]>;
}

/** Within this time, in milliseconds, a second tap takes the first one back before the org hears of it. */
const secondTap = 300;

/** Changes the fields of accounts, each by itself and at once, on whatever screen. */
@Injectable({ providedIn: 'root' })
export class AccountEditsService {
  private readonly accounts = inject(AccountDataService);
  private readonly saving = inject(SavingService);
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly dates = inject(DateUtilsService);
  private readonly inSaving = inject(Stores).inSaving;
  /** On their way to the org. */
  private readonly changes = signal<Change[]>([]);
  /** Texts that the org does not have yet. */
  private readonly typed = new Drafts<Account>().describedBy((id) => ({
    id,
    object: 'Cuenta',
    name: this.accounts.getAccountName(id),
  }));

  /** What the user has set, until the org has answered; then what the org holds. */
  valueOf<F extends Field>(account: Account, field: F): Account[F] {
    const change = this.changeOf(account, field);
    if (change) return change.value() as Account[F];
    return (this.accounts.getAccountById(account.Id) ?? account)[field];
  }

  /** What the user sets last goes out last. He reads how it went. */
  async change<F extends Field>(account: Account, field: F, value: Account[F]): Promise<void> {
    const underWay = this.changeOf(account, field);
    if (underWay) return underWay.value.set(value);

    const change: Change = { account, field, value: signal(value) };
    this.changes.update((changes) => [...changes, change]);
    // Also before it goes out: who signs out waits for it.
    this.inSaving.add(change);
    let sent: Account[Field];
    let accepted: boolean;
    do {
      await new Promise((resume) => setTimeout(resume, secondTap));
      accepted = await this.isAllowed(change);
      sent = change.value();
      accepted &&= await this.save(account, field, sent, true);
    } while (sent !== change.value());
    this.inSaving.delete(change);
    this.changes.update((changes) => changes.filter((other) => other !== change));
    if (!accepted) return;
    this.typed.forget(account.Id, { [field]: sent });
    await this.notifications.showToast(
      field === virtualVisit
        ? 'Visita virtual guardada correctamente'
        : 'Datos guardados correctamente',
    );
  }

  /**
   * As `change`. What the org does not take stays here, see `refused`, until the user writes something else or what
   * the org holds.
   */
  async write(account: Account, field: TextField, text: string): Promise<void> {
    const isHeld = !this.changeOf(account, field) && text === this.valueOf(account, field);
    this.keep(account, field, text);
    if (!isHeld) return this.change(account, field, text);
    this.typed.forget(account.Id, { [field]: text });
    // There is something to send only where the answer to the text before was lost.
    if (!(await this.save(account, field, text))) this.keep(account, field, text);
  }

  /** Notes a text that cannot be sent yet. */
  keep(account: Account, field: TextField, text: string): void {
    this.typed.note(account.Id, { [field]: text });
  }

  /** What the user has written and the org has not taken: it can be sent again. */
  refused(account: Account, field: TextField): string | undefined {
    return this.changeOf(account, field) ? undefined : this.typed.of(account.Id)[field];
  }

  private changeOf(account: Account, field: Field): Change | undefined {
    return this.changes().find(
      (change) => change.account.Id === account.Id && change.field === field,
    );
  }

  private save(
    account: Account,
    field: Field,
    value: Account[Field],
    isStep = false,
  ): Promise<boolean> {
    const task =
      field === virtualVisit
        ? (failure: unknown) => this.tellVirtualVisitFailure(failure)
        : 'guardar los datos de la cuenta';
    return this.saving.update(this.accounts, account, { [field]: value }, task, { isStep });
  }

  /** Only so many points of sale may have virtual visits. The user is told when there are enough. */
  private async isAllowed(change: Change): Promise<boolean> {
    if (change.field !== virtualVisit || !change.value()) return true;
    const changes = this.changes();
    // It counts itself, and those that are on their way before it.
    const added = changes
      .slice(0, changes.indexOf(change) + 1)
      .filter(({ account, field, value }) => field === virtualVisit && value() && !account[field]);
    const count = this.accounts.obtenerNumeroDeCuentasConVisitaVirtual() + added.length;
    try {
      const { records = [] } = await this.http.get<VirtualVisitLimit>(
        'SELECT Velmo_fld_fechaInicio__c, Velmo_fld_fechaFin__c, Velmo_fld_numeroDePdv__c from Velmo_cmt_visivirtual__mdt',
      );
      const today = this.dates.formatDateStringToSendToSF();
      const obstacle = change.value() ? virtualVisitObstacle(count, today, records[0]) : undefined;
      if (obstacle) void this.notifications.showAlertAceptar('Aviso', obstacle);
      return !obstacle;
    } catch (error) {
      console.error(error);
      await this.tellVirtualVisitFailure(error);
      return false;
    }
  }

  private tellVirtualVisitFailure(failure: unknown): Promise<void> {
    return this.notifications.showToast(
      withReason('Error al modificar la visita virtual', failure),
    );
  }
}
