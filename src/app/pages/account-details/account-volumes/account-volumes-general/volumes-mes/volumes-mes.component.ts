import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { SelectInputPoliticaComponent } from '../../../../../components/basics/inputs/select-input/select-input.component';
import { optionsOf } from '../../../../../components/basics/inputs/select-input/select-option';
import { RetryComponent } from '../../../../../components/basics/retry.component';
import { AmountCellComponent } from '../../../../../components/basics/tables/amount-cell.component';
import { JerarquiaMaterialesDataService } from '../../../../../services/data/jerarquia-materiales-data.service';
import { ApexService } from '../../../../../services/org/apex.service';
import { WebviewService } from '../../../../../services/screen/webview.service';
import { DateUtilsService } from '../../../../../services/utils/date-utils.service';
import { monthCells, monthTotals, type MonthVolume } from './month-volumes';

/** "Por mes": the volumes of a brand that a point of sale has bought, by month. */
@Component({
  selector: 'app-volumes-mes',
  templateUrl: 'volumes-mes.component.html',
  styleUrl: 'volumes-mes.component.css',
  imports: [AmountCellComponent, RetryComponent, SelectInputPoliticaComponent],
})
export class VolumesMesComponent {
  /** Customer code of the point of sale. */
  readonly accountId = input.required<string>();

  private readonly apex = inject(ApexService);
  private readonly dates = inject(DateUtilsService);
  private readonly materials = inject(JerarquiaMaterialesDataService);
  private readonly webview = inject(WebviewService);

  /** ID of the selected pack. The name would not be enough, because several packs can have the same name. */
  protected readonly envase = signal('');
  protected readonly marca = signal('');
  protected readonly pickListTipoEnvase = computed(() =>
    this.materials
      .getJerarquiaMaterialesEnvasePropio()
      .map(({ Id, KX_fld_nombre__c }) => ({ value: Id, label: KX_fld_nombre__c })),
  );
  protected readonly pickListMarca = computed(() => {
    const brands = this.materials.getJerarquiaMaterialesMarcaPropioByEnvase(this.envase());
    return optionsOf(...new Set(brands.map(({ KX_fld_nombre__c }) => KX_fld_nombre__c)));
  });

  /** Volumes by month from the latest response. They are cleared when the user selects another pack. */
  protected readonly listMes = signal<{ name: string; cells: string[] }[]>([]);
  /** Totals of the latest response. They stay on screen until the next response arrives. */
  protected readonly totals = signal(['–', '–', '–', '–']);

  /** Whether the volumes of the selected brand could be loaded. */
  protected readonly download = resource({
    params: () => this.marca() || undefined,
    loader: ({ params, abortSignal }) => this.getVolumenMes(params, abortSignal),
  });

  protected changeTipoEnvase(envase: string): void {
    this.envase.set(envase);
    this.marca.set('');
    this.listMes.set([]);
  }

  private async getVolumenMes(marca: string, abortSignal: AbortSignal): Promise<boolean> {
    if (!this.webview.isOnline()) return false;
    const { KX_fld_nombre__c } = this.materials.getJerarquiaMaterialesById(this.envase())!;
    const names = [marca, KX_fld_nombre__c, this.accountId()].map(encodeURIComponent);
    const months = await this.apex.getList<MonthVolume>(`volumenes/${names.join('/')}/pormes`, {
      abortSignal,
      loading: 'Descargando volumen por mes',
      task: { failure: 'Error durante la descarga de volúmenes por mes.' },
      extraParses: 1,
    });
    if (!months) return false;
    this.listMes.set(
      months.map((month) => ({
        name: this.dates.getMonthName(Number(month.mes) - 1),
        cells: monthCells(month),
      })),
    );
    this.totals.set(monthTotals(months));
    return true;
  }
}
