import type { Choice } from '../../screen/notifications.service';

const clientReasons: Choice[] = [
  { value: 'Z03', label: 'Cierre' },
  { value: 'Z04', label: 'Pérdida' },
];
const baseReasons: Choice[] = [
  { value: 'Z01', label: 'Apertura' },
  { value: 'Z02', label: 'Captación' },
];
const reasonsByFront: Record<string, Choice[] | undefined> = {
  CR: clientReasons,
  CC: clientReasons,
  CB: baseReasons,
  KM: baseReasons,
};

/** Option that creates an event instead of an order. The value is also the name of the link that it opens. */
export const createEvent = 'crearEvento';

/**
 * Returns the types of orders from which the user can choose. They depend on the front of the point of sale,
 * except for the event, which is always possible.
 */
export const orderTypes = (front: string): Choice[] => [
  ...(reasonsByFront[front] ?? []),
  { value: createEvent, label: 'Crear Evento' },
];
