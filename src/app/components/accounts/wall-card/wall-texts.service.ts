import { inject, Injectable } from '@angular/core';
import type { Wall } from '../../../models/wall';
import { UserDataService } from '../../../services/data/user-data.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';

/** Formats messages on the wall of an account for display. */
@Injectable({ providedIn: 'root' })
export class WallTextsService {
  private readonly dates = inject(DateUtilsService);
  private readonly users = inject(UserDataService);

  /** Returns the texts of a message. Users whose records aren't on the tablet have no name. */
  of(wall: Wall) {
    return {
      date: this.dates.formatDateToTables(wall.Fecha_Hora__c),
      sender: this.users.getOwnerName(wall.Remitente__c ?? ''),
      receivers: this.users.getNameUserFormated(wall.Destinatario__c),
      issue: wall.Asunto__c ?? '',
      description: wall.Descripcion__c ?? '',
    };
  }
}
