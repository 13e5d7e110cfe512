import type { Account } from '../../models/account';
import type { ImplementacionFrostel } from './cooling-order';

/** What keeps a request for that point of sale from being made, if anything does. */
export const obstacleOfOutlet = ({ KX_fld_bloqueado__c: isToClose }: Account) =>
  isToClose
    ? 'No puedes crear una implementación para este pdv ya que se encuentra marcado para baja'
    : '';

/** The same for a request with the ticked sheets. */
export function obstacleOfSheets(items: ImplementacionFrostel[]): string {
  const chosen = items.filter(({ seleccionado }) => seleccionado);
  if (!chosen.length) return 'La implementación tiene que tener al menos una ficha';
  return chosen.every(({ implementacionCondicionada }) => implementacionCondicionada)
    ? 'El envío de este PLV está condicionado al envío de otros materiales promocionales'
    : '';
}
