import { locateDocument } from '../documents';
import type { ApexRoute } from './route';

export const getPDFPerfiles: ApexRoute = ({ org, query }) =>
  locateDocument(org, 'KX_fld_perfil__c', query.get('perfil'));
