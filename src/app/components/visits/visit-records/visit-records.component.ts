import { Component, computed, inject, Injectable, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { iconCruzVerde } from '../../../constants/pictures';
import type { Event } from '../../../models/event';
import type { DataModalProvider } from '../../../models/modal-field';
import type { Row } from '../../../models/record';
import { lookup } from '../../../services/data/lookup';
import type { StoredRecord } from '../../../services/data/record-store';
import type { VisitRecordStore } from '../../../services/data/visit-record-store';
import { EditDrafts } from '../../../services/saving/edit-drafts';
import { SavingService } from '../../../services/saving/saving.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { failedRequestMessage } from '../../../services/utils/messages';
import { labelOrValue } from '../../../services/utils/picklists';
import { ProposalsService } from '../../../services/visits/proposals.service';
import { OrgVisitService } from '../../../services/visits/visit-closing/org-visit.service';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import { SelectInputNoTitleComponent } from '../../basics/inputs/select-input/select-input.component';
import { ModalComponent } from '../../basics/modal/modal.component';
import { RetryComponent } from '../../basics/retry.component';
import { RowActionsComponent } from '../../basics/tables/row-actions.component';
import { DownloadErrorComponent } from '../../basics/when-read.directive';
import type { RecordColumn, RecordField, RecordForm } from './record-columns';

/**
 * Values that the user has changed directly in a list of records, but that the org has not confirmed yet. If
 * the user leaves the page and returns, the list still shows them.
 */
@Injectable({ providedIn: 'root' })
class Choices extends EditDrafts<Record<string, string>> {}

/**
 * List of a visit's records of one kind, such as its results. Every change is saved at once. The CSS class
 * `capitals` capitalises each word, and `typed` shows the first column in capital letters.
 */
@Component({
  selector: 'app-visit-records',
  templateUrl: 'visit-records.component.html',
  styleUrl: 'visit-records.component.css',
  imports: [
    IonButton,
    RetryComponent,
    RowActionsComponent,
    SelectInputNoTitleComponent,
    DownloadErrorComponent,
  ],
})
export class VisitRecordsComponent<T extends StoredRecord & { Name: string }> implements OnInit {
  readonly visit = input.required<Event>();
  readonly store = input.required<VisitRecordStore<T>>();
  readonly columns = input.required<RecordColumn<T>[]>();
  /**
   * Form for creating and editing records. Without a form, the list has no buttons for adding, editing or
   * deleting records.
   */
  readonly form = input<RecordForm<T>>();
  /**
   * Field values that all records of this list have, such as a record type. Other records in the same
   * in-memory store are not listed.
   */
  readonly kind = input<Partial<T>>({});
  /**
   * Default records for a visit that has none, such as the usual topics of a meeting. They are saved when a
   * user who can edit the visit opens it. Other users see them, but don't save them.
   */
  readonly proposals = input<Partial<T>[]>([]);
  /**
   * Message above the list if the default records of the visit, such as the usual topics of a meeting, could
   * not be saved.
   */
  readonly proposalError = input('');

  readonly title = input.required<string>();
  /** Spanish name for a record in error messages, such as "el resultado". */
  readonly noun = input.required<string>();
  /** Text that is shown if the list has no records. */
  readonly empty = input.required<string>();

  protected readonly iconCruzVerde = iconCruzVerde;
  protected readonly editable = computed(() => this.edits.isEditable(this.visit()));
  protected readonly storedRecords = lookup(() => {
    const kind = Object.entries(this.kind()) as [keyof T, unknown][];
    return this.store()
      .ofVisit(this.visit().Id)
      .filter((record) => kind.every(([field, value]) => record[field] === value));
  });
  protected readonly records = lookup(() =>
    this.storedRecords().length ? this.storedRecords() : this.proposedRecords(),
  );
  private readonly proposedRecords = computed(() =>
    this.proposals().map((fields) => Object.assign(this.store().create(), fields)),
  );
  /**
   * Whether the entries of a picklist are missing. The list of records then has neither labels to show nor
   * values to choose from.
   */
  protected readonly hasNoOptions = computed(() =>
    this.columns().some(({ options }) => options && !options().length),
  );
  /**
   * State of the default records of the visit, such as the usual topics of a meeting. The user can't answer
   * them before they are saved.
   */
  protected readonly proposalState = signal<'saving' | 'saved' | 'failed'>('saved');

  private readonly choices = inject(Choices);
  private readonly edits = inject(VisitEditsService);
  private readonly orgVisits = inject(OrgVisitService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly proposalsService = inject(ProposalsService);
  private readonly saving = inject(SavingService);

  ngOnInit(): void {
    void this.saveProposals();
  }

  protected async saveProposals(): Promise<void> {
    if (!this.editable() || this.storedRecords().length || !this.proposals().length) return;
    this.proposalState.set('saving');
    try {
      await this.proposalsService.createProposals(this.store(), this.visit().Id, this.proposals());
      this.proposalState.set('saved');
    } catch (error) {
      console.error(error);
      this.proposalState.set('failed');
      await this.notifications.showToast(failedRequestMessage(`preparar ${this.noun()}`, error));
    }
  }

  protected add({ titles, buttons, fields }: RecordForm<T>): Promise<void> {
    const store = this.store();
    const record = Object.assign(store.create(), this.kind(), { Name: this.visit().Id });
    return this.openForm(
      record,
      fields,
      { mode: 2, title: titles[0], buttonText: buttons[0] },
      (changes) =>
        this.saving.create(store, Object.assign(record, changes), `guardar ${this.noun()}`),
    );
  }

  protected edit(record: T, { titles, buttons, fields }: RecordForm<T>): Promise<void> {
    return this.openForm(
      record,
      fields,
      { mode: 1, title: titles[1], buttonText: buttons[1] },
      (changes) => this.update(record, changes),
    );
  }

  protected async delete(record: T, { question, confirmLabel }: RecordForm<T>): Promise<void> {
    if (!(await this.notifications.confirmLoss('Eliminar', question, confirmLabel))) return;
    await this.loading.during('Eliminando…', () =>
      this.saveIfOpen(() => this.saving.delete(this.store(), record, `eliminar ${this.noun()}`)),
    );
  }

  /**
   * Saves a value that the user has changed directly in the list of records. Shows it at once, and the
   * previous value again if the org rejects the change.
   */
  protected async choose(record: T, field: keyof T & string, value: string): Promise<void> {
    const id = record.Id!;
    const choice = { [field]: value };
    this.choices.update(id, choice);
    await this.saveIfOpen(() => this.update(record, choice as Partial<T>));
    this.choices.forget(id, choice);
  }

  protected valueOf(record: T, field: keyof T & string): string {
    return this.choices.of(record.Id!)[field] ?? (record[field] as string);
  }

  protected textOf(record: T, { field, options }: RecordField<T>): string {
    const value = record[field] as string;
    return options ? labelOrValue(value, options()) : value;
  }

  /**
   * Opens the form for a record, and saves the values that the user enters. If the save fails, the form opens
   * again with the same values, until the save succeeds or the user cancels.
   */
  private async openForm(
    record: T,
    fields: RecordField<T>[],
    form: { mode: 1 | 2; title: string; buttonText: string },
    save: (changes: Partial<T>) => Promise<boolean>,
  ): Promise<void> {
    const inputs = fields.map((field) => inputOf(record, field));
    const changes: Row = {};
    let isSaved = false;
    while (!isSaved) {
      const filledFields = await this.notifications.openModal(ModalComponent, {
        ...form,
        fields: inputs,
      });
      if (!filledFields) return this.saving.discardRejected(this.store(), record);
      // Resend the values of earlier attempts, even if the user has changed them back: the org may have saved
      // them although the response was lost.
      for (const { name, data } of filledFields)
        if (name in changes || data !== record[name as keyof T]) changes[name] = data;
      isSaved = await this.loading.during('Guardando…', () =>
        this.saveIfOpen(() => save(changes as Partial<T>)),
      );
    }
  }

  /**
   * Saves a record if its visit can still be changed. Returns false only if the save has failed, so that the
   * user can retry it.
   */
  private async saveIfOpen(save: () => Promise<boolean>): Promise<boolean> {
    return (await this.orgVisits.hasEndedElsewhere(this.visit().Id)) || save();
  }

  private update(record: T, changes: Partial<T>): Promise<boolean> {
    return this.saving.update(this.store(), record, changes, `guardar ${this.noun()}`);
  }
}

const inputOf = <T>(record: T, { field, title, options }: RecordField<T>): DataModalProvider => ({
  name: field,
  title: title ?? '',
  type: options ? 'picklist' : 'string',
  data: record[field],
  options: options?.(),
  visible: true,
});
