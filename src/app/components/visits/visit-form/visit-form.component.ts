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
import type { VisitFormService } from '../../../services/visits/visit-form.service';
import { RetryComponent } from '../../basics/retry.component';
import { VisitReportComponent, type ReportButton } from '../visit-report/visit-report.component';

/**
 * Frame of a form about a visit, such as its checklist. It loads the saved answers, and has buttons for
 * saving the form and opening its report. The parent component provides the questions as projected content.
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
  /** Buttons for the form's report, in their order on the screen. */
  readonly reportButtons = input.required<ReportButton[]>();
  readonly hasReport = input.required<boolean>();
  /** Message that explains why the form can't be saved, or undefined if it can. */
  readonly validationError = input.required<string | undefined>();
  /** Whether the user has tried to save an incomplete form. From then on, missing answers are marked. */
  readonly hasTriedToSave = signal(false);

  private readonly notifications = inject(NotificationsService);

  protected readonly isPlanned = computed(() => isPlanned(this.eventSF()));

  ngOnInit(): void {
    void this.load();
  }

  /**
   * Discards unsaved answers when the user leaves the form of a closed visit, because they can't be saved any
   * more.
   */
  ngOnDestroy(): void {
    if (!this.isPlanned()) this.form().forget(this.eventSF().Id);
  }

  protected load(): Promise<void> {
    return this.form().load(this.eventSF().Id);
  }

  protected async save(): Promise<void> {
    await once(this, async () => {
      const validationError = this.validationError();
      this.hasTriedToSave.set(!!validationError);
      if (validationError) await this.notifications.showAlertAceptar('Aviso', validationError);
      else await this.form().save(this.eventSF());
    });
  }
}
