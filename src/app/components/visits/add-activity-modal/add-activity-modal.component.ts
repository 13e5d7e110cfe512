import {
  Component,
  inject,
  input,
  linkedSignal,
  type OnInit,
  signal,
  untracked,
} from '@angular/core';
import { activityKindOf } from '../../../constants/activity-kinds';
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
import { outletVisitTypeOf } from '../../../services/utils/visit-types';
import { OverlayDirective, stepsHost } from '../../basics/dialog/overlay.directive';
import { AddObjetivoPage } from './add-objetivo/add-objetivo.page';
import { SelectAccountPage } from './select-account/select-account.page';
import { SelectActivityPage } from './select-activity/select-activity.page';
import { SelectDataPage } from './select-data/select-data.page';

type SaveVisit = (visit: Event, objectives: string[]) => Promise<boolean>;
type FirstStep = 'select-activity' | 'select-account' | 'select-data';
/**
 * Step of the wizard for planning an activity. If a step is replaced by a new object with the same name,
 * Angular creates an empty form.
 */
interface Step {
  name: FirstStep | 'add-objetivo';
}

/**
 * Message if the user chooses an account that is marked for closing, and therefore can't be visited any more.
 */
export const markedForClosingMessage =
  'No puedes agendar una visita para este pdv ya que se encuentra marcado para baja';

/**
 * Wizard for planning an activity, which the `save` callback sends to the org. For a support case, the wizard
 * plans nothing, and only returns the chosen point of sale.
 */
@Component({
  selector: 'add-activity-modal',
  templateUrl: 'add-activity-modal.component.html',
  host: stepsHost,
  imports: [AddObjetivoPage, SelectAccountPage, SelectActivityPage, SelectDataPage],
})
export class AddActivityModalComponent extends OverlayDirective<Account> implements OnInit {
  /** Step with which the wizard for planning an activity starts. */
  readonly page = input.required<FirstStep>();
  /** Start of the activity, if it is known in advance. */
  readonly date = input<DateValue>();
  readonly accountId = input('');
  /** Type of the activity. The default is a visit to a point of sale. */
  readonly actividad = input<RecordType>();
  /**
   * Whether the visit answers an alert. The alert determines the objective, so the user can't choose
   * objectives.
   */
  readonly alerta = input(false);
  /**
   * Whether the wizard plans no activity, and only lets the user choose the point of sale for a support case.
   */
  readonly isCaseView = input(false);
  /** Resolves with true if no visit is necessary any more. The wizard then closes. */
  readonly isUnnecessary = input<Promise<boolean>>();
  /**
   * Callback that saves the new visit with its objectives, which are given by their codes. If it returns
   * false, the wizard stays open and keeps the user's input.
   */
  readonly save = input<SaveVisit>(() => Promise.resolve(true));

  private readonly notifications = inject(NotificationsService);
  private readonly accounts = inject(AccountDataService);
  private readonly events = inject(EventDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly recordTypes = inject(RecordTypeDataService);

  /**
   * Steps of the wizard that the user has reached. All steps except the current one are hidden, but keep
   * their input.
   */
  protected readonly steps = linkedSignal<Step[]>(() => [{ name: this.page() }]);
  protected readonly stepIndex = signal(0);
  protected readonly visitType = linkedSignal(
    () =>
      this.actividad() ??
      this.recordTypes.getRecordTypeByDeveloperName(
        outletVisitTypeOf(this.profiles.myProfile),
        this.events.apiName,
      ),
  );
  /**
   * Account that the activity is about. At first, it is the account with the ID `accountId`, until the user
   * chooses another one. Changes to the in-memory store of accounts don't reset the user's choice.
   */
  protected readonly account = linkedSignal(() => {
    const id = this.accountId();
    return untracked(() => this.accounts.getAccountById(id));
  });
  protected readonly user = signal<User | undefined>(undefined);
  /**
   * Record for the new visit. Every retry sends this same record, because the org may already have it if a
   * response was lost.
   */
  protected readonly draft = this.events.createEventObject();
  protected readonly visit = signal<Event | undefined>(undefined);

  ngOnInit(): void {
    void this.isUnnecessary()?.then((isUnnecessary) => {
      if (isUnnecessary) void this.close();
    });
  }

  protected selectType(type: RecordType): void {
    // Discard the steps that the user has filled in for the previous type of activity, because each type has
    // its own fields.
    if (type !== this.visitType()) this.steps.update((steps) => steps.slice(0, 1));
    this.visitType.set(type);
    const isPartyMissing = activityKindOf(type.DeveloperName).party && !this.accountId();
    this.goTo(1, isPartyMissing ? 'select-account' : 'select-data');
  }

  protected selectAccount(step: number, account: Account): void {
    if (this.isCaseView()) void this.close(account);
    else if (account.KX_fld_bloqueado__c)
      void this.notifications.showToast(markedForClosingMessage);
    else {
      this.account.set(account);
      this.goTo(step + 1, 'select-data');
    }
  }

  protected selectUser(step: number, user: User): void {
    this.user.set(user);
    this.goTo(step + 1, 'select-data');
  }

  protected addObjectives(step: number, visit: Event): void {
    this.visit.set(visit);
    this.goTo(step + 1, 'add-objetivo');
  }

  /** Shows the step before the given one, even if the user has tapped twice. */
  protected back(step: number): void {
    if (!step) return void this.close();
    this.stepIndex.set(step - 1);
    // Discard the step for choosing objectives. The user can now change the visit, which determines the
    // possible objectives.
    this.steps.update((steps) => steps.filter(({ name }) => name !== 'add-objetivo'));
  }

  protected async finish(visit: Event, objectives: string[] = []): Promise<void> {
    await once(this, async () => {
      if (await this.save()(visit, objectives)) await this.close();
    });
  }

  /** Shows the step at this index. Keeps its input if it has been open before. */
  private goTo(index: number, name: Step['name']): void {
    if (this.steps()[index]?.name !== name)
      this.steps.update((steps) => [...steps.slice(0, index), { name }]);
    this.stepIndex.set(index);
  }
}
