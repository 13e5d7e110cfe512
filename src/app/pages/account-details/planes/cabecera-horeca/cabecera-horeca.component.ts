import { Component, computed, inject, input, output, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import {
  headerOf,
  type ObjetoHorecaCabecera,
  type SalidaServicioHoreca,
} from '../../../../services/trade/trade-answers';
import { AccountDetailsService } from '../../account-details.service';

/** Displayed values of a PH1. `key` is the translation key of the caption. */
const fields: { key: string; value: keyof ObjetoHorecaCabecera }[] = [
  { key: 'cif', value: 'cif' },
  { key: 'razonSocial', value: 'razonSocial' },
  { key: 'infoBloqueo', value: 'infoBloqueo' },
  { key: 'infoEstructura', value: 'infoEstructura' },
  { key: 'motivoBloqueo', value: 'motivoBloqueo' },
  { key: 'motivoBloqueoGc', value: 'motivoBloqueoGC' },
];

/** Header of the plans tab: selects a PH1 (customer code for trade marketing) and shows its data. */
@Component({
  selector: 'app-cabecera-horeca',
  templateUrl: 'cabecera-horeca.component.html',
  styleUrl: 'cabecera-horeca.component.css',
  imports: [SelectInputComponent, TranslatePipe],
})
export class CabeceraHorecaComponent<Respuesta extends SalidaServicioHoreca> {
  /** Header data of the PH1 that the tab shows. */
  readonly objetoSalidaHoreca = input.required<ObjetoHorecaCabecera>();
  /** Fetches the plans or requests of a PH1, depending on the current view. */
  readonly fetchResponse =
    input.required<(ph1: string, abortSignal: AbortSignal) => Promise<Respuesta | undefined>>();
  /** Emits after the user has selected a PH1 and its data has arrived. */
  readonly ph1Emit = output<{ cabecera: ObjetoHorecaCabecera; respuesta: Respuesta }>();

  protected readonly ph1Select = inject(AccountDetailsService).ph1Selected;
  protected readonly fields = fields;

  private readonly selection = signal<{ ph1: string } | undefined>(undefined);
  private readonly download = resource({
    params: () => this.selection(),
    loader: ({ params, abortSignal }) => this.llamarHoreca(params.ph1, abortSignal),
  });
  /** Displayed data: only the code while a new PH1 loads. If that fails, the previous PH1 is back. */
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
