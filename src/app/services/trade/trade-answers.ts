import { sortRows } from '../utils/sort-rows';

// Responses of the trade-marketing service. Fields whose names end in "Order" contain the position at which
// the screen shows an entry.

/** Data about the point of sale and the sales manager, which every response contains. */
export interface SalidaServicioHoreca {
  cif?: string;
  razonSocial?: string;
  bloqueadoPh1?: { valor: boolean; warning?: string; accion?: string };
  incidenciaGc?: { valor: boolean; descripcion: string };
}

/**
 * Header of the pages with trade-marketing plans. Empty until the user has selected a PH1 code of the point
 * of sale.
 */
export interface ObjetoHorecaCabecera {
  razonSocial?: string;
  cif?: string;
  ph1?: string;
  infoBloqueo?: string;
  infoEstructura?: string;
  motivoBloqueo?: string;
  motivoBloqueoGC?: string;
}

export const headerOf = (ph1: string, answer: SalidaServicioHoreca): ObjetoHorecaCabecera => ({
  razonSocial: answer.razonSocial,
  cif: answer.cif,
  ph1,
  infoBloqueo: answer.bloqueadoPh1?.valor ? 'Bloqueado' : 'No Bloqueado',
  infoEstructura: answer.incidenciaGc?.valor ? 'No Actualizada' : 'Actualizada',
  motivoBloqueo: answer.bloqueadoPh1?.warning,
  motivoBloqueoGC: answer.incidenciaGc?.descripcion,
});

export interface RespuestaPlanes extends SalidaServicioHoreca {
  planes?: PlanHoreca[];
}

export interface PlanHoreca {
  categoriaId: number | string;
  categoriaName: string;
  categoriaOrder?: number;
  /** Brands of the trade-marketing plan. Missing in the response about a sales manager's budgets. */
  acciones?: MarcaHoreca[];
  /** Types of trade-marketing actions. Only in the response about a sales manager's budgets. */
  tiposAccion?: TipoAccion[];
}

export interface MarcaHoreca {
  accionId: number | string;
  accionName: string;
  accionOrder?: number;
  tiposAccion?: TipoAccion[];
}

export interface TipoAccion {
  tipoAccionId: number | string;
  tipoAccionName: string;
  tipoAccionOrder?: number;
  /** Whether users can't request this type of trade-marketing action at the moment. */
  tipoAccionBloqueada?: boolean;
  /** Reason why users can't request this type of trade-marketing action. */
  tipoAccionBloqueadaTexto?: string;
  tiposPresupuesto?: TipoPresupuesto[];
}

export interface TipoPresupuesto {
  tipoPresupuesto: string;
  tipoPresupuestoOrder?: number;
  /** Budgets in the response about a point of sale. */
  nivelesPresupuesto?: NivelPresupuesto[];
  /** Budgets in the response about a sales manager. */
  acciones?: PresupuestoMarca[];
}

export interface Importes {
  asignado?: number;
  gastado?: number;
  disponible?: number;
  unidades?: string;
}

interface NivelPresupuesto {
  nivelPresupuesto: string;
  nivelPresupuestoOrder?: number;
  nivelPptoOperativo?: boolean;
  presupuestos?: (Importes & { nivelPresupuestoTexto: string })[];
}

export interface PresupuestoMarca extends Importes {
  accionName: string;
  nivelPresupuesto: string;
  /** Whether the budget is assigned to individual brands. */
  nivelPresupuestoAccion?: boolean;
  tipoAccionId: number | string;
  tipoAccionBloqueada?: boolean;
  tipoAccionBloqueadaTexto?: string;
}

export interface RespuestaResumen extends SalidaServicioHoreca {
  solicitudes: SolicitudHoreca[];
}

export interface SolicitudHoreca {
  idSolicitud: number | string;
  /**
   * Year of the trade-marketing request. The service calls this field "año", but templates can't read the
   * letter "ñ".
   */
  anio?: number;
  /** Trade-marketing plan to which the request belongs. */
  categoria?: string;
  /** Requested brand. */
  accion?: string;
  /** Type of trade-marketing action. */
  accionTipo?: string;
  idPh1?: string;
  nombrePdv?: string;
  estado?: string;
  subEstado?: string;
  /** Investment that the trade-marketing request is about, in euros. */
  inversion?: number | null;
}

const sorted = <T>(list: T[] | undefined, by: keyof T) =>
  sortRows(list ?? [], { by, descending: false });

/** Returns the trade-marketing plans, and the brands of each plan, in the order in which users see them. */
export const sortedPlans = ({ planes }: RespuestaPlanes) =>
  sorted(planes, 'categoriaOrder').map((plan) => ({
    ...plan,
    acciones: sorted(plan.acciones, 'accionOrder'),
  }));

/**
 * Returns one entry for each plan, brand and type of trade-marketing action, with its budgets. The entries
 * are in the order in which users see them.
 */
export const getTiposAccion = (answer: RespuestaPlanes): TipoAccion[] =>
  sortedPlans(answer)
    .flatMap(({ acciones }) => acciones)
    .flatMap(({ tiposAccion }) => sorted(tiposAccion, 'tipoAccionOrder'))
    .map((type) => ({
      ...type,
      tiposPresupuesto: sorted(type.tiposPresupuesto, 'tipoPresupuestoOrder').map((budget) => ({
        ...budget,
        nivelesPresupuesto: sorted(budget.nivelesPresupuesto, 'nivelPresupuestoOrder'),
      })),
    }));

/**
 * Returns why users can't request this type of trade-marketing action, or an empty text if they can. If
 * several plans give different reasons, returns the reason of the last plan in the list.
 */
export const tieneBloqueoAccion = (answer: RespuestaPlanes, id: TipoAccion['tipoAccionId']) =>
  getTiposAccion(answer).findLast(
    ({ tipoAccionId, tipoAccionBloqueada }) => tipoAccionId === id && tipoAccionBloqueada,
  )?.tipoAccionBloqueadaTexto ?? '';
