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
  /**
   * Latest value that the user has entered into the field. An earlier value may still be on its way to the
   * org.
   */
  value: WritableSignal<Account[Field]>;
}

/**
 * Delay before a changed field is sent to the org, in milliseconds. If the user changes the value again
 * within this time, the org only gets the final value.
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
  /** Changes to account fields that are being sent to the org. */
  private readonly changes = signal<Change[]>([]);
  /** Texts that the user has entered into fields of an account and that the org has not accepted yet. */
  private readonly textDrafts = new EditDrafts<Account>().describedBy((id) => ({
    id,
    object: 'Cuenta',
    name: this.accounts.getAccountName(id),
  }));

  /**
   * Returns the current value of an account field: the value that the user has just entered or, once the org
   * has answered, the stored value.
   */
  currentValueOf<F extends Field>(account: Account, field: F): Account[F] {
    const change = this.changeOf(account, field);
    if (change) return change.value() as Account[F];
    return (this.accounts.getAccountById(account.Id) ?? account)[field];
  }

  /**
   * Saves a field of an account, and tells the user whether that has worked. If the user changes the field
   * again before the org has answered, the new value is sent afterwards.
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
   * Sends the new value of a field after a short delay. If the user enters another value before the org has
   * answered, sends that value afterwards. Returns whether the org has accepted the latest value.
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
   * Saves a text field of an account in the same way as `change`. If the org rejects the text, it is kept as
   * a draft, which `unsavedText` returns. The draft is deleted when the org accepts a new text, or when the
   * user enters the original text again.
   */
  async saveText(account: Account, field: TextField, text: string): Promise<void> {
    const isUnchanged =
      !this.changeOf(account, field) && text === this.currentValueOf(account, field);
    this.keepDraft(account, field, text);
    if (!isUnchanged) return this.change(account, field, text);
    this.textDrafts.forget(account.Id, { [field]: text });
    // The text is the same as in the in-memory store, so `save` normally sends nothing. It only sends the
    // text if the response to an earlier save was lost, because the org may have a different text then.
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
   * Whether the change is allowed. Only a limited number of points of sale can have virtual visits: if the
   * change would exceed this limit, tells the user and returns false.
   */
  private async isAllowed(change: Change): Promise<boolean> {
    if (change.field !== virtualVisit || !change.value()) return true;
    const changes = this.changes();
    // Points of sale for which the user has just enabled virtual visits, by this change or by an earlier one
    // that is still being sent.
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
