import { Component, inject, input, output, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Event } from '../../../models/event';
import { ObjetivoResultadoDataService } from '../../../services/data/objetivo-resultado-data.service';
import { NewVisitService } from '../../../services/new-visit.service';
import { NotificationsService } from '../../../services/notifications.service';
import { GeneralUtilsService } from '../../../services/utils/general-utils.service';
import { DialogComponent } from '../../dialog/dialog.component';
import { CheckboxInputComponent } from '../../inputs/checkbox-input.component';
import { objectivesByCategory, type ObjectiveCategory } from './objectives-by-category';

/** Objectives for a visit that is not created yet. They are created after it. */
@Component({
  selector: 'page-add-objetivo',
  templateUrl: 'add-objetivo.page.html',
  styleUrls: ['../step.css', 'add-objetivo.page.css'],
  imports: [CheckboxInputComponent, DialogComponent, IonButton],
})
export class AddObjetivoPage implements OnInit {
  readonly event = input.required<Event>();
  /** Codes, in the order of ticking. */
  readonly chosen = output<string[]>();
  readonly back = output<void>();
  readonly closed = output<void>();

  private readonly goals = inject(ObjetivoResultadoDataService);
  private readonly newVisits = inject(NewVisitService);
  private readonly notifications = inject(NotificationsService);
  private readonly utils = inject(GeneralUtilsService);

  protected readonly categories = signal<ObjectiveCategory[] | undefined>(undefined);
  private readonly objetivos = new Set<string>();

  async ngOnInit(): Promise<void> {
    const [fronts, objectives, categories] = await Promise.all(
      ['Velmo_fld_frente__c', 'Velmo_fld_objetivo__c', 'Velmo_fld_Categoria__c'].map((field) =>
        this.utils.cargarPicklist2(this.goals.objetivos.apiName, field),
      ),
    );
    const front = this.newVisits.frontOf(this.event());
    this.categories.set(objectivesByCategory(front, fronts, objectives, categories));
  }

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
}
