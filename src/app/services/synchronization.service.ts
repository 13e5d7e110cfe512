/*
 * Gathers the changes that still have to reach the org into one flat list. The injected data
 * services hold the records and are asked for them through `getRecordsToSync`. This class keeps no
 * list of its own, so each call of `getPendingRecords` asks all of them again.
 */
import { inject, Injectable } from '@angular/core';
import type { SincroRecord } from '../models/pending-change';
import { AccountDataService } from './data/account-data.service';
import { AccountActionPlansService } from './data/action-plan-data.service';
import { SeguimientoPlanAccionesService } from './data/action-plan-follow-up-data.service';
import { ContactDataService } from './data/contact-data.service';
import { EventDataService } from './data/event-data.service';
import { EventResultDataService } from './data/event-result-data.service';
import { ComosEvidenciasDataService } from './data/evidence-data.service';
import { ImplementacionDataService } from './data/implementation-data.service';
import { PlanMesDataService } from './data/monthly-plan-data.service';
import { ObjetivoResultadoDataService } from './data/objective-data.service';
import { ActivityLongTextDataService } from './data/other-topics-data.service';
import { DistribuidorPreferenteDataService } from './data/preferred-distributor-data.service';
import { ActivityValoracionDataService } from './data/rating-data.service';
import { SegmentacionDataService } from './data/segmentation-data.service';
import { AutoevaluacionGccDataService } from './data/self-assessment-data.service';
import { PuntosEspecificosDataService } from './data/specific-point-data.service';
import { TradeConditionDataService } from './data/trade-condition-data.service';
import { ActivityActionPlanDataService } from './data/visit-action-plan-data.service';
import { WallDataService } from './data/wall-data.service';

/** Knows what was changed on the tablet since the last sign-in. */
@Injectable({ providedIn: 'root' })
export class SynchronizationService {
  /**
   * Has its own field because it is needed twice: as one of the `stores` and as the argument for
   * the segmentations. It has to stay above `stores`, because fields are initialized from top to
   * bottom and the array would otherwise contain undefined.
   */
  private readonly accounts = inject(AccountDataService);
  /**
   * Kept out of `stores` because its `getRecordsToSync` is given the accounts, whereas the stores
   * are called without an argument.
   */
  private readonly segmentations = inject(SegmentacionDataService);
  /** In the order of the list; the segmentations come last. */
  private readonly stores = [
    inject(ContactDataService),
    inject(TradeConditionDataService),
    inject(EventDataService),
    inject(ObjetivoResultadoDataService),
    inject(WallDataService),
    inject(AccountActionPlansService),
    this.accounts,
    inject(DistribuidorPreferenteDataService),
    inject(ImplementacionDataService),
    inject(ActivityActionPlanDataService),
    inject(ComosEvidenciasDataService),
    inject(ActivityValoracionDataService),
    inject(ActivityLongTextDataService),
    inject(PlanMesDataService),
    inject(PuntosEspecificosDataService),
    inject(EventResultDataService),
    inject(AutoevaluacionGccDataService),
    inject(SeguimientoPlanAccionesService),
  ];

  /**
   * The result follows the order of `stores`. With two changed contacts and one changed event, the
   * contacts come first, then the event. A store that returns an empty array adds nothing, and
   * duplicates aren't removed.
   */
  getPendingRecords(): SincroRecord[] {
    return [
      ...this.stores.flatMap((store) => store.getRecordsToSync()),
      ...this.segmentations.getRecordsToSync(this.accounts),
    ];
  }
}
