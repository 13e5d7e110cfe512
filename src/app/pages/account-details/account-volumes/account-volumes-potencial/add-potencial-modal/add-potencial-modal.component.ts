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
  type MandatoryField,
} from '../../../../../services/screen/refused-fields.service';
import { once } from '../../../../../services/utils/once';
import { competitionType, materialsOf, volumeTypes } from '../potential-lines';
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
  readonly save = input.required<(draft: VolumenPotencial) => Promise<boolean>>();

  private readonly materials = inject(JerarquiaMaterialesDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly volumes = inject(PotentialVolumesService);

  /**
   * If the user changes a selection, all selections below it are cleared. The litres are cleared as well,
   * except after a change of the pack format.
   */
  private readonly tipo = linkedSignal(() => this.potencial().KX_fld_tipo__c);
  private readonly envase = this.selectionBelow(this.tipo, 0);
  private readonly segmento = this.selectionBelow(this.envase, 1);
  private readonly marca = this.selectionBelow(this.segmento, 2);
  private readonly formato = this.selectionBelow(this.marca, 3);
  protected readonly volumen = linkedSignal<unknown, number | null>({
    source: () => [this.tipo(), this.envase(), this.segmento(), this.marca()],
    computation: (_, previous) => {
      const { KX_fld_volumen__c } = this.potencial();
      return previous || KX_fld_volumen__c === '' ? null : KX_fld_volumen__c;
    },
  });

  protected readonly pickers = [
    { title: 'Tipo', selection: this.tipo },
    { title: 'Envase', selection: this.envase },
    { title: 'Segmento', selection: this.segmento },
    { title: 'Marca', selection: this.marca },
    { title: 'Formato', selection: this.formato },
  ];
  /**
   * Names of the input fields for type, pack, segment, brand and pack format, by which empty ones are marked.
   * Names in lower case, such as "envase", don't exist as fields in the org.
   */
  protected readonly fields = computed(() =>
    this.tipo() === competitionType
      ? ['KX_fld_tipo__c', 'envase', 'segmento', 'KX_fld_jm__c', 'KX_fld_jm2__c']
      : ['KX_fld_tipo__c', 'envase', 'segmento', 'marca', 'KX_fld_jm__c'],
  );

  private readonly storedMaterials = lookup(() => materialsOf(this.materials, this.potencial()));
  /**
   * Options for type, pack, segment, brand and pack format. The product of an existing volume can't be
   * changed, so its only options are the current values.
   */
  protected readonly options = lookup((): SelectOption[][] => [
    volumeTypes,
    ...(this.mode()
      ? this.storedMaterials().map(({ id, field }) => [{ value: id, label: field }])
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
      const message = this.validationMessage();
      if (message) await this.notifications.showToast(message);
      else if (await this.save()(this.createDraft())) await this.close();
    });
  }

  private validationMessage(): string | undefined {
    // In an existing volume, only the litres are required. In a new one, each selection is required as soon
    // as the user has made the previous selection.
    const required = this.pickers
      .map(({ title, selection }, index): MandatoryField => [
        this.fields()[index],
        title,
        selection(),
      ])
      .filter((_, index) => !this.mode() && (!index || this.pickers[index - 1].selection()));
    const missing = this.refusedFields.markMissing(...required, [
      'KX_fld_volumen__c',
      'Volumen Litros/Año',
      this.volumen(),
    ]);
    if (missing) return `No has rellenado todos los campos. Por rellenar: ${missing}`;
    return this.volumen()! > 0 ? undefined : 'El volumen tiene que ser mayor que 0';
  }

  private createDraft(): VolumenPotencial {
    const draft = Object.assign(copyOf(this.potencial()), { KX_fld_volumen__c: this.volumen()! });
    if (this.mode()) return draft;
    const tipo = this.tipo();
    return Object.assign(draft, {
      KX_fld_tipo__c: tipo,
      RecordTypeId: this.volumes.recordTypeOf(tipo),
      KX_fld_jm__c: tipo === competitionType ? this.marca() : this.formato(),
      KX_fld_jm2__c: tipo === competitionType ? this.formato() : '',
    });
  }

  private selectionBelow(parent: Signal<string>, level: number) {
    return linkedSignal<string, string>({
      source: parent,
      computation: (_, previous) => (previous ? '' : untracked(this.storedMaterials)[level].id),
    });
  }
}
