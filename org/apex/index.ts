import * as expenses from './gastosExcepcionales';
import { getImagenesAppTessaro } from './getImagenesAppTessaro';
import { home } from './home';
import * as policies from './politicaComercial';
import * as resegmentation from './resegmentar';
import type { ApexRoute } from './route';
import { verTodo } from './verTodo';

/** The org's Apex REST services by name. */
export const apexRoutes: Record<string, ApexRoute> = {
  ...expenses,
  getImagenesAppTessaro,
  home,
  ...policies,
  ...resegmentation,
  verTodo,
};
