import { addressParameters } from '../utils/address-parameters';

/** What the trade-marketing web service can be asked for. */
export interface EntradaServicioHoreca {
  /** The manager's alias and division. */
  idGestor?: string;
  jefatura?: string;
  /** A customer code of the point of sale. */
  idPH1?: string;
  agrupador?: 'acciones' | 'marca';
  /** An action or, for a new request, its type. */
  accionId?: number | string;
  /** Asks for the summary of requests. */
  esPadre?: boolean;
  /** Every year without one. */
  anio?: number;
  pendienteGC?: boolean;
  categoriaId?: number | string;
  /** "0" for all requests, "1" for those in progress. */
  estado?: string;
  idSolicitud?: number | string;
}

/** Plans, or the summary of requests. Only what is set is sent. */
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

/** Whether a request may be started. */
export function newRequestQuery(input: EntradaServicioHoreca): string {
  const parameters = {
    gcIdent: input.idGestor,
    gcJefatura: input.jefatura,
    codPh1: input.idPH1,
    sfIdAccion: input.accionId,
  };
  return `Solicitudes/PeticionSolicitudNueva?${addressParameters(parameters)}`;
}

/** Whether a request may be looked at. */
export function requestQuery(input: EntradaServicioHoreca): string {
  const parameters = {
    gcIdent: input.idGestor,
    gcJefatura: input.jefatura,
    idSolicitud: input.idSolicitud,
  };
  return `Solicitudes/PeticionSolicitudConsulta?${addressParameters(parameters)}`;
}
