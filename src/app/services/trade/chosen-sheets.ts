import type { ImplementacionFrostel } from './cooling-order';

/** What keeps a request with the ticked sheets from being made, if anything does. */
export function obstacleOfSheets(items: ImplementacionFrostel[]): string {
  const chosen = items.filter(({ seleccionado }) => seleccionado);
  if (!chosen.length) return 'La implementación tiene que tener al menos una ficha';
  return chosen.every(({ implementacionCondicionada }) => implementacionCondicionada)
    ? 'El envío de este PLV está condicionado al envío de otros materiales promocionales'
    : '';
}
