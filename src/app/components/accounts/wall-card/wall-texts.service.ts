import { inject, Injectable } from '@angular/core';
import type { Wall } from '../../../models/wall';
import { UserDataService } from '../../../services/data/user-data.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';

/** What the user reads of a message on a wall. */
@Injectable({ providedIn: 'root' })
export class WallTextsService {
  private readonly dates = inject(DateUtilsService);
  private readonly users = inject(UserDataService);

  /** Of the people only those have names whom the tablet knows. */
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
