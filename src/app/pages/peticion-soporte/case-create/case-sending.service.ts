import { inject, Injectable } from '@angular/core';
import { HttpFailure } from '../../../device/native-http';
import { CaseDataService } from '../../../services/data/case-data.service';
import { ApexService, isRefused } from '../../../services/org/apex.service';
import { HttpService } from '../../../services/org/http.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { Stores } from '../../../services/screen/stores';
import { isSessionOver, reasonOf, withReason } from '../../../services/utils/messages';
import { soqlText } from '../../../services/utils/soql-text';
import { BegunCases } from './begun-cases';
import { bodyOf, type CaseDraft } from './case-rules';

/** Milliseconds. Putting large files into one text keeps the tablet busy: the user is to see before that it sends. */
const beforeSending = 1000;
/** The org gets it to file the request, which the list that is read next has to show. */
const afterAnswer = 2000;

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/** Sends what the user has written for a group, with its files, in one call. */
@Injectable({ providedIn: 'root' })
export class CaseSendingService {
  private readonly apex = inject(ApexService);
  private readonly begun = inject(BegunCases);
  private readonly cases = inject(CaseDataService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly inSaving = inject(Stores).inSaving;

  /** Those on their way. Who has left the form finds it again as long as that lasts. */
  private readonly sendings = new WeakMap<CaseDraft, Promise<CaseDraft>>();

  /** Gives whether the org has it. If not, the user has been told, and can send the same again. */
  async send(group: string): Promise<boolean> {
    const request = this.begun.of(group);
    // With its pauses: who signs out meanwhile waits for all of it.
    this.inSaving.add(request);
    try {
      const held = await this.loading.during('Subiendo ...', () => {
        const sending = this.sendings.get(request) ?? this.deliver(group, request);
        this.sendings.set(request, sending);
        return sending;
      });
      if (this.begun.has(group) && this.begun.of(group) !== held)
        return await this.tellOvertaken(group);
      this.begun.end(group);
      return true;
    } catch (error) {
      console.error(error);
      const isTooLarge =
        request.files?.length &&
        error instanceof HttpFailure &&
        !isSessionOver(error) &&
        !reasonOf(error);
      const cause = isTooLarge ? ' por tamaño de los ficheros' : '';
      await this.notifications.showToast(
        withReason(`Error en la llamada al servicio${cause}.`, error),
      );
      return false;
    } finally {
      this.sendings.delete(request);
      this.inSaving.delete(request);
    }
  }

  /** Gives the request as the org has it: an earlier try may have arrived, although its answer was lost. */
  private async deliver(group: string, request: CaseDraft): Promise<CaseDraft> {
    const former = this.begun.inDoubt.get(group);
    if (former && (await this.isInOrg(former))) return former;
    await pause(beforeSending);
    this.begun.inDoubt.set(group, request);
    try {
      const answer = await this.http.postApexRest('FileToCase', bodyOf(request));
      await pause(afterAnswer);
      this.apex.read(answer);
    } catch (error) {
      if (isRefused(error)) this.begun.inDoubt.delete(group);
      if (isRefused(error) || !(await this.isInOrg(request).catch(() => false))) throw error;
    }
    return request;
  }

  private async isInOrg({ Velmo_fld_idVelmo__c: key = '' }: CaseDraft): Promise<boolean> {
    const rows = await this.http.getAll(
      `SELECT Id FROM Case WHERE Velmo_fld_idVelmo__c = ${soqlText(key)}`,
    );
    return !!rows.length;
  }

  private async tellOvertaken(group: string): Promise<false> {
    this.begun.beginAnother(group);
    await this.notifications.showAlertAceptar(
      'Aviso',
      'La petición ya había llegado, pero sin sus últimos cambios. Si pulsa «Enviar» de nuevo, se creará otra petición con ellos.',
    );
    this.cases.refreshCases.next(true);
    return false;
  }
}
