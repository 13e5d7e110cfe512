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

/** Choice of an event that needs material, instead of an order. The value is also the name of its link. */
export const createEvent = 'crearEvento';

/** Returns the types of orders at a point of sale: the reasons of its front by code, and always an event. */
export const orderTypes = (front: string): Choice[] => [
  ...(reasonsByFront[front] ?? []),
  { value: createEvent, label: 'Crear Evento' },
];
