import type { Type } from '@angular/core';
import type { Row } from '../../models/record';
import { AccountActionPlansService } from '../data/account-action-plans.service';
import { ActivityActionPlanDataService } from '../data/activity-action-plan-data.service';
import { ActivityLongTextDataService } from '../data/activity-long-text-data.service';
import { ActivityValoracionDataService } from '../data/activity-valoracion-data.service';
import { AlertasDataService } from '../data/alertas-data.service';
import { AutoevaluacionGccDataService } from '../data/autoevaluacion-gcc-data.service';
import { BarometroPerfilDataService } from '../data/barometro-perfil-data.service';
import { CamposObligatoriosCaseDataService } from '../data/campos-obligatorios-case-data.service';
import { CaseDataService } from '../data/case-data.service';
import { ContactDataService } from '../data/contact-data.service';
import { DetalleCupoDataService } from '../data/detalle-cupo-data.service';
import { DetallePuntosDiaService } from '../data/detalle-puntos-dia.service';
import { DistribuidorPreferenteDataService } from '../data/distribuidor-preferente-data.service';
import { EnlaceDataService } from '../data/enlace-data.service';
import { EventDataService } from '../data/event-data.service';
import { EventResultDataService } from '../data/event-result-data.service';
import { ObjetivoStore, ResultadoStore } from '../data/goal-stores';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { JerarquiaMaterialesDataService } from '../data/jerarquia-materiales-data.service';
import { OcultarPicklistValueService } from '../data/ocultar-picklist-value.service';
import { PlanMesDataService } from '../data/plan-mes-data.service';
import { PromocionesDataService } from '../data/promociones-data.service';
import { PuntosDiaDataService } from '../data/puntos-dia-data.service';
import { PuntosEspecificosDataService } from '../data/puntos-especificos-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { RecurrenciaVisitaDistService } from '../data/recurrencia-visita-dist.service';
import { SegmentacionDataService } from '../data/segmentacion-data.service';
import { SegmentadorCanalDataService } from '../data/segmentador-canal-data.service';
import { SeguimientoPlanAccionesService } from '../data/seguimiento-plan-acciones.service';
import { TextoAyudaDataService } from '../data/texto-ayuda-data.service';
import { TradeConditionDataService } from '../data/trade-condition-data.service';
import { UserRoleDataService } from '../data/user-role-data.service';
import { VersionDataService } from '../data/version-data.service';
import { WallDataService } from '../data/wall-data.service';
import { DescuentosService } from '../programme/descuentos.service';
import { MatrizDescuentoService } from '../programme/matriz-descuento.service';

/**
 * In-memory store for the records of each download. Accounts are missing in this list, because
 * `SalesforceService` passes them to their store itself.
 */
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
