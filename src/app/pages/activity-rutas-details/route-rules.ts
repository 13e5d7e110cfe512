import { isComplete, type Ruta, type RutaPdv } from '../../models/route';

/** Of two lines with the same, one is too many. */
const keyOf = ({ pdv, dia, horaInicio, horaFin }: RutaPdv) =>
  [pdv, dia, horaInicio, horaFin].join();

/** Title and text of what keeps a route from being saved. */
export function obstacleOf({ nombreRuta, rutasPdv }: Ruta): [string, string] | undefined {
  if (!nombreRuta) return ['Nombre obligatorio', 'El nombre de la ruta es un campo obligatorio'];
  if (!rutasPdv.length)
    return ['Línea obligatorio', 'La ruta por lo menos tiene que tener un punto de venta'];
  if (!rutasPdv.every(isComplete))
    return ['Fallo en lineas', 'Todas las lineas deben tener una hora de inicio, fin y dia'];
  if (new Set(rutasPdv.map(keyOf)).size < rutasPdv.length)
    return ['Fallo en lineas', 'Hay una linea duplicada'];
  return undefined;
}

export const hasAllIds = ({ idRuta, rutasPdv }: Ruta) =>
  !!idRuta && rutasPdv.every(({ idRutaPdv }) => idRutaPdv);

/** Gives a route that was just saved the ids that it and its lines have in the org. */
export function takeIds(ruta: Ruta, saved: Ruta[]): void {
  const linesOf = ({ rutasPdv }: Ruta) => rutasPdv.map(keyOf).sort().join(';');
  const found = saved.findLast((one) =>
    ruta.idRuta
      ? one.idRuta === ruta.idRuta
      : one.nombreRuta === ruta.nombreRuta && linesOf(one) === linesOf(ruta),
  );
  if (!found) return;
  ruta.idRuta = found.idRuta;
  const ids = new Map(found.rutasPdv.map((line) => [keyOf(line), line.idRutaPdv]));
  for (const line of ruta.rutasPdv) line.idRutaPdv = ids.get(keyOf(line)) ?? line.idRutaPdv;
}
