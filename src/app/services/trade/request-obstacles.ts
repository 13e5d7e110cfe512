import type { Account } from '../../models/account';
import type { ImplementacionFrostel } from './cooling-order';

/**
 * Returns why users can't request promotional material for the point of sale, or an empty text if they can.
 */
export const obstacleOfOutlet = ({ KX_fld_bloqueado__c: isMarkedForClosing }: Account) =>
  isMarkedForClosing
    ? 'No puedes crear una implementación para este pdv ya que se encuentra marcado para baja'
    : '';

/** Returns why the selected promotional sheets can't be requested, or an empty text if they can. */
export function obstacleOfSheets(items: ImplementacionFrostel[]): string {
  const selectedItems = items.filter(({ seleccionado }) => seleccionado);
  if (!selectedItems.length) return 'La implementación tiene que tener al menos una ficha';
  return selectedItems.every(({ implementacionCondicionada }) => implementacionCondicionada)
    ? 'El envío de este PLV está condicionado al envío de otros materiales promocionales'
    : '';
}
