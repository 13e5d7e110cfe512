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

/** Choice of an event that needs material, instead of an order. The value is also the name of its link. */
export const createEvent = 'crearEvento';

/** Returns the types of orders at a point of sale: the reasons of its front by code, and always an event. */
export const orderTypes = (front: string): Choice[] => [
  ...(reasons[front] ?? []),
  { value: createEvent, label: 'Crear Evento' },
];
