import { inject, Injectable } from '@angular/core';
import { TipoEjecucion } from '../../constants/codes';
import type { SincroRecord } from '../../models/pending-change';
import type { Row } from '../../models/record';
import { Segmentacion } from '../../models/segmentation';
import { ApexService } from '../org/apex.service';
import { LoadingService } from '../screen/loading.service';
import type { AccountDataService } from './account-data.service';
import { isAlive, RecordStore } from './record-store';

interface SegmenterPeriod {
  Velmo_fld_fechaHoraInicio__c: string;
  Velmo_fld_fechaHoraFin__c: string;
}

/** In-memory store of the segmentations, one for each point of sale. */
@Injectable({ providedIn: 'root' })
export class SegmentacionDataService extends RecordStore<Segmentacion> {
  readonly apiName = 'KX_obj_segmentacion__c';
  protected readonly type = Segmentacion;

  readonly setSegmentaciones = this.set;
  readonly getSegmentaciones = this.list;

  private readonly apex = inject(ApexService);
  private readonly loading = inject(LoadingService);
  /**
   * IDs of the points of sale whose execution in the segmentation was "EC" (shared) when they were
   * downloaded.
   */
  private readonly outletsEC = new Set<string>();

  override append(rows: Row[]): void {
    super.append(rows);
    for (const row of rows)
      if (row['KX_fld_ejecucion__c'] === TipoEjecucion.EC)
        this.outletsEC.add(row['KX_fld_pdv__c'] as string);
  }

  override clear(): void {
    super.clear();
    this.outletsEC.clear();
  }

  /** Returns the segmentation of an account, or an empty segmentation if there is none. */
  getSegmentacionByPdv(id: string): Segmentacion {
    return this.findBy('KX_fld_pdv__c', id).find(isAlive) ?? new Segmentacion();
  }

  /**
   * Whether the execution in the segmentation of the point of sale was "EC" (shared) when it was downloaded.
   * Later changes don't count.
   */
  isEC(id: string): boolean {
    return this.outletsEC.has(id);
  }

  /**
   * Whether the period in which users can open the channel segmenter includes today. Undefined if the user has
   * left the page before the org has answered. Rejects if the org doesn't answer.
   */
  async getSePuedeModificarCanal(): Promise<boolean | undefined> {
    const periods = await this.loading.whileChecking('Comprobando fecha del segmentador', () =>
      this.apex.verTodo<SegmenterPeriod>(
        'select Velmo_fld_fechaHoraFin__c, Velmo_fld_fechaHoraInicio__c from Velmo_cmt_fechaSegmentadorHabilitado__mdt',
      ),
    );
    if (!periods) return undefined;
    const { Velmo_fld_fechaHoraInicio__c: from, Velmo_fld_fechaHoraFin__c: to } = periods[0] ?? {};
    return this.dates.isDateBetweenDates(new Date(), from, to);
  }

  /**
   * Returns the pending changes, with the names of their accounts. The account store is passed as a
   * parameter, because it depends on this store: injecting it would be a circular dependency.
   */
  getRecordsToSync(accounts: AccountDataService): SincroRecord[] {
    return this.pendingRows(
      'Segmentacion',
      ({ KX_fld_pdv__c }) =>
        accounts.getAccountName(KX_fld_pdv__c) ||
        'no se ha encontrado un pdv asociado a esta segmentacion',
    );
  }
}
