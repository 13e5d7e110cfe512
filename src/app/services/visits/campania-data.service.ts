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

/** Fetches, creates and deletes the campaigns of visits, which are stored only in the org. */
@Injectable({ providedIn: 'root' })
export class CampaniaDataService {
  /** Increases after every change to a campaign, so that screens reload their campaigns. */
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

  /**
   * Fetches the campaigns that are available for the point of sale, each as a new record that can be added to
   * the visit.
   */
  async getCampanias({ Id, Velmo_fld_cuenta__c }: Visit): Promise<CampaniaHija[]> {
    const { campanias } = await this.http.postApexRest<{ campanias: Row[] | null }>(
      'getCampanias',
      { userId: this.users.userId, pdvId: Velmo_fld_cuenta__c },
    );
    const type = this.recordTypes.getRecordTypeByDeveloperName('Campa_aHijo', this.apiName);
    // The org may send null instead of an empty list. If the list is missing, the response counts as a failure.
    return (campanias === null ? [] : campanias).map((row) =>
      Object.assign(new CampaniaHija(row), {
        RecordTypeId: type?.Id,
        Velmo_fld_pdv__c: Velmo_fld_cuenta__c,
        Velmo_fld_idVisitaSalesforce__c: Id,
      }),
    );
  }

  /**
   * Creates campaigns in the org. Returns the campaigns that could not be created, after telling the user.
   * For a retry, pass the returned records again, so that no campaign is created twice.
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
   * Makes all screens reload their campaigns. Also needed after an error, because the org may have carried
   * out the request anyway.
   */
  private noteChange(): void {
    this.changeCount.update((count) => count + 1);
  }
}
