import { addressParameters } from '../utils/address-parameters';

/** Possible parameters of a query to the trade-marketing web service. */
export interface EntradaServicioHoreca {
  /** Alias (short user name) of the sales manager. */
  idGestor?: string;
  /** Division of the sales manager. */
  jefatura?: string;
  /** PH1 code, by which the trade-marketing service identifies the point of sale. */
  idPH1?: string;
  agrupador?: 'acciones' | 'marca';
  /** ID of a brand in the trade-marketing plan. In a query for a new request, ID of the type of action. */
  accionId?: number | string;
  /** Whether the service returns a summary of the trade-marketing requests instead of the plans. */
  esPadre?: boolean;
  /** Year of the trade-marketing requests. Without a year, the service returns the requests of all years. */
  anio?: number;
  pendienteGC?: boolean;
  categoriaId?: number | string;
  /** State of the trade-marketing requests to return: "0" for all, "1" for those in progress. */
  estado?: string;
  idSolicitud?: number | string;
}

/**
 * Returns the query for trade-marketing plans or for the summary of requests. Leaves out parameters without a
 * value.
 */
export function plansQuery(input: EntradaServicioHoreca): string {
  const parameters = Object.entries({
    gc_code: input.idGestor,
    agrupador: input.agrupador,
    jefatura: input.jefatura,
    ph1: input.idPH1,
    accion_id: input.accionId,
    esPadre: input.esPadre,
    anio: input.anio,
    pendienteGC: input.pendienteGC,
    CategoriaID: input.categoriaId,
    estado: input.estado,
  }).filter(([, value]) => value);
  return `AccionesSolicitudes?${addressParameters(Object.fromEntries(parameters))}`;
}

/** Returns the query that asks whether the user may create a new trade-marketing request. */
export function newRequestQuery(input: EntradaServicioHoreca): string {
  const parameters = {
    gcIdent: input.idGestor,
    gcJefatura: input.jefatura,
    codPh1: input.idPH1,
    sfIdAccion: input.accionId,
  };
  return `Solicitudes/PeticionSolicitudNueva?${addressParameters(parameters)}`;
}

/** Returns the query that asks whether the user may open an existing trade-marketing request. */
export function requestQuery(input: EntradaServicioHoreca): string {
  const parameters = {
    gcIdent: input.idGestor,
    gcJefatura: input.jefatura,
    idSolicitud: input.idSolicitud,
  };
  return `Solicitudes/PeticionSolicitudConsulta?${addressParameters(parameters)}`;
}
