/*
 * Shows one text of a visit and hands the user's input to `OtherTopicsService`, which holds the
 * draft. A change in the text area updates the draft; leaving the field saves it, and so does
 * destroying the component. The template reads the text back from the service, so the component
 * keeps no copy of its own.
 */
import { Component, computed, inject, input, type OnDestroy } from '@angular/core';
import type { Event } from '../../../../models/event';
import { PagesService } from '../../../../services/screen/pages.service';
import { VisitEditsService } from '../../../../services/visits/visit-edits.service';
import { TextareaInputComponent } from '../../../basics/inputs/textarea-input.component';
import { UnsavedComponent } from '../../visit-fields/unsaved.component';
import { OtherTopicsService } from './other-topics.service';

/**
 * Card "Otros temas a tratar", in which the user writes about further topics of a visit. The org stores this
 * text in a separate record.
 */
@Component({
  selector: 'app-other-topics',
  template: `
    <h2>Otros temas a tratar</h2>
    <div class="calm" [unsaved]="topics.isRejected(eventSF().Id)">
      <app-textarea-input
        title="Comentario"
        field="Otros_Temas_a_Tratar__c"
        [data]="topics.textOf(eventSF().Id) || (isEditable() ? '' : '–')"
        [disabled]="!isEditable()"
        (dataChange)="topics.updateDraft(eventSF().Id, $event)"
        (onBlurEmit)="topics.save(eventSF().Id)"
      />
    </div>
  `,
  host: { class: 'card fields' },
  imports: [TextareaInputComponent, UnsavedComponent],
})
export class OtherTopicsComponent implements OnDestroy {
  readonly eventSF = input.required<Event>();

  protected readonly topics = inject(OtherTopicsService);
  private readonly pages = inject(PagesService);
  private readonly edits = inject(VisitEditsService);
  protected readonly isEditable = computed(() => this.edits.isEditable(this.eventSF()));

  /**
   * Saves input for which the field has emitted no blur by the time the component goes away.
   */
  ngOnDestroy(): void {
    // Read now, so that the callback saves this visit whenever `finishWork` runs it.
    const { Id } = this.eventSF();
    void this.pages.finishWork(Id, () => this.topics.save(Id));
  }
}
