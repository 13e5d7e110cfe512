import { locateDocument } from '../documents';
import type { ApexRoute } from './route';

export const getPDFPropuestaValor: ApexRoute = ({ org, query }) =>
  locateDocument(org, 'KX_fld_canal__c', query.get('propuesta'));
