/*
 * Downloads the volumes of a point of sale and shows them grouped by brand, with products that can
 * be expanded. A change of `accountId` makes the resource load again, and `marcas` derives the
 * groups from its value through `volumesByBrand`. The open state of each brand lives in a signal
 * inside the derived list, not in the response.
 */
import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { AmountCellComponent } from '../../../../../components/basics/tables/amount-cell.component';
import { EmptyRowComponent } from '../../../../../components/basics/tables/empty-row.component';
import { btnSpinnerFormDesplegar } from '../../../../../constants/pictures';
import { ApexService } from '../../../../../services/org/apex.service';
import { WebviewService } from '../../../../../services/screen/webview.service';
import { headings, volumesByBrand, type BrandVolume } from './brand-volumes';

/** "Por marca": the volumes that a point of sale has bought, by brand. */
@Component({
  selector: 'app-volumes-marca',
  templateUrl: 'volumes-marca.component.html',
  styleUrl: 'volumes-marca.component.css',
  imports: [AmountCellComponent, EmptyRowComponent],
  host: { class: 'card table figures', tabindex: '0', role: 'region', 'aria-label': 'Por marca' },
})
export class VolumesMarcaComponent {
  /** Customer code of the point of sale. */
  readonly accountId = input.required<string>();

  private readonly apex = inject(ApexService);
  private readonly webview = inject(WebviewService);

  /**
   * Templates can only read members of the class, so imported constants need a field.
   */
  protected readonly btnSpinnerFormDesplegar = btnSpinnerFormDesplegar;
  protected readonly headings = headings;

  protected readonly volumes = resource({
    params: () => this.accountId(),
    loader: ({ params, abortSignal }) => this.getVolumenMarca(params, abortSignal),
  });
  /**
   * The list is empty while there is no value, as during the download or after a failure. Each new
   * value creates new `open` signals, so all brands are closed again after a reload.
   */
  protected readonly marcas = computed(() =>
    volumesByBrand(this.volumes.value() ?? []).map((brand) => ({ ...brand, open: signal(false) })),
  );

  /** Fetches the volumes. If that fails, it tells the user and returns undefined. */
  private async getVolumenMarca(
    crm: string,
    abortSignal: AbortSignal,
  ): Promise<BrandVolume[] | undefined> {
    // Without a connection no request is sent, and the table gets no value.
    if (!this.webview.isOnline()) return undefined;
    return this.apex.getList(`volumenes/${encodeURIComponent(crm)}/marca`, {
      abortSignal,
      loading: 'Descargando volumen por marca',
      task: { failure: 'Error durante la descarga de volúmenes por marca.' },
      extraParses: 1,
    });
  }
}
