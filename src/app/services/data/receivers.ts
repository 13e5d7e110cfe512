import type { Type } from '@angular/core';
import type { Row } from '../../models/record';
import { AccountActionPlansService } from './action-plan-data.service';
import { SeguimientoPlanAccionesService } from './action-plan-follow-up-data.service';
import { DetallePuntosDiaService } from './agenda-point-catalogue-data.service';
import { PuntosDiaDataService } from './agenda-point-data.service';
import { AlertasDataService } from './alert-data.service';
import { BarometroPerfilDataService } from './barometer-data.service';
import { CaseDataService } from './case-data.service';
import {
  CamposObligatoriosCaseDataService,
  TextoAyudaDataService,
} from './case-rules-data.service';
import { SegmentadorCanalDataService } from './channel-segmenter-data.service';
import { ContactDataService } from './contact-data.service';
import { DescuentosService } from './discount-data.service';
import { MatrizDescuentoService } from './discount-matrix-data.service';
import { RecurrenciaVisitaDistService } from './distributor-recurrence-data.service';
import { EventDataService } from './event-data.service';
import { EventResultDataService } from './event-result-data.service';
import { OcultarPicklistValueService } from './hidden-values-data.service';
import { ImplementacionDataService } from './implementation-data.service';
import { EnlaceDataService } from './link-data.service';
import { JerarquiaMaterialesDataService } from './material-hierarchy-data.service';
import { PlanMesDataService } from './monthly-plan-data.service';
import { ObjetivoStore, ResultadoStore } from './objective-data.service';
import { ActivityLongTextDataService } from './other-topics-data.service';
import { DistribuidorPreferenteDataService } from './preferred-distributor-data.service';
import { PromocionesDataService } from './promotional-sheet-data.service';
import { DetalleCupoDataService } from './quota-data.service';
import { ActivityValoracionDataService } from './rating-data.service';
import { RecordTypeDataService } from './record-type-data.service';
import { SegmentacionDataService } from './segmentation-data.service';
import { AutoevaluacionGccDataService } from './self-assessment-data.service';
import { PuntosEspecificosDataService } from './specific-point-data.service';
import { TradeConditionDataService } from './trade-condition-data.service';
import { UserRoleDataService } from './user-role-data.service';
import { VersionDataService } from './version-data.service';
import { ActivityActionPlanDataService } from './visit-action-plan-data.service';
import { WallDataService } from './wall-data.service';

/** The store that takes the records of each download. Those of the accounts take a way of their own. */
export const receivers: Record<string, Type<{ set(rows: Row[]): void }>> = {
  activityLongTexts: ActivityLongTextDataService,
  autoevaluacionGcc: AutoevaluacionGccDataService,
  avisos: AlertasDataService,
  barometroPerfil: BarometroPerfilDataService,
  camposObligatoriosCase: CamposObligatoriosCaseDataService,
  case: CaseDataService,
  condicionesComerciales: TradeConditionDataService,
  contacts: ContactDataService,
  descuentos: DescuentosService,
  detallePuntosDia: DetallePuntosDiaService,
  detallesCupo: DetalleCupoDataService,
  distribuidores: DistribuidorPreferenteDataService,
  enlaces: EnlaceDataService,
  eventos: EventDataService,
  implementaciones: ImplementacionDataService,
  JerarquiaMateriales: JerarquiaMaterialesDataService,
  matrizDescuento: MatrizDescuentoService,
  objetivos: ObjetivoStore,
  ocultarPicklistValue: OcultarPicklistValueService,
  planAccionesSeguimiento: SeguimientoPlanAccionesService,
  planAccionVisitas: ActivityActionPlanDataService,
  planDeAcciones: AccountActionPlansService,
  planMes: PlanMesDataService,
  promociones: PromocionesDataService,
  puntosDia: PuntosDiaDataService,
  puntosEspecificos: PuntosEspecificosDataService,
  recordType: RecordTypeDataService,
  recurrenciaVisitasDistribuidores: RecurrenciaVisitaDistService,
  resultados: ResultadoStore,
  resultadosVisita: EventResultDataService,
  segmentacion: SegmentacionDataService,
  segmentadorCanal: SegmentadorCanalDataService,
  textoAyuda: TextoAyudaDataService,
  userRole: UserRoleDataService,
  valoracionVisitas: ActivityValoracionDataService,
  versions: VersionDataService,
  wall: WallDataService,
};
