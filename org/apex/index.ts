import * as feedback from './feedback';
import { crearComentarioAccount } from './crearComentarioAccount';
import { crearNoteVisit } from './crearNoteVisit';
import { FileToCase } from './FileToCase';
import * as expenses from './gastosExcepcionales';
import { getCampanias } from './getCampanias';
import { getDistribuidorRecurrencia } from './getDistribuidorRecurrencia';
import { getImagenesAppTessaro } from './getImagenesAppTessaro';
import { getInformeVentas } from './getInformeVentas';
import { getPDFPerfiles } from './getPDFPerfiles';
import { getPDFPropuestaValor } from './getPDFPropuestaValor';
import { getPylDataTable } from './getPylDataTable';
import { getSurtidoPdv } from './getSurtidoPdv';
import { home } from './home';
import * as implementations from './implementaciones';
import { opbPotencialPdv } from './opbPotencialPdv';
import * as policies from './politicaComercial';
import * as settlement from './liquidacion';
import * as resegmentation from './resegmentar';
import type { ApexRoute } from './route';
import * as routes from './rutasPdv';
import { verTodo } from './verTodo';
import { vision360 } from './vision360';
import * as checklists from './visitChecklist';
import * as visibility from './visibilidad';
import { volumenes } from './volumenes';
import { visitasPdv } from './visitasPdv';
import * as reports from './visitReport';

/** Functions that simulate the org's Apex REST services, by the name of the service. */
export const apexRoutes: Record<string, ApexRoute> = {
  ...checklists,
  crearComentarioAccount,
  crearNoteVisit,
  ...expenses,
  ...feedback,
  FileToCase,
  getCampanias,
  getDistribuidorRecurrencia,
  getImagenesAppTessaro,
  getInformeVentas,
  getPDFPerfiles,
  getPDFPropuestaValor,
  getPylDataTable,
  getSurtidoPdv,
  home,
  ...implementations,
  opbPotencialPdv,
  ...policies,
  ...resegmentation,
  ...routes,
  ...settlement,
  verTodo,
  ...visibility,
  vision360,
  visitasPdv,
  volumenes,
  ...reports,
};
