import { Component, inject, input, output } from '@angular/core';
import { flechaVerde } from '../../../constants/pictures';
import type { Event } from '../../../models/event';
import { EventDataService } from '../../../services/data/event-data.service';
import { lookup } from '../../../services/data/lookup';
import { PicklistsService } from '../../../services/org/picklists.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { getLabelByPicklistValue } from '../../../services/utils/picklists';
import { ListEndComponent } from '../../basics/tables/list-end.component';
import { RenderedRows } from '../../basics/tables/rendered-rows';

/**
 * List of the user's visits to an account, newest first. If there are no visits, the projected content is
 * shown. The element that scrolls the list needs the class `ion-content-scroll-host`.
 */
@Component({
  selector: 'app-visit-list',
  templateUrl: 'visit-list.component.html',
  styleUrl: 'visit-list.component.css',
  imports: [ListEndComponent],
})
export class VisitListComponent {
  readonly accountId = input.required<string>();
  readonly notesWanted = output<Event>();
  readonly visitWanted = output<Event>();

  protected readonly dates = inject(DateUtilsService);
  protected readonly events = inject(EventDataService);
  private readonly estadoSelect = inject(PicklistsService).of('Event', 'Velmo_fld_estado__c');

  protected readonly flechaVerde = flechaVerde;
  protected readonly renderedRows = new RenderedRows(
    lookup(() => this.events.getEventsByAccountId(this.accountId())),
    { source: this.accountId },
  );

  protected estadoOf({ Velmo_fld_estado__c }: Event): string {
    return getLabelByPicklistValue(Velmo_fld_estado__c, this.estadoSelect());
  }
}
