/*
 * Compares the complete text of queries to the trade-marketing service, including the order of the
 * parameters, which the functions set and not their callers.
 */
import { newRequestQuery, plansQuery, requestQuery } from './trade-service-query';

/**
 * The space and the "&" in the division show whether values are encoded.
 */
const manager = { idGestor: 'agil', jefatura: 'Madrid & Sur' };

// `plansQuery` drops the number 0 and false, but keeps the text "0", which is a valid state.
// `newRequestQuery` keeps an empty division as `gcJefatura=`.
it.each([
  [plansQuery({}), 'AccionesSolicitudes?'],
  [
    plansQuery({ ...manager, agrupador: 'marca', categoriaId: 3, idPH1: 'PH-9', accionId: 11 }),
    'AccionesSolicitudes?&gc_code=agil&agrupador=marca&jefatura=Madrid%20%26%20Sur&ph1=PH-9&accion_id=11&CategoriaID=3',
  ],
  [
    plansQuery({ accionId: 0, esPadre: true, anio: 2026, pendienteGC: false, estado: '0' }),
    'AccionesSolicitudes?&esPadre=true&anio=2026&estado=0',
  ],
  [
    newRequestQuery({ idGestor: 'agil', jefatura: '', idPH1: 'PH-9', accionId: 77 }),
    'Solicitudes/PeticionSolicitudNueva?&gcIdent=agil&gcJefatura=&codPh1=PH-9&sfIdAccion=77',
  ],
  [
    requestQuery({ ...manager, idSolicitud: 501 }),
    'Solicitudes/PeticionSolicitudConsulta?&gcIdent=agil&gcJefatura=Madrid%20%26%20Sur&idSolicitud=501',
  ],
])('The trade-marketing service gets the query %s', (query, expected) => {
  expect(query).toBe(expected);
});
