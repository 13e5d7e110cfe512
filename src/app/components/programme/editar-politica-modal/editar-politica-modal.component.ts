import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import type { MatrizDescuento } from '../../../models/discount';
import type { PoliticaComercialSF } from '../../../models/policy';
import { SegmentacionDataService } from '../../../services/data/segmentacion-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { obstacleOf } from '../../../services/programme/policy/offer-check';
import { counterpartOf } from '../../../services/programme/policy/policy-lines';
import { NotificationsService } from '../../../services/screen/notifications.service';
import {
  RefusedFieldsService,
  type MandatoryField,
} from '../../../services/screen/refused-fields.service';
import { once } from '../../../services/utils/once';
import { DialogComponent } from '../../basics/dialog/dialog.component';
import { OverlayDirective } from '../../basics/dialog/overlay.directive';
import { CheckboxInputComponent } from '../../basics/inputs/checkbox-input.component';
import { NumberInputComponent } from '../../basics/inputs/generic-input/number-input.component';
import { SelectInputComponent } from '../../basics/inputs/select-input/select-input.component';
import { ScrollToFocusDirective } from '../../basics/scroll-to-focus.directive';
import { DownloadErrorComponent } from '../../basics/when-read.directive';
import { DiscountFieldsComponent } from './discount-fields.component';

/**
 * Dialog in which the user negotiates the discounts of a point of sale on one product. It changes the policy
 * line that the caller has passed, and returns the line when the user has saved valid discounts.
 */
@Component({
  selector: 'editar-politica-modal',
  templateUrl: 'editar-politica-modal.component.html',
  styleUrl: 'editar-politica-modal.component.css',
  imports: [
    CheckboxInputComponent,
    DialogComponent,
    DiscountFieldsComponent,
    IonButton,
    NumberInputComponent,
    ScrollToFocusDirective,
    SelectInputComponent,
    DownloadErrorComponent,
  ],
})
export class EditarPoliticaModalComponent extends OverlayDirective<PoliticaComercialSF> {
  /**
   * Line of the commercial policy to negotiate. Pass a copy, because the dialog changes it while the user
   * types.
   */
  readonly politica = input.required<PoliticaComercialSF>();
  /** Medal of the point of sale, which determines the maximum discounts. */
  readonly opb = input('');
  readonly matriz = input<MatrizDescuento[]>([]);
  /**
   * Current lines of the commercial policy. The dialog compares the new discounts with those that the point
   * of sale already gets on the same product.
   */
  readonly politicaPrincipal = input<PoliticaComercialSF[]>([]);
  readonly accountId = input.required<string>();

  private readonly notifications = inject(NotificationsService);
  private readonly picklists = inject(PicklistsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly segmentations = inject(SegmentacionDataService);

  protected readonly mesesRappel = this.choices('Lum_fld_mesInicioRappel__c');
  protected readonly periodos = this.choices('Lum_fld_periodoRappel__c');
  protected readonly mesesBonificacion = this.choices('Lum_fld_mesInicioBonificacion__c');

  protected editarPolitica(): Promise<void> {
    return once(this, async () => {
      const line = this.politica();
      const obstacle = obstacleOf(line, {
        counterpart: counterpartOf(this.politicaPrincipal(), line),
        matrix: this.matriz(),
        medal: this.opb(),
        establishment: this.segmentations.getSegmentacionByPdv(this.accountId())
          .KX_fld_tipoEstablecimiento__c,
      });
      if (obstacle) {
        const [title, message, requiredFields = []] = obstacle;
        this.refusedFields.markMissing(
          ...requiredFields.map((name): MandatoryField => [name, '', line[name]]),
        );
        return this.notifications.showAlertAceptar(title, message);
      }
      // The estimated volume is null if the user has emptied its field. Save 0 instead.
      line.volumenEstimado ||= 0;
      return this.close(line);
    });
  }

  private choices(field: string) {
    return this.picklists.of('Lum_obj_politicacomercial__c', field);
  }
}
