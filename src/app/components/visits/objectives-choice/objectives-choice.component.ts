import { Component, computed, inject, input, model } from '@angular/core';
import type { Event } from '../../../models/event';
import { VisitObjectivesService } from '../../../services/visits/visit-objectives/visit-objectives.service';
import { CheckboxInputComponent } from '../../basics/inputs/checkbox-input.component';
import { WhenReadDirective } from '../../basics/when-read.directive';

/** Possible objectives of a visit as checkboxes, grouped by category. */
@Component({
  selector: 'app-objectives-choice',
  template: `
    @for (group of categories(); track group.categoria) {
      <details
        #details
        [open]="itemDesplegado().has($index)"
        (toggle)="desplegar($index, details.open)"
      >
        <summary>{{ group.categoria.label }}</summary>
        @for (objetivo of group.objetivos; track objetivo) {
          <app-checkbox-input
            [title]="objetivo.label"
            [data]="selectedCodes().includes(objetivo.value)"
            (dataChange)="selectObjetivo(objetivo.value, $event)"
          />
        }
      </details>
    } @empty {
      <ng-container *whenRead="['segmentacion', 'picklists']"><ng-content /></ng-container>
    }
  `,
  styleUrl: 'objectives-choice.component.css',
  imports: [CheckboxInputComponent, WhenReadDirective],
})
export class ObjectivesChoiceComponent {
  readonly visit = input.required<Event>();
  /** Codes of the selected objectives, in the order in which the user selected them. */
  readonly selectedCodes = model<string[]>([]);
  /**
   * Indexes of the expanded categories of objectives. If the parent component keeps this set, the same
   * categories are expanded when the list appears again.
   */
  readonly itemDesplegado = input(new Set<number>());

  private readonly objectives = inject(VisitObjectivesService);
  protected readonly categories = computed(() => this.objectives.availableFor(this.visit()));

  protected desplegar(index: number, isOpen: boolean): void {
    if (isOpen) this.itemDesplegado().add(index);
    else this.itemDesplegado().delete(index);
  }

  protected selectObjetivo(code: string, isSelected: boolean): void {
    this.selectedCodes.update((codes) => {
      const others = codes.filter((other) => other !== code);
      return isSelected ? [...others, code] : others;
    });
  }
}
