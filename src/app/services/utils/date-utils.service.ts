import { Injectable } from '@angular/core';
import { format } from 'date-fns';

/** Dates in the forms that the org sends and expects, and that the screens show. */
@Injectable({ providedIn: 'root' })
export class DateUtilsService {
  /** The stamp of records changed on the tablet: the local time, without a zone. */
  formatCreatedDated(): string {
    return format(new Date(), "yyyy-MM-dd'T'HH:mm:ss");
  }
}
