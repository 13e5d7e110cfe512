import { inject, Injectable } from '@angular/core';
import type { Wall } from '../../../models/wall';
import { UserDataService } from '../../../services/data/user-data.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';

/** Prepares messages from the walls of accounts for display. */
@Injectable({ providedIn: 'root' })
export class WallTextsService {
  private readonly dates = inject(DateUtilsService);
  private readonly users = inject(UserDataService);

  /**
   * Returns the date, names and texts of a wall message as the user sees them. If the tablet doesn't have the
   * record of the sender or of a recipient, that person's name is missing.
   */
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
