import { Component, computed, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Event } from '../../../models/event';
import type { PicklistEntry } from '../../../models/picklist';
import { ObjetivoResultadoDataService } from '../../../services/data/objetivo-resultado-data.service';
import { VisitCreationService } from '../../../services/visit-creation.service';
import { NotificationsService } from '../../../services/notifications.service';
import { PicklistsService } from '../../../services/picklists.service';
import { DialogComponent } from '../../dialog/dialog.component';
import { CheckboxInputComponent } from '../../inputs/checkbox-input.component';
import { objectivesByCategory } from './objectives-by-category';

/** Objectives for a visit that is not created yet. They are created after it. */
@Component({
  selector: 'page-add-objetivo',
  templateUrl: 'add-objetivo.page.html',
  styleUrls: ['../step.css', 'add-objetivo.page.css'],
  imports: [CheckboxInputComponent, DialogComponent, IonButton],
})
export class AddObjetivoPage {
  readonly event = input.required<Event>();
  /** Codes, in the order of ticking. */
  readonly chosen = output<string[]>();
  readonly back = output<void>();
  readonly closed = output<void>();

  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly visitCreation = inject(VisitCreationService);
  private readonly notifications = inject(NotificationsService);
  private readonly picklists = inject(PicklistsService);

  protected readonly categories = computed(() =>
    objectivesByCategory(
      this.visitCreation.frontOf(this.event()),
      this.codes('Velmo_fld_frente__c'),
      this.codes('Velmo_fld_objetivo__c'),
      this.codes('Velmo_fld_Categoria__c'),
    ),
  );
  private readonly objetivos = new Set<string>();

  protected selectObjetivo(code: string, isTicked: boolean): void {
    if (isTicked) this.objetivos.add(code);
    else this.objetivos.delete(code);
  }

  protected guardarObjetivo(): void {
    if (!this.objetivos.size) {
      void this.notifications.showToast('Debe seleccionar un objetivo');
      return;
    }
    this.chosen.emit([...this.objetivos]);
  }

  private codes(field: string): PicklistEntry[] {
    return this.picklists.of(this.goals.objetivos.apiName, field)();
  }
}
