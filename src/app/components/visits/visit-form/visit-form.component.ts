import {
  Component,
  computed,
  inject,
  input,
  signal,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { Event } from '../../../models/event';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { once } from '../../../services/utils/once';
import { isPlanned } from '../../../services/utils/visit-types';
import { HeldVisitService } from '../../../services/visits/visit-closing/held-visit.service';
import type { VisitFormService } from '../../../services/visits/visit-form.service';
import { RetryComponent } from '../../basics/retry.component';
import { VisitReportComponent, type ReportButton } from '../visit-report/visit-report.component';

/**
 * The frame of a form about a visit. The questions are its content, which reads and writes the same service; the
 * frame asks the org what was saved before, and ends in the buttons of the report and of the form.
 */
@Component({
  selector: 'app-visit-form',
  templateUrl: 'visit-form.component.html',
  styleUrl: 'visit-form.component.css',
  imports: [IonButton, RetryComponent, VisitReportComponent],
})
export class VisitFormComponent<T extends object> implements OnInit, OnDestroy {
  readonly eventSF = input.required<Event>();
  readonly form = input.required<VisitFormService<T>>();
  /** In this order. */
  readonly reportButtons = input.required<ReportButton[]>();
  readonly hasReport = input.required<boolean>();
  /** Why it cannot be saved as it is, in words for the user. */
  readonly obstacle = input.required<string | undefined>();
  /** The user has tried to save it all the same: from now on it marks what is missing. */
  readonly isTried = signal(false);

  private readonly held = inject(HeldVisitService);
  private readonly notifications = inject(NotificationsService);

  protected readonly isPlanned = computed(() => isPlanned(this.eventSF()));

  ngOnInit(): void {
    void this.load();
  }

  /** A closed visit shows what the org has of it: what was tried there cannot be saved later. */
  ngOnDestroy(): void {
    if (!this.isPlanned()) this.form().forget(this.eventSF().Id);
  }

  protected load(): Promise<void> {
    return this.form().load(this.eventSF().Id);
  }

  protected async save(): Promise<void> {
    await once(this, async () => {
      const obstacle = this.obstacle();
      this.isTried.set(!!obstacle);
      if (obstacle) await this.notifications.showAlertAceptar('Aviso', obstacle);
      else if (await this.held.exists(this.eventSF().Id)) await this.form().save(this.eventSF());
    });
  }
}
