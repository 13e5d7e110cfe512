/*
 * Joins the object types of nine schema modules into one list.
 */
import { accounts } from './accounts';
import { alerts } from './alerts';
import { organisation } from './organisation';
import { programme } from './programme';
import { routes } from './routes';
import { support } from './support';
import { trade } from './trade';
import { tradeService } from './trade-service';
import { visits } from './visits';

/**
 * Each call returns a new array with the same `ObjectType` instances, so changes to a type show up
 * in later calls.
 */
export const objectTypes = () => [
  ...organisation,
  ...accounts,
  ...visits,
  ...routes,
  ...alerts,
  ...support,
  ...trade,
  ...programme,
  ...tradeService,
];
