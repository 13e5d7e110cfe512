import { inject, Injectable, signal } from '@angular/core';
import { CampaniaHija, type Campania } from '../../models/campaign';
import type { Event } from '../../models/event';
import type { Row } from '../../models/record';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { UserDataService } from '../data/user-data.service';
import { HttpService } from '../org/http.service';
import { SavingService } from '../saving/saving.service';
import { NotificationsService } from '../screen/notifications.service';
import { failedRequestMessage } from '../utils/messages';
import { saveAll } from '../utils/save-all';
import { soqlText } from '../utils/soql-text';

type Visit = Pick<Event, 'Id' | 'Velmo_fld_cuenta__c'>;

/** Fetches and saves the campaigns of visits. The tablet doesn't store them. */
@Injectable({ providedIn: 'root' })
export class CampaniaDataService {
  /** Increases with every change, so that screens with campaigns refresh them. */
  readonly changeCount = signal(0);

  private readonly apiName = 'Velmo_obj_Campanias__c';
  private readonly http = inject(HttpService);
  private readonly notifications = inject(NotificationsService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly saving = inject(SavingService);
  private readonly users = inject(UserDataService);

  /** Fetches the active campaigns that the user has added to the visit. */
  getCamapaniasHijas({ Id, Velmo_fld_cuenta__c }: Visit): Promise<Campania[]> {
    return this.http.getAll(
      'SELECT Id, OwnerId,Owner.name, Velmo_fld_pdv__c, CampaniaPadre__r.Velmo_fld_Activo__c,' +
        `CampaniaPadre__r.Name FROM ${this.apiName} ` +
        `where OwnerId =${soqlText(this.users.userId)} ` +
        `and Velmo_fld_pdv__c = ${soqlText(Velmo_fld_cuenta__c)} ` +
        'and CampaniaPadre__r.Velmo_fld_Activo__c =true ' +
        `AND Velmo_fld_idVisitaSalesforce__c = ${soqlText(Id)}`,
    );
  }

  /** Fetches the campaigns that are possible at the point of sale, as new records for the visit. */
  async getCampanias({ Id, Velmo_fld_cuenta__c }: Visit): Promise<CampaniaHija[]> {
    const { campanias } = await this.http.postApexRest<{ campanias: Row[] }>('getCampanias', {
      userId: this.users.userId,
      pdvId: Velmo_fld_cuenta__c,
    });
    const type = this.recordTypes.getRecordTypeByDeveloperName('Campa_aHijo', this.apiName);
    return campanias.map((row) =>
      Object.assign(new CampaniaHija(row), {
        RecordTypeId: type?.Id,
        Velmo_fld_pdv__c: Velmo_fld_cuenta__c,
        Velmo_fld_idVisitaSalesforce__c: Id,
      }),
    );
  }

  /**
   * Creates campaigns. If the org has not accepted all, tells the user and returns the others. Pass the same
   * records again for a retry.
   */
  async createCamp(campaigns: CampaniaHija[]): Promise<CampaniaHija[]> {
    const { failed: unconfirmed, reason } = await saveAll(campaigns, (campaign, task) =>
      this.saving.create(this.apiName, campaign, task),
    );
    this.noteChange();
    const names = unconfirmed.map(({ Name }) => Name).join(', ');
    if (names) await this.notifications.showToast(failedRequestMessage(`añadir ${names}`, reason));
    return unconfirmed;
  }

  /** Deletes a campaign. Returns whether the org has deleted it. */
  async deleteCamp(campaign: Campania): Promise<boolean> {
    const deleted = await this.saving.delete(this.apiName, campaign, 'eliminar la campaña');
    this.noteChange();
    return deleted;
  }

  /**
   * Refreshes campaigns on all screens. Needed after a failure too, because the org may still have changed
   * them.
   */
  private noteChange(): void {
    this.changeCount.update((count) => count + 1);
  }
}
