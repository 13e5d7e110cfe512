import { inOrder } from '../utils/in-order';

// What the trade-marketing service answers. Whoever shows it goes by the order that each entry names.

/** What each answer says of the customer and the manager. */
export interface SalidaServicioHoreca {
  cif?: string;
  razonSocial?: string;
  bloqueadoPh1?: { valor: boolean; warning?: string; accion?: string };
  incidenciaGc?: { valor: boolean; descripcion: string };
}

/** The header of the plans screens; empty until a customer code is chosen. */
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
  /** The brands of the plan, or in the answer for a manager's budgets its types of action. */
  acciones?: MarcaHoreca[];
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
  /** New requests are refused, for the reason in the text. */
  tipoAccionBloqueada?: boolean;
  tipoAccionBloqueadaTexto?: string;
  tiposPresupuesto?: TipoPresupuesto[];
}

export interface TipoPresupuesto {
  tipoPresupuesto: string;
  tipoPresupuestoOrder?: number;
  /** The budgets of a point of sale, or those of a manager. */
  nivelesPresupuesto?: NivelPresupuesto[];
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
  /** The budget is given brand by brand. */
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
  /** The service's own name for it has a letter that templates cannot read. */
  anio?: number;
  /** The plan, its brand and the type of action. */
  categoria?: string;
  accion?: string;
  accionTipo?: string;
  idPh1?: string;
  nombrePdv?: string;
  estado?: string;
  subEstado?: string;
  /** In euros. */
  inversion?: number | null;
}

const ordered = <T>(list: T[] | undefined, by: keyof T) =>
  inOrder(list ?? [], { by, descending: false });

/** The plans, and the brands of each, in the order in which users see them. */
export const orderedPlans = ({ planes }: RespuestaPlanes) =>
  ordered(planes, 'categoriaOrder').map((plan) => ({
    ...plan,
    acciones: ordered(plan.acciones, 'accionOrder'),
  }));

/** Every type of action of every brand, plan after plan, with its budgets. */
export const getTiposAccion = (answer: RespuestaPlanes): TipoAccion[] =>
  orderedPlans(answer)
    .flatMap(({ acciones }) => acciones)
    .flatMap(({ tiposAccion }) => ordered(tiposAccion, 'tipoAccionOrder'))
    .map((type) => ({
      ...type,
      tiposPresupuesto: ordered(type.tiposPresupuesto, 'tipoPresupuestoOrder').map((budget) => ({
        ...budget,
        nivelesPresupuesto: ordered(budget.nivelesPresupuesto, 'nivelPresupuestoOrder'),
      })),
    }));

/** Why no request of that type is taken; the last reason counts. Without one the text is empty. */
export const tieneBloqueoAccion = (answer: RespuestaPlanes, id: TipoAccion['tipoAccionId']) =>
  getTiposAccion(answer).findLast(
    ({ tipoAccionId, tipoAccionBloqueada }) => tipoAccionId === id && tipoAccionBloqueada,
  )?.tipoAccionBloqueadaTexto ?? '';
