import { inject, Injectable } from '@angular/core';
import { EnlaceDataService } from '../../services/data/enlace-data.service';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { DownloadsService } from '../../services/org/downloads.service';
import { HttpService } from '../../services/org/http.service';
import { NewRecordDrafts } from '../../services/saving/new-record-drafts';
import { LoadingService } from '../../services/screen/loading.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { brokenLinkMessage, WebviewService } from '../../services/screen/webview.service';
import { generateLocalId } from '../../services/utils/local-id';
import { reasonOrConnectionFailure } from '../../services/utils/messages';
import type { SupportTool } from './support-tools';

/**
 * Opens external systems in which the user writes a support request. Before that, creates a short record in
 * the org, so that the org knows about the support request.
 */
@Injectable({ providedIn: 'root' })
export class ToolRequestsService {
  private readonly downloads = inject(DownloadsService);
  private readonly http = inject(HttpService);
  private readonly links = inject(EnlaceDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly webview = inject(WebviewService);

  /**
   * Support requests whose external system has not opened yet, by group. If the org's response is lost, the
   * next attempt sends the same key, so that the org creates no duplicate. If the org has responded, but the
   * browser has blocked the new window, the next attempt only opens the window.
   */
  private readonly startedRequests = new NewRecordDrafts<{ key: string; isAnswered: boolean }>();

  /**
   * Records a new support request in the org, and opens the external system for it. The external system opens
   * after every successful HTTP response that isn't empty, even if its code means a rejection.
   */
  async start(tool: SupportTool): Promise<void> {
    if (!(await this.downloads.ensureComplete('enlaces'))) return;
    const url = this.links.getEnlaceByName(tool.newRequestLink);
    const type = this.recordTypes.getRecordTypeByDeveloperName('Velmo_rt_ZOLK', 'Case');
    if (!url || !type?.Id) void this.notifications.showToast(brokenLinkMessage);
    else if ((await this.recordRequest(tool, type.Id)) && (await this.webview.openSafari(url)))
      this.startedRequests.end(tool.Velmo_fld_grupo__c);
  }

  private async recordRequest(tool: SupportTool, recordType: string): Promise<boolean> {
    const { Status: status, Velmo_fld_grupo__c: grupo } = tool;
    const request = this.startedRequests.of(grupo, () => ({
      key: generateLocalId(),
      isAnswered: false,
    }));
    if (request.isAnswered) return true;
    const body = { file: [], recordType, status, grupo, idVelmo: request.key };
    try {
      const answer = await this.loading.during('Abriendo enlace...', () =>
        this.http.postApexRest('FileToCase', body),
      );
      if (!answer) throw new Error('The answer is empty');
      return (request.isAnswered = true);
    } catch (error) {
      console.error(error);
      void this.notifications.showToast(reasonOrConnectionFailure(error));
      return false;
    }
  }
}
