import { inject, Injectable } from '@angular/core';
import {
  ActivityColors,
  developerNames,
  EstadoVisita,
  type EventType,
} from '../../constants/codes';
import { StorageService } from '../../device/key-value';
import type { PicklistEntry } from '../../models/picklist';
import { ProfileDataService } from '../data/profile-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';

interface FieldDescription {
  name: string;
  picklistValues?: PicklistEntry[];
}

const visits = developerNames.event;
const withAccount: string[] = [
  visits.Velmo_rt_visitaTelematica,
  visits.Velmo_rt_visitaDistribuidor,
  visits.Velmo_rt_reunionCierreConDistribuidor,
  visits.Velmo_rt_reunionComercialDistribuidor,
  visits.Velmo_rt_visitaPdv,
  visits.Velmo_rt_visitaPromotorBH,
  visits.Velmo_rt_salidaAcompanamientoDistribuidor,
];
const ledByAM: string[] = [
  visits.Velmo_rt_reunionDeEquipo,
  visits.Velmo_rt_despachoAMGCA,
  visits.Velmo_rt_salidaDeAcompanamientoAMGCA,
];

/** What nearly every form and list asks of the org's descriptions and record types. */
@Injectable({ providedIn: 'root' })
export class GeneralUtilsService {
  private readonly storage = inject(StorageService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly profiles = inject(ProfileDataService);

  /** The entries of a field's picklist in the org's order; none while they are not on the tablet. */
  async cargarPicklist2(object: string, field: string): Promise<PicklistEntry[]> {
    const values = await this.getPicklist(object, field);
    return (values ?? []).map(({ value, label, validFor }) => ({ value, label, validFor }));
  }

  async getPicklist(object: string, field: string): Promise<PicklistEntry[] | undefined> {
    try {
      const fields = await this.storage.getItem<FieldDescription[]>(object);
      return fields?.find(({ name }) => name === field)?.picklistValues;
    } catch (error) {
      console.error(error);
      return undefined;
    }
  }

  getRecordTypeDeveloperName(id: string): string {
    return this.recordTypes.getRecordTypeById(id)?.DeveloperName ?? '';
  }

  /** Dark while the visit is planned, light afterwards. */
  getColorByEvent(recordTypeId: string, state: string): string {
    const shades = ActivityColors[this.getRecordTypeDeveloperName(recordTypeId) as EventType];
    if (!shades) return ActivityColors.Default;
    return state === EstadoVisita.PLANIFICADA ? shades.dark : shades.light;
  }

  /** A sales manager reads the meetings that his area manager leads. */
  isVisitNoEditableByGCA(visitType: string): boolean {
    return ledByAM.includes(visitType) && this.profiles.myProfile === developerNames.profile.GCA;
  }

  isVisitEditable(visitType: string): boolean {
    return visitType === 'Velmo_rt_outlook';
  }

  esVisitaConCuenta(visitType: string): boolean {
    return withAccount.includes(visitType);
  }
}
