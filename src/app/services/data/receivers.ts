import type { Type } from '@angular/core';
import type { Row } from '../../models/record';
import { AccountActionPlansService } from './account-action-plans.service';
import { SeguimientoPlanAccionesService } from './seguimiento-plan-acciones.service';
import { DetallePuntosDiaService } from './detalle-puntos-dia.service';
import { PuntosDiaDataService } from './puntos-dia-data.service';
import { AlertasDataService } from './alertas-data.service';
import { BarometroPerfilDataService } from './barometro-perfil-data.service';
import { CaseDataService } from './case-data.service';
import { CamposObligatoriosCaseDataService } from './campos-obligatorios-case-data.service';
import { TextoAyudaDataService } from './texto-ayuda-data.service';
import { SegmentadorCanalDataService } from './segmentador-canal-data.service';
import { ContactDataService } from './contact-data.service';
import { DescuentosService } from './descuentos.service';
import { MatrizDescuentoService } from './matriz-descuento.service';
import { RecurrenciaVisitaDistService } from './recurrencia-visita-dist.service';
import { EventDataService } from './event-data.service';
import { EventResultDataService } from './event-result-data.service';
import { OcultarPicklistValueService } from './ocultar-picklist-value.service';
import { ImplementacionDataService } from './implementacion-data.service';
import { EnlaceDataService } from './enlace-data.service';
import { JerarquiaMaterialesDataService } from './jerarquia-materiales-data.service';
import { PlanMesDataService } from './plan-mes-data.service';
import { ObjetivoStore, ResultadoStore } from './goal-stores';
import { ActivityLongTextDataService } from './activity-long-text-data.service';
import { DistribuidorPreferenteDataService } from './distribuidor-preferente-data.service';
import { PromocionesDataService } from './promociones-data.service';
import { DetalleCupoDataService } from './detalle-cupo-data.service';
import { ActivityValoracionDataService } from './activity-valoracion-data.service';
import { RecordTypeDataService } from './record-type-data.service';
import { SegmentacionDataService } from './segmentacion-data.service';
import { AutoevaluacionGccDataService } from './autoevaluacion-gcc-data.service';
import { PuntosEspecificosDataService } from './puntos-especificos-data.service';
import { TradeConditionDataService } from './trade-condition-data.service';
import { UserRoleDataService } from './user-role-data.service';
import { VersionDataService } from './version-data.service';
import { ActivityActionPlanDataService } from './activity-action-plan-data.service';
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
