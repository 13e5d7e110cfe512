import { inject, Injectable } from '@angular/core';
import { Begun } from '../../services/begun';
import { EnlaceDataService } from '../../services/data/enlace-data.service';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { HttpService } from '../../services/http.service';
import { LoadingService } from '../../services/loading.service';
import { NotificationsService } from '../../services/notifications.service';
import { generateLocalId } from '../../services/utils/local-id';
import { connectionFailure } from '../../services/utils/messages';
import { notOpened, WebviewService } from '../../services/webview.service';
import type { SupportTool } from './support-tools';

/** Begins requests that are written outside the org, which only notes that there is one. */
@Injectable({ providedIn: 'root' })
export class ToolRequestsService {
  private readonly http = inject(HttpService);
  private readonly links = inject(EnlaceDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly webview = inject(WebviewService);

  /** The keys of those whose answer was lost, by which the org knows them again. */
  private readonly begun = new Begun<string>();

  /** The tool opens as soon as the org has answered, whatever it says. */
  async begin(tool: SupportTool): Promise<void> {
    const url = this.links.getEnlaceByName(tool.newRequest);
    const type = this.recordTypes.getRecordTypeByDeveloperName('Velmo_rt_ZOLK', 'Case');
    if (!url || !type?.Id) void this.notifications.showToast(notOpened);
    else if (await this.note(tool, type.Id)) await this.webview.openSafari(url);
  }

  private async note(tool: SupportTool, recordType: string): Promise<boolean> {
    const { Status: status, Velmo_fld_grupo__c: grupo } = tool;
    const idVelmo = this.begun.of(grupo, generateLocalId);
    try {
      const answer = await this.loading.during('Abriendo enlace...', () =>
        this.http.postApexRest('FileToCase', { file: [], recordType, status, grupo, idVelmo }),
      );
      if (!answer) throw new Error('The org has not answered');
      this.begun.end(grupo);
      return true;
    } catch (error) {
      console.error(error);
      void this.notifications.showToast(connectionFailure);
      return false;
    }
  }
}
