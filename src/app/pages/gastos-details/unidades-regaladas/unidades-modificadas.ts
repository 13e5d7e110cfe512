import { Injectable } from '@angular/core';
import { Drafts } from '../../../services/drafts';
import type { UnidadesRegaladas } from './unidades';

/** The units and concepts that the user has changed and the org has not accepted yet, of whatever distributor. */
@Injectable({ providedIn: 'root' })
export class UnidadesModificadas extends Drafts<UnidadesRegaladas> {}
