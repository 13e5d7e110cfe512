import type { Choice } from '../../screen/notifications.service';

const ofClients: Choice[] = [
  { value: 'Z03', label: 'Cierre' },
  { value: 'Z04', label: 'Pérdida' },
];
const ofBase: Choice[] = [
  { value: 'Z01', label: 'Apertura' },
  { value: 'Z02', label: 'Captación' },
];
const reasons: Record<string, Choice[] | undefined> = {
  CR: ofClients,
  CC: ofClients,
  CB: ofBase,
  KM: ofBase,
};

/** Not an order, but the event for which material is needed. Its value names its link. */
export const createEvent = 'crearEvento';

/** What a point of sale of a front can order: its reasons by their codes, and an event always. */
export const orderTypes = (front: string): Choice[] => [
  ...(reasons[front] ?? []),
  { value: createEvent, label: 'Crear Evento' },
];
