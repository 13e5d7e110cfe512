import { Component, computed, inject, Injectable, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { iconCruzVerde } from '../../../constants/pictures';
import type { Event } from '../../../models/event';
import type { DataModalProvider } from '../../../models/modal-field';
import type { Row } from '../../../models/record';
import { lookup } from '../../../services/data/lookup';
import type { StoredRecord } from '../../../services/data/record-store';
import type { VisitRecordStore } from '../../../services/data/visit-record-store';
import { Drafts } from '../../../services/saving/drafts';
import { SavingService } from '../../../services/saving/saving.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { failedRequest } from '../../../services/utils/messages';
import { labelOrValue } from '../../../services/utils/picklists';
import { ProposalsService } from '../../../services/visits/proposals.service';
import { HeldVisitService } from '../../../services/visits/visit-closing/held-visit.service';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import { SelectInputNoTitleComponent } from '../../basics/inputs/select-input/select-input.component';
import { ModalComponent } from '../../basics/modal/modal.component';
import { RetryComponent } from '../../basics/retry.component';
import { RowActionsComponent } from '../../basics/tables/row-actions.component';
import { UnreadComponent } from '../../basics/when-read.directive';
import type { RecordColumn, RecordField, RecordForm } from './record-columns';

/** Made in the rows, and not answered by the org yet: they are on show also when the user comes back meanwhile. */
@Injectable({ providedIn: 'root' })
class Choices extends Drafts<Record<string, string>> {}

/**
 * The records of one kind that belong to a visit. Each is saved as soon as the user has added, changed or
 * deleted it. With the class `capitals` every word in the rows begins with one, and with `typed` the first column
 * is all in capitals.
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
    UnreadComponent,
  ],
})
export class VisitRecordsComponent<T extends StoredRecord & { Name: string }> implements OnInit {
  readonly visit = input.required<Event>();
  readonly store = input.required<VisitRecordStore<T>>();
  readonly columns = input.required<RecordColumn<T>[]>();
  /** Without one, records are neither added nor deleted. */
  readonly form = input<RecordForm<T>>();
  /** What the records of this list have and others of the store do not, such as a record type. */
  readonly kind = input<Partial<T>>({});
  /** What the visit begins with. Whoever may edit it saves them by opening it; others only see them. */
  readonly proposals = input<Partial<T>[]>([]);
  /** Shown above the rows while the org does not have the proposals. */
  readonly notReady = input('');

  readonly title = input.required<string>();
  /** What messages call a record, such as "el resultado". */
  readonly noun = input.required<string>();
  /** Shown in place of the rows. */
  readonly empty = input.required<string>();

  protected readonly iconCruzVerde = iconCruzVerde;
  protected readonly editable = computed(() => this.edits.isEditable(this.visit()));
  protected readonly own = lookup(() => {
    const kind = Object.entries(this.kind()) as [keyof T, unknown][];
    return this.store()
      .ofVisit(this.visit().Id)
      .filter((record) => kind.every(([field, value]) => record[field] === value));
  });
  protected readonly records = lookup(() => (this.own().length ? this.own() : this.proposed()));
  private readonly proposed = computed(() =>
    this.proposals().map((fields) => Object.assign(this.store().create(), fields)),
  );
  /** The labels of what was chosen, and the choices themselves, come with the description of the records. */
  protected readonly hasNoOptions = computed(() =>
    this.columns().some(({ options }) => options && !options().length),
  );
  /** The proposed records have not reached the org. */
  protected readonly areMissing = signal(false);

  private readonly choices = inject(Choices);
  private readonly edits = inject(VisitEditsService);
  private readonly held = inject(HeldVisitService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly proposing = inject(ProposalsService);
  private readonly saving = inject(SavingService);

  ngOnInit(): void {
    void this.propose();
  }

  protected async propose(): Promise<void> {
    if (!this.editable() || this.own().length || !this.proposals().length) return;
    if (!(await this.held.exists(this.visit().Id))) return;
    try {
      await this.proposing.give(this.store(), this.visit().Id, this.proposals());
      this.areMissing.set(false);
    } catch (error) {
      console.error(error);
      this.areMissing.set(true);
      await this.notifications.showToast(failedRequest(`preparar ${this.noun()}`, error));
    }
  }

  protected add({ titles, buttons, fields }: RecordForm<T>): Promise<void> {
    const store = this.store();
    const record = Object.assign(store.create(), this.kind(), { Name: this.visit().Id });
    return this.fill(
      record,
      fields,
      { mode: 2, title: titles[0], buttonText: buttons[0] },
      (typed) => this.saving.create(store, Object.assign(record, typed), `guardar ${this.noun()}`),
    );
  }

  protected edit(record: T, { titles, buttons, fields }: RecordForm<T>): Promise<void> {
    return this.fill(
      record,
      fields,
      { mode: 1, title: titles[1], buttonText: buttons[1] },
      (typed) => this.update(record, typed),
    );
  }

  protected async delete(record: T, { question, agree }: RecordForm<T>): Promise<void> {
    if (!(await this.notifications.confirmLoss('Eliminar', question, agree))) return;
    await this.loading.during('Eliminando…', () =>
      this.saving.delete(this.store(), record, `eliminar ${this.noun()}`),
    );
  }

  /** The choice is shown at once, and after a refusal what the org holds. */
  protected async choose(record: T, field: keyof T & string, value: string): Promise<void> {
    const id = record.Id!;
    const choice = { [field]: value };
    this.choices.note(id, choice);
    await this.isDone(() => this.update(record, choice as Partial<T>));
    this.choices.forget(id, choice);
  }

  protected valueOf(record: T, field: keyof T & string): string {
    return this.choices.of(record.Id!)[field] ?? (record[field] as string);
  }

  protected textOf(record: T, { field, options }: RecordField<T>): string {
    const value = record[field] as string;
    return options ? labelOrValue(value, options()) : value;
  }

  /** After a refusal the form comes back as it was filled in, until the save succeeds or the user gives up. */
  private async fill(
    record: T,
    fields: RecordField<T>[],
    form: { mode: 1 | 2; title: string; buttonText: string },
    save: (typed: Partial<T>) => Promise<boolean>,
  ): Promise<void> {
    const inputs = fields.map((field) => inputOf(record, field));
    const typed: Row = {};
    let isSaved = false;
    while (!isSaved) {
      const filled = await this.notifications.openModal(ModalComponent, {
        ...form,
        fields: inputs,
      });
      if (!filled) return this.saving.giveUp(this.store(), record);
      // What was sent once is sent again: the org may have taken it although the answer was lost.
      for (const { name, data } of filled)
        if (name in typed || data !== record[name as keyof T]) typed[name] = data;
      isSaved = await this.loading.during('Guardando…', () =>
        this.isDone(() => save(typed as Partial<T>)),
      );
    }
  }

  /** Whether the org has the record, or nobody needs it any more because the visit was deleted. */
  private async isDone(save: () => Promise<boolean>): Promise<boolean> {
    return !(await this.held.exists(this.visit().Id)) || save();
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
