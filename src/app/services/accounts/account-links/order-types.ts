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

/**
 * Code of the option "Crear Evento", which creates an event instead of an order. The link that this option
 * opens has the same name.
 */
export const createEvent = 'crearEvento';

/**
 * Returns the types of commercial orders that the user can choose for a point of sale. They depend on its
 * front. The option "Crear Evento" is always included.
 */
export const orderTypes = (front: string): Choice[] => [
  ...(reasonsByFront[front] ?? []),
  { value: createEvent, label: 'Crear Evento' },
];
