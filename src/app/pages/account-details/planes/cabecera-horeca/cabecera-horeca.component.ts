import { Component, computed, inject, input, output, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import {
  headerOf,
  type ObjetoHorecaCabecera,
  type SalidaServicioHoreca,
} from '../../../../services/trade/trade-answers';
import { AccountDetailsService } from '../../account-details.service';

/** What is said of a PH1, by the key of its caption. */
const fields: { key: string; value: keyof ObjetoHorecaCabecera }[] = [
  { key: 'cif', value: 'cif' },
  { key: 'razonSocial', value: 'razonSocial' },
  { key: 'infoBloqueo', value: 'infoBloqueo' },
  { key: 'infoEstructura', value: 'infoEstructura' },
  { key: 'motivoBloqueo', value: 'motivoBloqueo' },
  { key: 'motivoBloqueoGc', value: 'motivoBloqueoGC' },
];

/** Lets the user choose a PH1 of the account, and says what the trade-marketing service knows of it. */
@Component({
  selector: 'app-cabecera-horeca',
  templateUrl: 'cabecera-horeca.component.html',
  styleUrl: 'cabecera-horeca.component.css',
  imports: [SelectInputComponent, TranslatePipe],
})
export class CabeceraHorecaComponent<Respuesta extends SalidaServicioHoreca> {
  /** Of the PH1 that the tab shows. */
  readonly objetoSalidaHoreca = input.required<ObjetoHorecaCabecera>();
  /** Asks the service for what the tab shows of a PH1. */
  readonly leer =
    input.required<(ph1: string, left: AbortSignal) => Promise<Respuesta | undefined>>();
  /** The user has chosen a PH1, and the service has answered. */
  readonly ph1Emit = output<{ cabecera: ObjetoHorecaCabecera; respuesta: Respuesta }>();

  protected readonly ph1Select = inject(AccountDetailsService).ph1Selected;
  protected readonly fields = fields;

  private readonly elegido = signal<{ ph1: string } | undefined>(undefined);
  private readonly lectura = resource({
    params: () => this.elegido(),
    loader: ({ params, abortSignal }) => this.llamarHoreca(params.ph1, abortSignal),
  });
  /** The new PH1 stands alone until there is an answer. Without one, that of the tab is back. */
  protected readonly mostrado = computed<ObjetoHorecaCabecera>(() =>
    this.lectura.isLoading() ? this.elegido()! : this.objetoSalidaHoreca(),
  );

  protected selectPh1(ph1: string): void {
    this.elegido.set({ ph1 });
  }

  private async llamarHoreca(ph1: string, left: AbortSignal): Promise<void> {
    const respuesta = await this.leer()(ph1, left);
    if (respuesta && !left.aborted)
      this.ph1Emit.emit({ cabecera: headerOf(ph1, respuesta), respuesta });
  }
}
