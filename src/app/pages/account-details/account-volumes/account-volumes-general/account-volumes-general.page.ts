import { UpperCasePipe } from '@angular/common';
import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AccountTabsComponent } from '../../../../components/basics/account-tabs/account-tabs.component';
import { AmountCellComponent } from '../../../../components/basics/tables/amount-cell.component';
import { EmptyRowComponent } from '../../../../components/basics/tables/empty-row.component';
import { WhenReadDirective } from '../../../../components/basics/when-read.directive';
import type { Account } from '../../../../models/account';
import { ApexService } from '../../../../services/org/apex.service';
import { WebviewService } from '../../../../services/screen/webview.service';
import { volumeTable, volumeViews, type VolumeAnswer } from './volume-views';
import { VolumesMarcaComponent } from './volumes-marca/volumes-marca.component';
import { VolumesMesComponent } from './volumes-mes/volumes-mes.component';

const tableViews = ['month', 'twelveMonths'] as const;
const noVolumes: VolumeAnswer = { listaWrappers: [], listaWrappersTAM: [] };

/** "Volumen PdV": the volumes that a point of sale has bought, in four views. */
@Component({
  selector: 'page-account-volumes-general',
  templateUrl: 'account-volumes-general.page.html',
  styleUrl: 'account-volumes-general.page.css',
  host: { class: 'full-height' },
  imports: [
    AccountTabsComponent,
    AmountCellComponent,
    EmptyRowComponent,
    TranslatePipe,
    UpperCasePipe,
    VolumesMarcaComponent,
    VolumesMesComponent,
    WhenReadDirective,
  ],
})
export class AccountVolumesGeneralPage {
  readonly account = input.required<Account>();

  private readonly apex = inject(ApexService);
  private readonly webview = inject(WebviewService);
  private readonly translate = inject(TranslateService);

  protected readonly viewNames = [1, 2, 3, 4].map(
    (viewNumber) => this.translate.instant(`volumenes.volumenPdv.ventana${viewNumber}`) as string,
  );
  /** Index of the selected view. */
  protected readonly tabla = signal(0);

  protected readonly volumes = resource({
    params: () => this.account().KX_fld_id__c,
    loader: ({ params, abortSignal }) => this.obtenerVolumenGeneral(params, abortSignal),
  });
  private readonly view = computed(() => tableViews[this.tabla()]);
  protected readonly blocks = computed(() => volumeViews[this.view()]);
  protected readonly table = computed(() =>
    volumeTable(this.volumes.value() ?? noVolumes, this.view()),
  );
  /** Totals of the point of sale. They are "–" while the volumes are unknown. */
  protected readonly totals = computed(() => {
    const { totals } = this.table();
    return this.volumes.value()
      ? totals
      : totals.map(({ text }) => ({ text: text && '–', unit: '' }));
  });

  /** Fetches the volumes. If that fails, it tells the user and returns undefined. */
  private async obtenerVolumenGeneral(
    crm: string,
    abortSignal: AbortSignal,
  ): Promise<VolumeAnswer | undefined> {
    if (!this.webview.isOnline()) return undefined;
    return this.apex.get<VolumeAnswer>(`volumenes/${encodeURIComponent(crm)}/general`, {
      abortSignal,
      loading: 'Descargando volumen general',
      task: { failure: 'Error durante la descarga de volumen general' },
      extraParses: 1,
      title: () => 'Aviso',
      requiredFields: ['listaWrappers', 'listaWrappersTAM'],
    });
  }
}
