import { computed, inject, Injectable, signal } from '@angular/core';
import { AlertAnswer, answerOf, staysOpen, type Alerta } from '../../../models/alert';
import type { PicklistEntry } from '../../../models/picklist';
import { copyOf } from '../../../models/record';
import { AlertasDataService } from '../../../services/data/alertas-data.service';
import { OcultarPicklistValueService } from '../../../services/data/ocultar-picklist-value.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { Drafts } from '../../../services/saving/drafts';
import { FollowUpService, type FollowUp } from '../../../services/saving/follow-up.service';
import { SavingService } from '../../../services/saving/saving.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { withTicked } from '../../../services/utils/lists';
import { connectionFailureOn } from '../../../services/utils/messages';
import { once } from '../../../services/utils/once';
import { withoutHidden } from '../../../services/utils/picklists';
import { AlertClosingService } from '../../../services/visits/alert-closing.service';
import { ActivityWizardService } from '../../visits/add-activity-modal/activity-wizard.service';
import { AlertaConfigModalComponent } from '../alerta-config-modal/alerta-config-modal.component';
import type { AlertRow } from './alert-row';

/** What the user does about an alert. Each way tells him when the org has not accepted it. */
@Injectable({ providedIn: 'root' })
export class AlertAnswersService {
  private readonly alertas = inject(AlertasDataService);
  private readonly closer = inject(AlertClosingService);
  private readonly downloads = inject(DownloadsService);
  private readonly followUps = inject(FollowUpService);
  private readonly loading = inject(LoadingService);
  private readonly hiddenValues = inject(OcultarPicklistValueService);
  private readonly picklists = inject(PicklistsService);
  private readonly notifications = inject(NotificationsService);
  private readonly saving = inject(SavingService);
  private readonly wizard = inject(ActivityWizardService);
  private readonly dates = inject(DateUtilsService);

  private readonly tell = (failure: unknown) =>
    this.notifications.showToast(connectionFailureOn(failure));
  private readonly describe = (id: string) => this.alertas.waitingFor(id);
  /** Answers as the user has written them, which the org has not taken. */
  private readonly refused = new Drafts<Alerta>().describedBy(this.describe);
  /** What is still to be saved of alerts from which a visit was made. */
  private readonly unfinished = new Drafts<{ steps: FollowUp[] }>().describedBy(this.describe);
  /** The answer that closes them is on its way. */
  private readonly closing = signal<ReadonlySet<Alerta>>(new Set());
  /** The alerts with which the user is done, on whatever screen. One whose answer the org refuses is open again. */
  readonly done = computed(() =>
    withTicked(this.closing(), this.alertas.getAlertasCerradas(), true),
  );

  /** Lets the user choose an answer, and write a comment. */
  showModal(alerta: Alerta): Promise<void> {
    return this.unlessDone(alerta, async () => {
      if (!(await this.downloads.need('picklists', 'ocultarPicklistValue'))) return;
      const form = await this.notifications.openModal(AlertaConfigModalComponent, {
        alerta: Object.assign(copyOf(alerta), this.refused.of(alerta.Id)),
        values: this.answersTo(alerta),
        valor: this.picklists.of(this.alertas.apiName, 'Velmo_fld_ResultadoNPS__c')(),
        save: async (answered) => {
          const accepted = await this.send(alerta, answered);
          if (!accepted) this.refused.note(alerta.Id, typedIn(answered));
          return accepted;
        },
      });
      if (form?.canceled) {
        this.refused.forget(alerta.Id);
        this.saving.giveUp(this.alertas, alerta);
      }
    });
  }

  alertaRevisada(alerta: Alerta): Promise<void> {
    const reviewed = { Velmo_fld_seleccionarRespuesta__c: AlertAnswer.Reviewed };
    return this.unlessDone(alerta, () =>
      this.send(alerta, Object.assign(copyOf(alerta), reviewed)),
    );
  }

  /** Without a day the alert is not put off any more. */
  async posponer(alerta: Alerta, day: string): Promise<void> {
    const changes = { Velmo_fld_posponerA__c: this.dates.getDayFromSFDate(day) };
    await this.saving.update(this.alertas, alerta, changes, this.tell, { isStep: true });
  }

  /** Plans a visit, which answers the alert. Where there is one already, the alert is only closed. */
  createVisit({ alerta, pdv }: AlertRow): Promise<void> {
    return this.unlessDone(alerta, async () => {
      if (this.hasVisit(alerta)) await this.finish(alerta);
      else if (!pdv)
        await this.notifications.showAlertAceptar(
          'Fallo al crear la visita',
          'No se pueden crear visitas si no tienes asignado el PdV',
        );
      else if (!(await this.leaveIfTaken(alerta))) await this.plan(alerta);
    });
  }

  /** A visit was made from the alert, which is still open in the org. */
  hasVisit({ Id }: Alerta): boolean {
    return this.unfinished.has(Id);
  }

  /** The org has not taken what the user has decided about it. */
  isRefused({ Id }: Alerta): boolean {
    return this.refused.has(Id) || !!this.alertas.find(Id)?.__local__;
  }

  private async plan(alerta: Alerta): Promise<void> {
    const visit = await this.wizard.planFromAlert(alerta);
    const steps = this.followUps.declined;
    if (visit && steps.length && alerta.Velmo_fld_alertaActiva__c)
      this.unfinished.note(alerta.Id, { steps });
  }

  private async finish({ Id }: Alerta): Promise<void> {
    const { steps = [] } = this.unfinished.of(Id);
    if (await this.followUps.save('Guardando…', steps)) this.unfinished.forget(Id);
    else this.unfinished.note(Id, { steps: this.followUps.declined });
  }

  /** Nobody waits long for it: the org is asked again before the alert is answered. */
  private leaveIfTaken(alerta: Alerta): Promise<boolean> {
    const check = this.closer.leaveIfTaken(alerta).catch(() => false);
    const patience = new Promise<false>((resolve) => setTimeout(resolve, 3000, false));
    return this.loading.during('Abriendo alerta…', () => Promise.race([check, patience]));
  }

  /** A hurried user taps twice, also on an alert that is done. */
  private async unlessDone(alerta: Alerta, work: () => Promise<unknown>): Promise<void> {
    if (!this.done().has(alerta)) await once(alerta, work);
  }

  /** Those that the org has for this type of alert, and does not hide. */
  private answersTo({ Velmo_fld_tipo__c: type }: Alerta): PicklistEntry[] {
    const object = this.alertas.apiName;
    const hidden = this.hiddenValues
      .getHidePicklistValues('Velmo_fld_objeto__c', object)
      .filter(
        (row) =>
          row['Velmo_fld_campoMaestro__c'] === 'Velmo_fld_tipo__c' &&
          row['Velmo_fld_valorCampoMaestro__c'] === type,
      );
    const answers = this.picklists.of(object, 'Velmo_fld_seleccionarRespuesta__c', () => type);
    return withoutHidden(answers(), hidden);
  }

  /** Tells whether the org has the answer, or that of somebody else. */
  private async send(alerta: Alerta, answered: Alerta): Promise<boolean> {
    this.noteClosing(alerta, !staysOpen(answered));
    const accepted = await this.closer.answer(alerta, answerOf(answered), this.tell);
    this.noteClosing(alerta, false);
    if (accepted) {
      this.refused.forget(alerta.Id);
      this.unfinished.forget(alerta.Id);
    }
    return accepted;
  }

  private noteClosing(alerta: Alerta, isClosing: boolean): void {
    this.closing.update((closing) => withTicked(closing, [alerta], isClosing));
  }
}

/** What the form of an answer holds. */
const typedIn = ({
  Velmo_fld_seleccionarRespuesta__c,
  Velmo_fld_comentariosRespuesta__c,
  Velmo_fld_ResultadoNPS__c,
}: Alerta): Partial<Alerta> => ({
  Velmo_fld_seleccionarRespuesta__c,
  Velmo_fld_comentariosRespuesta__c,
  Velmo_fld_ResultadoNPS__c,
});
