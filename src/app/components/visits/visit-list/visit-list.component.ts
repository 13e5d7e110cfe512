import { Component, inject, input, output, signal } from '@angular/core';
import { IonInfiniteScroll } from '@ionic/angular';
import { flechaVerde } from '../../../constants/pictures';
import type { Event } from '../../../models/event';
import { EventDataService } from '../../../services/data/event-data.service';
import { lookup } from '../../../services/data/lookup';
import { PicklistsService } from '../../../services/org/picklists.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { getLabelByPicklistValue } from '../../../services/utils/picklists';

const batchSize = 50;

/**
 * List of the user's visits to an account, newest first. If there are no visits, the projected content is
 * shown. The element that scrolls the list needs the class `ion-content-scroll-host`.
 */
@Component({
  selector: 'app-visit-list',
  templateUrl: 'visit-list.component.html',
  styleUrl: 'visit-list.component.css',
  imports: [IonInfiniteScroll],
})
export class VisitListComponent {
  readonly accountId = input.required<string>();
  readonly notesWanted = output<Event>();
  readonly visitWanted = output<Event>();

  protected readonly dates = inject(DateUtilsService);
  private readonly events = inject(EventDataService);
  private readonly estadoSelect = inject(PicklistsService).of('Event', 'Velmo_fld_estado__c');

  protected readonly flechaVerde = flechaVerde;
  /**
   * Number of visits that are rendered. It grows as the user scrolls, because an account can have hundreds of
   * visits.
   */
  private readonly limit = signal(batchSize);
  protected readonly drawnVisits = lookup(() =>
    this.events.getEventsByAccountId(this.accountId()).slice(0, this.limit()),
  );

  protected estadoOf({ Velmo_fld_estado__c }: Event): string {
    return getLabelByPicklistValue(Velmo_fld_estado__c, this.estadoSelect());
  }

  protected drawMore(scroll: IonInfiniteScroll): void {
    this.limit.update((limit) => limit + batchSize);
    void scroll.complete();
  }
}
