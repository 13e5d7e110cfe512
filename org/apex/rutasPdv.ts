/*
 * Lists, deletes and saves the weekly routes of a user, whose stops are separate records that
 * point to their route. Saving validates the route and all its stops before the first write, so a
 * refused request changes nothing. It then writes the route, because its ID is needed to store the
 * stops.
 */
import type { ApexRoute } from './route';
import { putLines, rowOf, rowsBy } from './rows';

const routes = 'Velmo_obj_ruta__c';
const stops = 'Velmo_obj_rutaPdv__c';
const ownerField = 'Velmo_fld_ruta__c';

const accepted = { codigoRespuesta: 'OK', mensajeRespuesta: '' };
const refused = (mensajeRespuesta: string) => ({ codigoRespuesta: 'KO', mensajeRespuesta });
const unknownUser = refused('El usuario no existe');

/** Returns the weekly routes of a user with their stops. */
export const getRutasPdv: ApexRoute = ({ org, query }) => {
  const user = query.get('idUser');
  if (!rowOf(org, 'User', user)) return unknownUser;
  return {
    ...accepted,
    listadoRutas: rowsBy(org, routes, 'OwnerId', user).map((route) => ({
      idRuta: route['Id'],
      nombreRuta: route['Name'],
      descrip: route['Velmo_fld_descripcion__c'],
      rutasPdv: rowsBy(org, stops, ownerField, route['Id']),
    })),
  };
};

/** Deletes a weekly route with its stops, or only one stop. */
export const deleteRutasPdv: ApexRoute = ({ org, query }) => {
  const [route, stop] = [query.get('IdRuta'), query.get('IdRutaPdv')];
  // True if both parameters are missing or both are given, so exactly one must be present.
  if (!route === !stop) return refused('Hay que indicar una ruta o una línea');
  const object = route ? routes : stops;
  const id = (route || stop)!;
  if (!rowOf(org, object, id)) return refused('El registro no existe');
  // The empty list removes the route's stops, which would otherwise refer to a deleted route.
  if (route) putLines(org, stops, ownerField, route, []);
  org.records.remove(org.records.typeOrThrow(object), id);
  return accepted;
};

interface Body {
  idRuta: string;
  nombreRuta: string;
  descrip: string;
  rutasPdv: Record<'idRutaPdv' | 'pdv' | 'horaInicio' | 'horaFin' | 'dia', string>[];
}

/**
 * Creates or changes a weekly route. The setting `routeLines` says what happens to the stops that the route
 * had before.
 */
export const gestionRutaPdv: ApexRoute = ({ org, path: [user], body, userId }) => {
  const { idRuta, nombreRuta, descrip, rutasPdv } = body as Body;
  if (!rowOf(org, 'User', user)) return unknownUser;
  if (idRuta && !rowOf(org, routes, idRuta)) return refused('La ruta no existe');
  if (!nombreRuta) return refused('La ruta no tiene nombre');
  for (const { idRutaPdv, pdv, horaInicio, horaFin, dia } of rutasPdv) {
    // A stop sent with an ID must already belong to this route. With `recreate` this doesn't
    // matter, because the sent IDs are discarded below.
    const isKnown = !idRutaPdv || rowOf(org, stops, idRutaPdv)?.[ownerField] === idRuta;
    if (!isKnown && org.routeLines !== 'recreate') return refused('La línea no existe');
    if (!rowOf(org, 'Account', pdv)) return refused('El punto de venta no existe');
    if (!/^[1-5]$/.test(dia) || ![horaInicio, horaFin].every((hour) => /^\d\d:\d\d/.test(hour)))
      return refused('Una línea no tiene día u horas');
  }

  const { writes } = org;
  const fields = { Name: nombreRuta, Velmo_fld_descripcion__c: descrip };
  if (idRuta) writes.update(routes, idRuta, fields, userId);
  const id = idRuta || writes.create(routes, { ...fields, OwnerId: user }, userId);
  // An empty ID makes `putLines` assign a new one, so `recreate` gives every stop a new ID.
  const lines = rutasPdv.map(({ idRutaPdv, pdv, horaInicio, horaFin, dia }) => ({
    Id: org.routeLines === 'recreate' ? '' : idRutaPdv,
    Velmo_fld_pdv__c: pdv,
    Velmo_fld_dia__c: dia,
    Velmo_fld_horaInicio__c: timeOfDay(horaInicio),
    Velmo_fld_horaFin__c: timeOfDay(horaFin),
  }));
  const sentIds = rutasPdv.map(({ idRutaPdv }) => idRutaPdv);
  // Must be read before `putLines`, which deletes all stored stops of the route. Only `keep` puts
  // these back; otherwise stops left out of the request are gone.
  const missingLines = rowsBy(org, stops, ownerField, id).filter(
    ({ Id }) => !sentIds.includes(Id as string),
  );
  putLines(org, stops, ownerField, id, [
    ...lines,
    ...(org.routeLines === 'keep' ? missingLines : []),
  ]);
  return accepted;
};

/**
 * Keeps hours and minutes and drops the rest: "09:30" and "09:30:15" both become "09:30:00.000Z".
 */
const timeOfDay = (hour: string) => `${hour.slice(0, 5)}:00.000Z`;
