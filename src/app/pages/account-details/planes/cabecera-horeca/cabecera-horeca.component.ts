import { Component, computed, inject, input, output, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import {
  headerOf,
  type ObjetoHorecaCabecera,
  type SalidaServicioHoreca,
} from '../../../../services/trade/trade-answers';
import { AccountDetailsService } from '../../account-details.service';

/**
 * Data about a PH1 that the header shows, such as its tax number. `key` is the translation key of the
 * caption.
 */
const fields: { key: string; value: keyof ObjetoHorecaCabecera }[] = [
  { key: 'cif', value: 'cif' },
  { key: 'razonSocial', value: 'razonSocial' },
  { key: 'infoBloqueo', value: 'infoBloqueo' },
  { key: 'infoEstructura', value: 'infoEstructura' },
  { key: 'motivoBloqueo', value: 'motivoBloqueo' },
  { key: 'motivoBloqueoGc', value: 'motivoBloqueoGC' },
];

/**
 * Header of the trade-marketing plans tab. The user selects a PH1, which is the code of the point of sale in
 * the trade-marketing service, and sees its data.
 */
@Component({
  selector: 'app-cabecera-horeca',
  templateUrl: 'cabecera-horeca.component.html',
  styleUrl: 'cabecera-horeca.component.css',
  imports: [SelectInputComponent, TranslatePipe],
})
export class CabeceraHorecaComponent<Respuesta extends SalidaServicioHoreca> {
  /** Data of the PH1 whose plans or requests the tab shows. */
  readonly objetoSalidaHoreca = input.required<ObjetoHorecaCabecera>();
  /**
   * Fetches the data that the tab currently shows: the plans of a PH1, or its requests to trade marketing.
   */
  readonly fetchResponse =
    input.required<(ph1: string, abortSignal: AbortSignal) => Promise<Respuesta | undefined>>();
  /** Emits when the data of a newly selected PH1 has arrived. */
  readonly ph1Emit = output<{ cabecera: ObjetoHorecaCabecera; respuesta: Respuesta }>();

  protected readonly ph1Select = inject(AccountDetailsService).ph1Selected;
  protected readonly fields = fields;

  private readonly selection = signal<{ ph1: string } | undefined>(undefined);
  private readonly download = resource({
    params: () => this.selection(),
    loader: ({ params, abortSignal }) => this.llamarHoreca(params.ph1, abortSignal),
  });
  /**
   * Data that the header shows. After the user has selected another PH1, the header shows only its code until
   * its data has arrived. If the download fails, the header shows the previous PH1 again.
   */
  protected readonly displayedHeader = computed<ObjetoHorecaCabecera>(() =>
    this.download.isLoading() ? this.selection()! : this.objetoSalidaHoreca(),
  );

  protected selectPh1(ph1: string): void {
    this.selection.set({ ph1 });
  }

  private async llamarHoreca(ph1: string, abortSignal: AbortSignal): Promise<void> {
    const respuesta = await this.fetchResponse()(ph1, abortSignal);
    if (respuesta && !abortSignal.aborted)
      this.ph1Emit.emit({ cabecera: headerOf(ph1, respuesta), respuesta });
  }
}
