import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton, IonContent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { AlertsFilterComponent } from '../../components/alerts/alerts-filter/alerts-filter.component';
import { selectableOptions } from '../../components/basics/inputs/select-input/select-option';
import { PageHeaderComponent } from '../../components/basics/page-header/page-header.component';
import { RetryComponent } from '../../components/basics/retry.component';
import { ListEndComponent } from '../../components/basics/tables/list-end.component';
import { RenderedRows } from '../../components/basics/tables/rendered-rows';
import { WhenReadDirective } from '../../components/basics/when-read.directive';
import { iconCruzBlanca } from '../../constants/pictures';
import type { Case } from '../../models/support-case';
import { CaseDataService } from '../../services/data/case-data.service';
import { EnlaceDataService } from '../../services/data/enlace-data.service';
import { lookup } from '../../services/data/lookup';
import { OcultarPicklistValueService } from '../../services/data/ocultar-picklist-value.service';
import { DownloadsService } from '../../services/org/downloads.service';
import { PicklistsService } from '../../services/org/picklists.service';
import { NotificationsService } from '../../services/screen/notifications.service';
import { PagesService } from '../../services/screen/pages.service';
import { ScreensService } from '../../services/screen/screens.service';
import { brokenLinkMessage, WebviewService } from '../../services/screen/webview.service';
import { DateUtilsService } from '../../services/utils/date-utils.service';
import { failedRequestMessage } from '../../services/utils/messages';
import { once } from '../../services/utils/once';
import { getLabelByPicklistValue, withoutHidden } from '../../services/utils/picklists';
import { ModalSoporteComponent } from './modal-soporte/modal-soporte.component';
import { segments, toolOf } from './support-tools';
import { ToolRequestsService } from './tool-requests.service';

/** Page "Petición de Soporte": the user's requests to the service desk. */
@Component({
  selector: 'page-torre-control',
  templateUrl: 'torre-control.page.html',
  styleUrl: 'torre-control.page.css',
  imports: [
    AlertsFilterComponent,
    IonButton,
    IonContent,
    ListEndComponent,
    PageHeaderComponent,
    RetryComponent,
    TranslatePipe,
    WhenReadDirective,
  ],
})
export class TorreControlPage {
  protected readonly dates = inject(DateUtilsService);
  private readonly caseStore = inject(CaseDataService);
  private readonly downloads = inject(DownloadsService);
  private readonly hidden = inject(OcultarPicklistValueService);
  private readonly links = inject(EnlaceDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly pages = inject(PagesService);
  private readonly picklists = inject(PicklistsService);
  private readonly screens = inject(ScreensService);
  private readonly toolRequests = inject(ToolRequestsService);
  private readonly webview = inject(WebviewService);

  protected readonly iconCruzBlanca = iconCruzBlanca;
  protected readonly filterCategories = segments;
  protected readonly segment = signal(segments[0]);
  /**
   * Whether the latest refresh of the list of support requests has failed. The list may then lack recent
   * ones.
   */
  protected readonly isOutdated = signal(false);
  /**
   * Number of running downloads of the list of support requests. During a download, a text on the page
   * replaces the list. A loading indicator would appear on the wrong page, because most downloads start
   * before the user has left the form for a new support request.
   */
  protected readonly downloadsInProgress = signal(0);

  private readonly cases = lookup(() =>
    this.caseStore.getCases().filter(({ Status }) => this.segment().states.includes(Status ?? '')),
  );
  protected readonly renderedRows = new RenderedRows(this.cases, { source: this.segment });

  private readonly statusPickList = this.picklists.of('Case', 'Status');
  private readonly groups = this.picklists.of('Case', 'Velmo_fld_grupo__c');
  private readonly grupoPickList = computed(() =>
    withoutHidden(
      this.groups(),
      this.hidden.getHidePicklistValues('Velmo_fld_campoHijo__c', 'Velmo_fld_grupo__c'),
    ),
  );

  constructor() {
    this.caseStore.refreshCases
      .pipe(filter(Boolean), takeUntilDestroyed())
      .subscribe(() => void this.refresh());
  }

  protected async refresh(): Promise<void> {
    const previousSegment = this.segment();
    this.downloadsInProgress.update((count) => count + 1);
    try {
      await this.caseStore.downloadCases();
      this.caseStore.refreshCases.next(false);
      this.isOutdated.set(false);
      // Select the filter that includes new support requests, unless the user has selected another filter
      // during the download.
      if (this.segment() === previousSegment) this.segment.set(segments[0]);
    } catch (error) {
      console.error(error);
      // If the list of support requests was never downloaded, `*whenRead` already shows an error message in
      // its place.
      this.isOutdated.set(this.downloads.isComplete('case'));
      if (!this.pages.hasLeftPage)
        void this.notifications.showToast(failedRequestMessage('actualizar los casos', error));
    } finally {
      this.downloadsInProgress.update((count) => count - 1);
    }
  }

  protected changeFilters(key: number | string): void {
    this.segment.set(segments.find((segment) => segment.key === key)!);
  }

  /**
   * Lets the user select the group for a new support request. Then opens the form or, for some groups, the
   * external system.
   */
  protected openModal(): Promise<void> {
    return once(this, async () => {
      if (!(await this.downloads.ensureComplete('picklists', 'ocultarPicklistValue'))) return;
      const group = await this.notifications.openModal(
        ModalSoporteComponent,
        { values: selectableOptions(this.grupoPickList()) },
        { isReadOnly: true },
      );
      if (!group) return;
      const tool = toolOf(group.value);
      if (tool) await this.toolRequests.start(tool);
      else this.screens.openSupportRequest(group.value);
    });
  }

  protected captionOf({ Velmo_fld_grupo__c: group }: Case): string {
    return toolOf(group)?.caption ?? 'Ver detalle';
  }

  protected async openWebView({ Id = '', Velmo_fld_grupo__c: group }: Case): Promise<void> {
    if (!(await this.downloads.ensureComplete('enlaces'))) return;
    const tool = toolOf(group);
    const url = this.links.getEnlaceByName(tool?.requestsLink ?? 'verDetalleCaso');
    if (url) void this.webview.openSafari(tool ? url : url + Id);
    else void this.notifications.showToast(brokenLinkMessage);
  }

  protected getStatus({ Status }: Case): string {
    return getLabelByPicklistValue(Status ?? '', this.statusPickList());
  }

  protected getGrupo({ Velmo_fld_grupo__c: group = '' }: Case): string {
    return getLabelByPicklistValue(group, this.grupoPickList());
  }
}
