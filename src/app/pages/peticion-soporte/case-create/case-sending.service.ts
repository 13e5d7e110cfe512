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
import {
  lostResponseTimeout,
  repeatedSaveTimeout,
  withTimeout,
} from '../../../services/utils/with-timeout';
import { CaseDrafts } from './case-drafts';
import { bodyOf, type CaseDraft } from './case-rules';

/**
 * Pause before a support request is sent, in milliseconds. The loading indicator needs this time to appear.
 * After that, encoding large files can block the screen for a while.
 */
const pauseBeforeSending = 1000;
/**
 * Pause after the org's response to a new support request, in milliseconds. Only after this time does the
 * org's list of support requests contain the new one.
 */
const pauseAfterResponse = 2000;

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/** Sends the drafts of support requests, with their files. */
@Injectable({ providedIn: 'root' })
export class CaseSendingService {
  private readonly apex = inject(ApexService);
  private readonly drafts = inject(CaseDrafts);
  private readonly cases = inject(CaseDataService);
  private readonly http = inject(HttpService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);

  /**
   * Running HTTP requests, by the draft that they send. If the user reopens the form and sends the same draft
   * again, Velmo waits for the running HTTP request instead of starting another one.
   */
  private readonly requestsInProgress = new WeakMap<CaseDraft, Promise<CaseDraft>>();

  /**
   * Sends the draft of the support request for a group, such as prices. Returns whether the org has accepted
   * it. If not, tells the user, who can then try again.
   */
  send(group: string): Promise<boolean> {
    return this.stores.whileSaving(() => this.sendDraft(group));
  }

  private async sendDraft(group: string): Promise<boolean> {
    const request = this.drafts.of(group);
    try {
      const storedRequest = await this.loading.during('Subiendo ...', () => {
        const delivery = this.requestsInProgress.get(request) ?? this.deliver(group, request);
        this.requestsInProgress.set(request, delivery);
        return delivery;
      });
      if (this.drafts.has(group) && this.drafts.of(group) !== storedRequest)
        return await this.reportOutdatedRequest(group);
      this.drafts.end(group);
      return true;
    } catch (error) {
      console.error(error);
      // Without a response of the org, the status is 0.
      const isTooLarge =
        request.files?.length &&
        error instanceof HttpFailure &&
        error.status &&
        !isSessionOver(error) &&
        !reasonOf(error);
      const cause = isTooLarge ? ' por tamaño de los ficheros' : '';
      await this.notifications.showToast(
        withReason(`Error en la llamada al servicio${cause}.`, error),
      );
      return false;
    } finally {
      this.requestsInProgress.delete(request);
    }
  }

  /**
   * Sends the draft of a support request, and returns the draft that the org has accepted. This can be an
   * earlier one: if the org has accepted it, but its response was lost, returns that draft and sends nothing.
   */
  private async deliver(group: string, request: CaseDraft): Promise<CaseDraft> {
    const previousRequest = this.drafts.lostResponses.get(group);
    if (previousRequest && (await this.isInOrg(previousRequest, repeatedSaveTimeout)))
      return previousRequest;
    await pause(pauseBeforeSending);
    this.drafts.lostResponses.set(group, request);
    try {
      const answer = await this.http.postApexRest('FileToCase', bodyOf(request));
      await pause(pauseAfterResponse);
      this.apex.read(answer);
    } catch (error) {
      if (isRefused(error)) this.drafts.lostResponses.delete(group);
      if (isRefused(error) || !(await this.isInOrg(request).catch(() => false))) throw error;
    }
    return request;
  }

  private async isInOrg(
    { Velmo_fld_idVelmo__c: key = '' }: CaseDraft,
    timeout = lostResponseTimeout,
  ): Promise<boolean> {
    const rows = await withTimeout(
      this.http.getAll(`SELECT Id FROM Case WHERE Velmo_fld_idVelmo__c = ${soqlText(key)}`),
      timeout,
    );
    return !!rows.length;
  }

  private async reportOutdatedRequest(group: string): Promise<false> {
    this.drafts.startNewRequest(group);
    await this.notifications.showAlertAceptar(
      'Aviso',
      'La petición ya había llegado, pero sin sus últimos cambios. Si pulsa «Enviar» de nuevo, se creará otra petición con ellos.',
    );
    this.cases.refreshCases.next(true);
    return false;
  }
}
