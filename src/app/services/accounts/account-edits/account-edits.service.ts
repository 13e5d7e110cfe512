import { inject, Injectable, signal, type WritableSignal } from '@angular/core';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../data/account-data.service';
import { HttpService } from '../../org/http.service';
import { EditDrafts } from '../../saving/edit-drafts';
import { SavingService } from '../../saving/saving.service';
import { NotificationsService } from '../../screen/notifications.service';
import { Stores } from '../../screen/stores';
import { DateUtilsService } from '../../utils/date-utils.service';
import { withReason } from '../../utils/messages';
import { virtualVisitObstacle, type VirtualVisitLimit } from './virtual-visit-limit';

const virtualVisit = 'Velmo_fld_visitaVirtual__c';

type Field = keyof Account;
/** Names of the account fields that contain text. */
export type TextField = { [F in Field]: Account[F] extends string ? F : never }[Field];

interface Change {
  account: Account;
  field: Field;
  /** Latest value that the user has entered, while an earlier value may still be on its way to the org. */
  value: WritableSignal<Account[Field]>;
}

/**
 * Delay before a change is sent, in milliseconds. If the user changes the value again within this time, the
 * org only gets the final value.
 */
const sendDelay = 300;

/** Saves single fields of an account as soon as the user changes them. */
@Injectable({ providedIn: 'root' })
export class AccountEditsService {
  private readonly accounts = inject(AccountDataService);
  private readonly saving = inject(SavingService);
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly dates = inject(DateUtilsService);
  private readonly stores = inject(Stores);
  /** Changes that are being sent. */
  private readonly changes = signal<Change[]>([]);
  /** Texts that the org doesn't have yet. */
  private readonly textDrafts = new EditDrafts<Account>().describedBy((id) => ({
    id,
    object: 'Cuenta',
    name: this.accounts.getAccountName(id),
  }));

  /** Returns the value that the user has just set or, once the org has answered, the stored value. */
  currentValueOf<F extends Field>(account: Account, field: F): Account[F] {
    const change = this.changeOf(account, field);
    if (change) return change.value() as Account[F];
    return (this.accounts.getAccountById(account.Id) ?? account)[field];
  }

  /**
   * Saves a field and tells the user the result. If the user changes the field again in the meantime, the
   * latest value is sent last.
   */
  async change<F extends Field>(account: Account, field: F, value: Account[F]): Promise<void> {
    const runningChange = this.changeOf(account, field);
    if (runningChange) return runningChange.value.set(value);

    const change: Change = { account, field, value: signal(value) };
    this.changes.update((changes) => [...changes, change]);
    const accepted = await this.stores.whileSaving(() => this.send(change));
    this.changes.update((changes) => changes.filter((other) => other !== change));
    if (!accepted) return;
    this.textDrafts.forget(account.Id, { [field]: change.value() });
    await this.notifications.showToast(
      field === virtualVisit
        ? 'Visita virtual guardada correctamente'
        : 'Datos guardados correctamente',
    );
  }

  /**
   * Sends a change after a short delay. If the user has changed the value in the meantime, sends the new
   * value too. Returns whether the org has accepted the latest value.
   */
  private async send(change: Change): Promise<boolean> {
    let sent: Account[Field];
    let accepted: boolean;
    do {
      await new Promise((resume) => setTimeout(resume, sendDelay));
      accepted = await this.isAllowed(change);
      sent = change.value();
      accepted &&= await this.save(change.account, change.field, sent, true);
    } while (sent !== change.value());
    return accepted;
  }

  /**
   * Saves a text in the same way as `change`. If the org rejects the text, it is kept as a draft, see
   * `unsavedText`. The draft ends when the user enters a text that the org accepts, or the stored text again.
   */
  async saveText(account: Account, field: TextField, text: string): Promise<void> {
    const isUnchanged =
      !this.changeOf(account, field) && text === this.currentValueOf(account, field);
    this.keepDraft(account, field, text);
    if (!isUnchanged) return this.change(account, field, text);
    this.textDrafts.forget(account.Id, { [field]: text });
    // The user has entered the stored text again, so `save` normally sends nothing. After a lost response, it
    // sends the text, because the org may have stored the text that the user entered before.
    if (!(await this.save(account, field, text))) this.keepDraft(account, field, text);
  }

  /** Keeps a text as a draft if it can't be sent yet, such as an invalid email address. */
  keepDraft(account: Account, field: TextField, text: string): void {
    this.textDrafts.update(account.Id, { [field]: text });
  }

  /**
   * Returns the text that the user has entered if the org has rejected it or if it could not be sent.
   * Undefined while the text is being sent.
   */
  unsavedText(account: Account, field: TextField): string | undefined {
    return this.changeOf(account, field) ? undefined : this.textDrafts.of(account.Id)[field];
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
    withUnchangedFields = false,
  ): Promise<boolean> {
    const task =
      field === virtualVisit
        ? (failure: unknown) => this.showVirtualVisitFailure(failure)
        : 'guardar los datos de la cuenta';
    return this.saving.update(this.accounts, account, { [field]: value }, task, {
      withUnchangedFields,
    });
  }

  /**
   * Whether the change is allowed, because the number of points of sale with virtual visits is limited. Tells
   * the user if it is not.
   */
  private async isAllowed(change: Change): Promise<boolean> {
    if (change.field !== virtualVisit || !change.value()) return true;
    const changes = this.changes();
    // Count the points of sale of this change and of earlier changes that are still being sent.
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
      await this.showVirtualVisitFailure(error);
      return false;
    }
  }

  private showVirtualVisitFailure(failure: unknown): Promise<void> {
    return this.notifications.showToast(
      withReason('Error al modificar la visita virtual', failure),
    );
  }
}
