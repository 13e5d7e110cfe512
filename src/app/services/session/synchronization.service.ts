import { inject, Injectable } from '@angular/core';
import type { SincroRecord } from '../../models/pending-change';
import { AccountActionPlansService } from '../data/account-action-plans.service';
import { AccountDataService } from '../data/account-data.service';
import { ActivityActionPlanDataService } from '../data/activity-action-plan-data.service';
import { ActivityLongTextDataService } from '../data/activity-long-text-data.service';
import { ActivityValoracionDataService } from '../data/activity-valoracion-data.service';
import { AlertasDataService } from '../data/alertas-data.service';
import { AutoevaluacionGccDataService } from '../data/autoevaluacion-gcc-data.service';
import { ComosEvidenciasDataService } from '../data/comos-evidencias-data.service';
import { ContactDataService } from '../data/contact-data.service';
import { DistribuidorPreferenteDataService } from '../data/distribuidor-preferente-data.service';
import { EventDataService } from '../data/event-data.service';
import { EventResultDataService } from '../data/event-result-data.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { PlanMesDataService } from '../data/plan-mes-data.service';
import { PuntosDiaDataService } from '../data/puntos-dia-data.service';
import { PuntosEspecificosDataService } from '../data/puntos-especificos-data.service';
import { RecurrenciaVisitaDistService } from '../data/recurrencia-visita-dist.service';
import { SegmentacionDataService } from '../data/segmentacion-data.service';
import { SeguimientoPlanAccionesService } from '../data/seguimiento-plan-acciones.service';
import { TradeConditionDataService } from '../data/trade-condition-data.service';
import { WallDataService } from '../data/wall-data.service';
import { Stores } from '../screen/stores';
import { uniqueRecords } from '../utils/lists';
import { ObjetivoResultadoDataService } from '../visits/objetivo-resultado-data.service';

/** Lists what exists only on the tablet: changes that the org has rejected, and unsaved input. */
@Injectable({ providedIn: 'root' })
export class SynchronizationService {
  private readonly accounts = inject(AccountDataService);
  private readonly storeRegistry = inject(Stores);
  private readonly segmentations = inject(SegmentacionDataService);
  /**
   * Stores whose pending changes are listed, in this order. The pending changes of segmentations follow at
   * the end.
   */
  private readonly stores = [
    inject(ContactDataService),
    inject(TradeConditionDataService),
    inject(EventDataService),
    inject(ObjetivoResultadoDataService),
    inject(WallDataService),
    inject(AccountActionPlansService),
    this.accounts,
    inject(DistribuidorPreferenteDataService),
    inject(ImplementacionDataService),
    inject(ActivityActionPlanDataService),
    inject(ComosEvidenciasDataService),
    inject(ActivityValoracionDataService),
    inject(ActivityLongTextDataService),
    inject(PlanMesDataService),
    inject(PuntosEspecificosDataService),
    inject(EventResultDataService),
    inject(AutoevaluacionGccDataService),
    inject(SeguimientoPlanAccionesService),
    inject(PuntosDiaDataService),
    inject(AlertasDataService),
    inject(RecurrenciaVisitaDistService),
  ];

  getPendingRecords(): SincroRecord[] {
    const rows = [
      ...this.stores.flatMap((store) => store.getRecordsToSync()),
      ...this.segmentations.getRecordsToSync(this.accounts),
      ...this.storeRegistry.getUnsavedInput(),
    ];
    // List each record once. A rejected text would appear twice, because its record is marked as pending and
    // there is also a draft of the text.
    return uniqueRecords(rows, 'id');
  }
}
