import type { ApexRoute } from './route';
import { verTodo } from './verTodo';

/** The org's Apex REST services by name. A new one is a file of its own and a line here. */
export const apexRoutes: Record<string, ApexRoute> = {
  verTodo,
};
