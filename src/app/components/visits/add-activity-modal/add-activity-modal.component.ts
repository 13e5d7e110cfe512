import { Component, inject, input, linkedSignal, signal, untracked } from '@angular/core';
import type { Account } from '../../../models/account';
import type { Event } from '../../../models/event';
import type { RecordType, User } from '../../../models/organisation';
import { AccountDataService } from '../../../services/data/account-data.service';
import { EventDataService } from '../../../services/data/event-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import type { DateValue } from '../../../services/utils/date-utils.service';
import { once } from '../../../services/utils/once';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { activityKindOf, outletVisitOf } from './activity-kinds';
import { AddObjetivoPage } from './add-objetivo/add-objetivo.page';
import { SelectAccountPage } from './select-account/select-account.page';
import { SelectActivityPage } from './select-activity/select-activity.page';
import { SelectDataPage } from './select-data/select-data.page';

type SaveVisit = (visit: Event, objectives: string[]) => Promise<boolean>;
type FirstStep = 'select-activity' | 'select-account' | 'select-data';
/** Each has a form of its own, even when it comes a second time. */
interface Step {
  name: FirstStep | 'add-objetivo';
}

/** What the user is told of an account that nobody visits any more. */
export const markedForClosing =
  'No puedes agendar una visita para este pdv ya que se encuentra marcado para baja';

/**
 * Plans an activity, step by step. The screen that opens it saves the visit; or it gets the point of sale
 * that a support case is for.
 */
@Component({
  selector: 'add-activity-modal',
  templateUrl: 'add-activity-modal.component.html',
  imports: [AddObjetivoPage, SelectAccountPage, SelectActivityPage, SelectDataPage],
})
export class AddActivityModalComponent extends OverlayDirective<Account> {
  /** Where the wizard starts. */
  readonly page = input.required<FirstStep>();
  /** When the activity starts, if that is known. */
  readonly date = input<DateValue>();
  readonly accountId = input('');
  /** The type of visit, if it is not the one that the profile pays to a point of sale. */
  readonly actividad = input<RecordType>();
  /** The visit answers an alert, which is its objective. */
  readonly alerta = input(false);
  /** Only picks the point of sale of a support case. */
  readonly isCaseView = input(false);
  /**
   * Gets the new visit, with the codes of its objectives, and tells whether the wizard is done. If not,
   * it stays, with all that the user typed.
   */
  readonly save = input<SaveVisit>(() => Promise.resolve(true));

  private readonly notifications = inject(NotificationsService);
  private readonly accounts = inject(AccountDataService);
  private readonly events = inject(EventDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly recordTypes = inject(RecordTypeDataService);

  /** The steps that the user has seen. Those that are not on screen wait as he left them. */
  protected readonly steps = linkedSignal<Step[]>(() => [{ name: this.page() }]);
  protected readonly current = signal(0);
  protected readonly visitType = linkedSignal(
    () =>
      this.actividad() ??
      this.recordTypes.getRecordTypeByDeveloperName(
        outletVisitOf(this.profiles.myProfile),
        this.events.apiName,
      ),
  );
  /** Starts with the given one; what happens to it later does not undo the user's choice. */
  protected readonly account = linkedSignal(() => {
    const id = this.accountId();
    return untracked(() => this.accounts.getAccountById(id));
  });
  protected readonly user = signal<User | undefined>(undefined);
  /** The same at every try, whatever the user changes: where an answer was lost, the org may have it. */
  protected readonly draft = this.events.createEventObject();
  protected readonly visit = signal<Event | undefined>(undefined);

  protected selectType(type: RecordType): void {
    // Another kind of activity has other fields.
    if (type !== this.visitType()) this.steps.update((steps) => steps.slice(0, 1));
    this.visitType.set(type);
    const isPartyMissing = activityKindOf(type).party && !this.accountId();
    this.goTo(isPartyMissing ? 'select-account' : 'select-data');
  }

  protected selectAccount(account: Account): void {
    if (this.isCaseView()) void this.close(account);
    else if (account.KX_fld_bloqueado__c) void this.notifications.showToast(markedForClosing);
    else {
      this.account.set(account);
      this.goTo('select-data');
    }
  }

  protected selectUser(user: User): void {
    this.user.set(user);
    this.goTo('select-data');
  }

  protected addObjectives(visit: Event): void {
    this.visit.set(visit);
    this.goTo('add-objetivo');
  }

  protected back(): void {
    if (!this.current()) return void this.close();
    this.current.update((at) => at - 1);
    // Which objectives there are depends on the visit, and that may change now.
    this.steps.update((steps) => steps.filter(({ name }) => name !== 'add-objetivo'));
  }

  protected async finish(visit: Event, objectives: string[] = []): Promise<void> {
    await once(this, async () => {
      if (await this.save()(visit, objectives)) await this.close();
    });
  }

  private goTo(name: Step['name']): void {
    const next = this.current() + 1;
    if (this.steps()[next]?.name !== name)
      this.steps.update((steps) => [...steps.slice(0, next), { name }]);
    this.current.set(next);
  }
}
