import { Component, computed, inject, input, output } from '@angular/core';
import type { Event } from '../../../models/event';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { lookup } from '../../../services/data/lookup';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { getLabelByPicklistValue } from '../../../services/utils/picklists';
import { isPlanned } from '../../../services/utils/visit-types';
import { VisitEditsService } from '../../../services/visits/visit-edits.service';
import { GenericInputComponent } from '../../basics/inputs/generic-input/generic-input.component';
import { NumberInputComponent } from '../../basics/inputs/generic-input/number-input.component';
import { TextareaInputComponent } from '../../basics/inputs/textarea-input.component';
import { UnsavedComponent } from './unsaved.component';
import type { VisitFact, VisitField } from './visit-field';

/**
 * Fields of a visit, which the user can edit while the visit is planned. Projected content appears after the
 * fields.
 */
@Component({
  selector: 'app-visit-fields',
  templateUrl: 'visit-fields.component.html',
  styleUrl: 'visit-fields.component.css',
  host: { class: 'calm' },
  imports: [GenericInputComponent, NumberInputComponent, TextareaInputComponent, UnsavedComponent],
})
export class VisitFieldsComponent {
  readonly eventSF = input.required<Event>();
  readonly fields = input.required<VisitField[]>();
  /**
   * Name of the distributor's representative. The parent component provides it, because the representatives
   * are not in an in-memory store.
   */
  readonly preventa = input('');
  /** Field of the visit that the user has changed, with its new value. Emitted at every keystroke. */
  readonly changed = output<Partial<Event>>();
  /** Emitted when the user leaves a field, so that the parent component saves the typed values. */
  readonly saveWanted = output<Partial<Event>>();

  private readonly edits = inject(VisitEditsService);
  private readonly accounts = inject(AccountDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly users = inject(UserDataService);
  private readonly states = inject(PicklistsService).of(
    inject(EventDataService).apiName,
    'Velmo_fld_estado__c',
  );

  protected readonly isPlanned = computed(() => isPlanned(this.eventSF()));
  protected readonly facts = lookup((): Record<VisitFact, string> => {
    const visit = this.eventSF();
    return {
      type: this.recordTypes.getRecordTypeById(visit.RecordTypeId)?.Name ?? '',
      state: getLabelByPicklistValue(visit.Velmo_fld_estado__c, this.states()),
      subject: visit.Subject,
      distributor: this.accounts.getAccountById(visit.Velmo_fld_cuenta__c)?.Name ?? '',
      preventa: this.preventa(),
      participants: this.users.getNameUserFormated(visit.Velmo_fld_participantes__c),
      user: this.users.getMyUser()?.Name ?? '',
      manager: this.users.getOwnerName(visit.Velmo_fld_gestorComercial__c),
    };
  });

  protected isRejected({ text, number }: VisitField): boolean {
    const name = text ?? number;
    return !!name && this.edits.isRejected(this.eventSF().Id, name);
  }

  /** Returns the text or number of a read-only field. */
  protected textOf({ text, number }: VisitField): string {
    const visit = this.eventSF();
    return (text ? visit[text] : number && visit[number]?.toLocaleString('es')) || '–';
  }

  protected change<Field extends keyof Event>(field: Field, value: Event[Field]): void {
    this.changed.emit({ [field]: value });
  }
}
