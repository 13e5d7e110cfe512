import { isComplete, type Ruta, type RutaPdv } from '../../models/route';

const hours = ['horaInicio', 'horaFin'] as const;

/** Returns a key with the content of a line. Lines with the same key are duplicates. */
const keyOf = ({ pdv, dia, horaInicio, horaFin }: RutaPdv) =>
  [pdv, dia, horaInicio, horaFin].join();

/** Returns title and text of a message if the route can't be saved yet. */
export function validationMessage({ nombreRuta, rutasPdv }: Ruta): [string, string] | undefined {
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

const contentOf = ({ nombreRuta, descrip, rutasPdv }: Ruta) =>
  [nombreRuta.trim(), descrip.trim(), ...rutasPdv.map(keyOf).sort()].join(';');

/** Whether the org has the route as it was sent. */
export const isSaved = (sent: Ruta, saved: Ruta[]) =>
  saved.some((one) => one.idRuta === sent.idRuta && contentOf(one) === contentOf(sent));

/** Returns the routes in the org that have the content of the sent one, and didn't exist before. */
export const copiesOf = (sent: Ruta, saved: Ruta[], before: readonly Ruta[]) =>
  saved.filter(
    (one) =>
      contentOf(one) === contentOf(sent) && !before.some(({ idRuta }) => idRuta === one.idRuta),
  );

/** Sets the IDs that the org has given to the new lines of a route. */
export function copyIds(ruta: Ruta, saved: Ruta[]): void {
  const found = saved.find(({ idRuta }) => idRuta === ruta.idRuta);
  const own = new Set(ruta.rutasPdv.map(({ idRutaPdv }) => idRutaPdv));
  const ids = new Map(
    found?.rutasPdv
      .filter(({ idRutaPdv }) => !own.has(idRutaPdv))
      .map((line) => [keyOf(line), line.idRutaPdv]),
  );
  for (const line of ruta.rutasPdv) line.idRutaPdv ||= ids.get(keyOf(line)) ?? '';
}

/**
 * Checks start and end of each line, which belong together. If the user has changed one of them and somebody
 * else the other, both get the org's values, in the edited route and in its original (`found`). Returns
 * whether there was such a line.
 */
export function resolveHourConflicts(held: Ruta, found: Ruta, edited: Ruta): boolean {
  let isOutdated = false;
  for (const line of edited.rutasPdv) {
    const isSame = ({ idRutaPdv }: RutaPdv) => idRutaPdv && idRutaPdv === line.idRutaPdv;
    const [before, there] = [found, held].map(({ rutasPdv }) => rutasPdv.find(isSame));
    if (!before || !there) continue;
    const unchanged = hours.filter((name) => line[name] === before[name]);
    if (unchanged.length !== 1 || there[unchanged[0]] === before[unchanged[0]]) continue;
    for (const name of hours) line[name] = before[name] = there[name];
    isOutdated = true;
  }
  return isOutdated;
}

/**
 * Returns the org's route with the user's changes. The org's service replaces the whole route, and
 * another tablet may have changed it since the user opened it. A line that was deleted there is restored
 * if the user has changed it.
 */
export function mergeChanges(held: Ruta, found: Ruta, edited: Ruta): Ruta {
  const [before, now] = [found, held].map(
    ({ rutasPdv }) => new Map(rutasPdv.map((line) => [line.idRutaPdv, line])),
  );
  const own = edited.rutasPdv.flatMap((line) => {
    const changes = changesOf(line, before.get(line.idRutaPdv));
    const there = now.get(line.idRutaPdv);
    if (!line.idRutaPdv || there) return Object.assign(line, { ...there, ...changes });
    return Object.keys(changes).length ? Object.assign(line, { idRutaPdv: '' }) : [];
  });
  const ids = new Set([...before.keys(), ...own.map(({ idRutaPdv }) => idRutaPdv)]);
  return {
    ...held,
    ...changesOf(
      { nombreRuta: edited.nombreRuta, descrip: edited.descrip },
      { nombreRuta: found.nombreRuta, descrip: found.descrip },
    ),
    rutasPdv: [...own, ...held.rutasPdv.filter(({ idRutaPdv }) => !ids.has(idRutaPdv))],
  };
}

const changesOf = <T extends object>(edited: T, found?: T) =>
  Object.fromEntries(
    Object.entries(edited).filter(([name, value]) => value !== found?.[name as keyof T]),
  ) as Partial<T>;
