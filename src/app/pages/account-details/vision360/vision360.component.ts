import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { AccountTabsComponent } from '../../../components/basics/account-tabs/account-tabs.component';
import { ChartComponent } from '../../../components/basics/chart/chart.component';
import { RingComponent } from '../../../components/basics/chart/ring.component';
import { RetryComponent } from '../../../components/basics/retry.component';
import { TrendComponent } from '../../../components/basics/trend.component';
import type { Account } from '../../../models/account';
import { ApexService, errorWithCode } from '../../../services/org/apex.service';
import { DateUtilsService } from '../../../services/utils/date-utils.service';
import { decimalAdjust2 } from '../../../services/utils/numbers';
import { withUnit, formatFigures, type Figures } from './figures';
import { LitresComponent } from './litres.component';
import { formats, highestValue, monthSeries, type MonthVolumes } from './month-series';
import { Vision360ActionsComponent } from './vision360-actions/vision360-actions.component';

/**
 * "Visión global" tab: sales volumes and assortment compliance of a point of sale, and buttons for frequent
 * actions.
 */
@Component({
  selector: 'vision-360',
  templateUrl: 'vision360.component.html',
  styleUrl: 'vision360.component.css',
  imports: [
    AccountTabsComponent,
    ChartComponent,
    LitresComponent,
    RetryComponent,
    RingComponent,
    TrendComponent,
    Vision360ActionsComponent,
  ],
})
export class Vision360Component {
  readonly account = input.required<Account>();

  private readonly apex = inject(ApexService);
  private readonly dates = inject(DateUtilsService);

  protected readonly kpi = resource({
    params: () => this.account().Id,
    loader: ({ params, abortSignal }) => this.getKPI(params, abortSignal),
  });
  private readonly response = computed(() => this.kpi.value() ?? undefined);
  protected readonly hasFailed = computed(() => this.kpi.value() === null);

  protected readonly formatVolume = decimalAdjust2;
  protected readonly withUnit = withUnit;
  protected readonly figures = computed(() => formatFigures(this.response() ?? {}, this.dates));
  protected readonly tasaFuga = computed(() => this.account().KX_fld_tasadeFuga__c);

  protected readonly months = Array.from({ length: 12 }, (_, month) =>
    this.dates.dameNombreMesAbreviado(month),
  );
  protected readonly formats = formats;
  /** Index of the pack format that the second chart shows. */
  protected readonly formatIndex = signal(0);
  protected readonly totalSeries = computed(() => monthSeries(this.response() ?? {}, 'total'));
  protected readonly formatSeries = computed(() =>
    monthSeries(this.response() ?? {}, formats[this.formatIndex()]),
  );
  /**
   * Highest monthly volume of all pack formats together. Both charts end at this volume, so that they have
   * the same scale.
   */
  protected readonly highestVolume = computed(() => highestValue(this.totalSeries()));
  protected readonly emptyChartMessage = computed(() => {
    if (this.hasFailed()) return 'No se han podido descargar los volúmenes.';
    return this.response() ? 'No hay datos de estos meses.' : 'Descargando los volúmenes…';
  });

  /**
   * Fetches the figures of the point of sale. Tells the user about a failure, and then resolves with null.
   */
  private async getKPI(
    id: string,
    abortSignal: AbortSignal,
  ): Promise<(Figures & MonthVolumes) | null> {
    const response = await this.apex.get<Figures & MonthVolumes>(`vision360/${id}`, {
      abortSignal,
      loading: 'Descargando informacion Visión Global',
      task: 'obtener las cifras de la cuenta',
      extraParses: 1,
      title: errorWithCode,
    });
    return response ?? null;
  }
}
