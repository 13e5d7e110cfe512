import { Component, inject, input } from '@angular/core';
import { ActivityColors, developerNames, type EventType } from '../../../constants/codes';
import { iconRecurrence } from '../../../constants/pictures';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import type { DistributorEntry } from '../carousel-entry';

/**
 * Card that proposes a recurring visit to a distributor. It has the colour that such visits have in the
 * calendar.
 */
@Component({
  selector: 'app-visit-card-distri',
  templateUrl: 'visit-card-distri.component.html',
  styleUrl: '../visit-card/visit-card.component.css',
})
export class VisitCardDistriComponent {
  readonly datos = input.required<DistributorEntry>();

  protected readonly iconRecurrence = iconRecurrence;
  protected readonly dates = inject(DateUtilsService);
  protected readonly kinds = developerNames.event;

  protected colourOf(kind: string): string | undefined {
    return ActivityColors[kind as EventType]?.dark;
  }
}
