import {
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  untracked,
  type Signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../../components/basics/dialog/overlay.directive';
import { NumberInputComponent } from '../../../../../components/basics/inputs/generic-input/number-input.component';
import { SelectInputComponent } from '../../../../../components/basics/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../../../components/basics/inputs/select-input/select-option';
import type { VolumenPotencial } from '../../../../../models/potential-volume';
import { copyOf } from '../../../../../models/record';
import { JerarquiaMaterialesDataService } from '../../../../../services/data/jerarquia-materiales-data.service';
import { lookup } from '../../../../../services/data/lookup';
import { NotificationsService } from '../../../../../services/screen/notifications.service';
import {
  RefusedFieldsService,
  type NeededField,
} from '../../../../../services/screen/refused-fields.service';
import { once } from '../../../../../services/utils/once';
import { competition, materialsOf, volumeTypes } from '../potential-lines';
import { PotentialVolumesService } from '../potential-volumes.service';
import { materialChoices } from './material-choices';

/**
 * Dialog to add a potential volume, or to change an existing one. It stays open until `save` returns true.
 */
@Component({
  selector: 'add-potencial-modal',
  templateUrl: 'add-potencial-modal.component.html',
  imports: [DialogComponent, IonButton, NumberInputComponent, SelectInputComponent],
})
export class AddPotencialModalComponent extends OverlayDirective {
  /** 0 for a new volume, 1 to change an existing one. */
  readonly mode = input(0);
  readonly potencial = input.required<VolumenPotencial>();
  /** Callback that saves a copy of the volume with the user's input. */
  readonly save = input.required<(typed: VolumenPotencial) => Promise<boolean>>();

  private readonly materials = inject(JerarquiaMaterialesDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly volumes = inject(PotentialVolumesService);

  /** Each selection clears the ones below it. Every selection except the format also clears the volume. */
  private readonly tipo = linkedSignal(() => this.potencial().KX_fld_tipo__c);
  private readonly envase = this.choiceBelow(this.tipo, 0);
  private readonly segmento = this.choiceBelow(this.envase, 1);
  private readonly marca = this.choiceBelow(this.segmento, 2);
  private readonly formato = this.choiceBelow(this.marca, 3);
  protected readonly volumen = linkedSignal<unknown, number | null>({
    source: () => [this.tipo(), this.envase(), this.segmento(), this.marca()],
    computation: (_, before) => {
      const { KX_fld_volumen__c } = this.potencial();
      return before || KX_fld_volumen__c === '' ? null : KX_fld_volumen__c;
    },
  });

  protected readonly pickers = [
    { title: 'Tipo', chosen: this.tipo },
    { title: 'Envase', chosen: this.envase },
    { title: 'Segmento', chosen: this.segmento },
    { title: 'Marca', chosen: this.marca },
    { title: 'Formato', chosen: this.formato },
  ];
  /** Field names of the selections. Those in lower case don't exist in the org. */
  protected readonly fields = computed(() =>
    this.tipo() === competition
      ? ['KX_fld_tipo__c', 'envase', 'segmento', 'KX_fld_jm__c', 'KX_fld_jm2__c']
      : ['KX_fld_tipo__c', 'envase', 'segmento', 'marca', 'KX_fld_jm__c'],
  );

  private readonly stored = lookup(() => materialsOf(this.materials, this.potencial()));
  /**
   * Options for type, pack, segment, brand and format. For an existing volume, these are only its own values.
   */
  protected readonly choices = lookup((): SelectOption[][] => [
    volumeTypes,
    ...(this.mode()
      ? this.stored().map(({ id, field }) => [{ value: id, label: field }])
      : materialChoices(this.materials, {
          tipo: this.tipo(),
          envase: this.envase(),
          segmento: this.segmento(),
          marca: this.marca(),
        })),
  ]);

  protected closeModal(save: boolean): Promise<void> {
    if (!save) return this.close();
    return once(this, async () => {
      const message = this.obstacle();
      if (message) await this.notifications.showToast(message);
      else if (await this.save()(this.typed())) await this.close();
    });
  }

  private obstacle(): string | undefined {
    // An existing volume only needs its litres. For a new one, each selection is required
    // once the previous one is made.
    const needed = this.pickers
      .map(({ title, chosen }, at): NeededField => [this.fields()[at], title, chosen()])
      .filter((_, at) => !this.mode() && (!at || this.pickers[at - 1].chosen()));
    const missing = this.refusedFields.markMissing(...needed, [
      'KX_fld_volumen__c',
      'Volumen Litros/Año',
      this.volumen(),
    ]);
    if (missing) return `No has rellenado todos los campos. Por rellenar: ${missing}`;
    return this.volumen()! > 0 ? undefined : 'El volumen tiene que ser mayor que 0';
  }

  private typed(): VolumenPotencial {
    const typed = Object.assign(copyOf(this.potencial()), { KX_fld_volumen__c: this.volumen()! });
    if (this.mode()) return typed;
    const tipo = this.tipo();
    return Object.assign(typed, {
      KX_fld_tipo__c: tipo,
      RecordTypeId: this.volumes.recordTypeOf(tipo),
      KX_fld_jm__c: tipo === competition ? this.marca() : this.formato(),
      KX_fld_jm2__c: tipo === competition ? this.formato() : '',
    });
  }

  private choiceBelow(above: Signal<string>, place: number) {
    return linkedSignal<string, string>({
      source: above,
      computation: (_, before) => (before ? '' : untracked(this.stored)[place].id),
    });
  }
}
