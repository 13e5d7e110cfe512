import { accounts } from './accounts';
import { alerts } from './alerts';
import { organisation } from './organisation';
import { routes } from './routes';
import { support } from './support';
import { trade } from './trade';
import { visits } from './visits';

export const objectTypes = () => [
  ...organisation,
  ...accounts,
  ...visits,
  ...routes,
  ...alerts,
  ...support,
  ...trade,
];
