import { isComplete, type Ruta, type RutaPdv } from '../../models/route';

const hourFields = ['horaInicio', 'horaFin'] as const;

/**
 * Returns a text with the point of sale, day and hours of a route line. Lines with the same text are
 * duplicates.
 */
const keyOf = ({ pdv, dia, horaInicio, horaFin }: RutaPdv) =>
  [pdv, dia, horaInicio, horaFin].join();

/** Returns the title and text of an error message if the route is incomplete or contains duplicates. */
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

/**
 * Whether the org has stored the route exactly as it was sent. Ignores `removedLines`, because the org may keep
 * lines that are missing in the request.
 */
export function isSaved(sentRoute: Ruta, storedRoutes: Ruta[], removedLines: RutaPdv[]): boolean {
  const removedIds = removedLines.map(({ idRutaPdv }) => idRutaPdv);
  const storedRoute = storedRoutes.find(({ idRuta }) => idRuta === sentRoute.idRuta);
  const rutasPdv = storedRoute?.rutasPdv.filter(({ idRutaPdv }) => !removedIds.includes(idRutaPdv));
  return !!rutasPdv && contentOf({ ...storedRoute!, rutasPdv }) === contentOf(sentRoute);
}

/**
 * Returns the routes that the org has created from `sentRoute`. There can be several, because a browser can
 * send a request twice. They have the same content as the sent route, and the org didn't have them before.
 */
export const copiesOf = (sentRoute: Ruta, storedRoutes: Ruta[], previousRoutes: readonly Ruta[]) =>
  storedRoutes.filter(
    (route) =>
      contentOf(route) === contentOf(sentRoute) &&
      !previousRoutes.some(({ idRuta }) => idRuta === route.idRuta),
  );

/**
 * Finds the lines of a route in `storedRoutes` by their content, and copies the IDs that the org has given to
 * them. Only changes lines that are new, or whose ID no longer exists: when a route is saved, the org may
 * create all its lines again. Returns a map from old to new IDs.
 */
export function copyIds(ruta: Ruta, storedRoutes: readonly Ruta[]): Map<string, string> {
  const storedLines = storedRoutes.find(({ idRuta }) => idRuta === ruta.idRuta)?.rutasPdv ?? [];
  const storedIds = new Set(storedLines.map(({ idRutaPdv }) => idRutaPdv));
  const ownIds = new Set(ruta.rutasPdv.map(({ idRutaPdv }) => idRutaPdv));
  const idsByContent = new Map(
    storedLines
      .filter(({ idRutaPdv }) => !ownIds.has(idRutaPdv))
      .map((line) => [keyOf(line), line.idRutaPdv]),
  );
  const newIds = new Map<string, string>();
  for (const line of ruta.rutasPdv) {
    const newId = idsByContent.get(keyOf(line));
    if (!newId || storedIds.has(line.idRutaPdv)) continue;
    idsByContent.delete(keyOf(line));
    if (line.idRutaPdv) newIds.set(line.idRutaPdv, newId);
    line.idRutaPdv = newId;
  }
  return newIds;
}

/** Adds the lines that have an ID and are missing in the route. */
export function addLines({ rutasPdv }: Ruta, lines: RutaPdv[]): void {
  const ids = new Set(['', ...rutasPdv.map(({ idRutaPdv }) => idRutaPdv)]);
  rutasPdv.push(...lines.filter(({ idRutaPdv }) => !ids.has(idRutaPdv)));
}

/**
 * Finds lines whose hours were changed in two places: the user has changed only the start and somebody else
 * the end, or the other way round. As the two may not fit together, the line gets the start and end that the
 * org has, in the edited route and in `originalRoute`. Returns whether there was such a line.
 */
export function resolveHourConflicts(
  storedRoute: Ruta,
  originalRoute: Ruta,
  editedRoute: Ruta,
): boolean {
  let isOutdated = false;
  for (const line of editedRoute.rutasPdv) {
    const isSameLine = ({ idRutaPdv }: RutaPdv) => idRutaPdv && idRutaPdv === line.idRutaPdv;
    const [originalLine, storedLine] = [originalRoute, storedRoute].map(({ rutasPdv }) =>
      rutasPdv.find(isSameLine),
    );
    if (!originalLine || !storedLine) continue;
    const unchangedFields = hourFields.filter((name) => line[name] === originalLine[name]);
    if (
      unchangedFields.length !== 1 ||
      storedLine[unchangedFields[0]] === originalLine[unchangedFields[0]]
    )
      continue;
    for (const name of hourFields) line[name] = originalLine[name] = storedLine[name];
    isOutdated = true;
  }
  return isOutdated;
}

/**
 * Returns the org's current version of the route with the user's changes. The org's service replaces the
 * whole route, so changes from other tablets would otherwise be lost. If a line was deleted on another
 * tablet, but the user has changed it, the line is restored.
 */
export function mergeChanges(storedRoute: Ruta, originalRoute: Ruta, editedRoute: Ruta): Ruta {
  const [originalLines, storedLines] = [originalRoute, storedRoute].map(
    ({ rutasPdv }) => new Map(rutasPdv.map((line) => [line.idRutaPdv, line])),
  );
  const mergedLines = editedRoute.rutasPdv.flatMap((line) => {
    const changes = changesOf(line, originalLines.get(line.idRutaPdv));
    const storedLine = storedLines.get(line.idRutaPdv);
    if (!line.idRutaPdv || storedLine) return Object.assign(line, { ...storedLine, ...changes });
    return Object.keys(changes).length ? Object.assign(line, { idRutaPdv: '' }) : [];
  });
  const ids = new Set([...originalLines.keys(), ...mergedLines.map(({ idRutaPdv }) => idRutaPdv)]);
  return {
    ...storedRoute,
    ...changesOf(
      { nombreRuta: editedRoute.nombreRuta, descrip: editedRoute.descrip },
      { nombreRuta: originalRoute.nombreRuta, descrip: originalRoute.descrip },
    ),
    rutasPdv: [
      ...mergedLines,
      ...storedRoute.rutasPdv.filter(({ idRutaPdv }) => !ids.has(idRutaPdv)),
    ],
  };
}

const changesOf = <T extends object>(edited: T, original?: T) =>
  Object.fromEntries(
    Object.entries(edited).filter(([name, value]) => value !== original?.[name as keyof T]),
  ) as Partial<T>;
