/*
 * Fixes the labels, codes and sequence of the order types for each front; an unknown or empty
 * front has no reasons of its own and leaves just "Crear Evento".
 */
import { orderTypes } from './order-types';

it.each([
  ['CR', ['Cierre Z03', 'Pérdida Z04', 'Crear Evento crearEvento']],
  ['CC', ['Cierre Z03', 'Pérdida Z04', 'Crear Evento crearEvento']],
  ['CB', ['Apertura Z01', 'Captación Z02', 'Crear Evento crearEvento']],
  ['KM', ['Apertura Z01', 'Captación Z02', 'Crear Evento crearEvento']],
  ['XX', ['Crear Evento crearEvento']],
  ['', ['Crear Evento crearEvento']],
])('Order types: a point of sale of the front "%s" can choose %j', (front, types) => {
  expect(orderTypes(front).map(({ label, value }) => `${label} ${value}`)).toEqual(types);
});
