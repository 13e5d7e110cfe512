import { Component, computed, inject, input } from '@angular/core';
import { DialogComponent } from '../../../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../../../components/basics/dialog/overlay.directive';
import type { MatrizDescuento } from '../../../../../models/discount';
import type { PoliticaComercialSF } from '../../../../../models/policy';
import { PicklistsService } from '../../../../../services/org/picklists.service';
import { hasSurcharge, rowsOfProduct } from '../../../../../services/programme/policy/offer-check';
import { DateUtilsService } from '../../../../../services/utils/date-utils.service';
import { formatDiscount, isValidNumber } from '../../../../../services/utils/numbers';
import { getLabelByPicklistValue } from '../../../../../services/utils/picklists';

/** Dialog with details of a policy line: its approval and its maximum discounts. */
@Component({
  selector: 'mostrar-politica-modal',
  templateUrl: 'mostrar-politica-modal.component.html',
  styleUrl: 'mostrar-politica-modal.component.css',
  imports: [DialogComponent],
})
export class MostrarPoliticaModalComponent extends OverlayDirective {
  readonly politica = input.required<PoliticaComercialSF>();
  /** Discount matrix. If it is missing, the dialog doesn't say whether the product has a surcharge. */
  readonly matriz = input<MatrizDescuento[]>();

  private readonly dates = inject(DateUtilsService);
  private readonly estadoAprobacion = inject(PicklistsService).of(
    'Lum_obj_politicacomercial__c',
    'Lum_fld_estado__c',
  );

  protected readonly auxSobretarifa = computed(() =>
    hasSurcharge(rowsOfProduct(this.matriz() ?? [], this.politica())),
  );
  protected readonly columns = computed(() => {
    const line = this.politica();
    /**
     * Formats a maximum discount. Returns a text that isn't a plain number, such as "10 %", as it is. In a
     * policy line that was not saved yet, 0 means that the org has not set the maximum yet, so the field stays
     * empty.
     */
    const formatMaximum = (amount: string) => {
      if (!isValidNumber(amount)) return amount;
      return line.Id || Number(amount) ? formatDiscount(amount) : '';
    };
    return [
      {
        title: 'Aprobación',
        fields: [
          ['ÚLTIMO USUARIO APROBADOR', line.nombreAprobador],
          ['COMENTARIOS DEL APROBADOR', line.comentariosAprobador],
          ['ESTADO APROBACIÓN', getLabelByPicklistValue(line.estado, this.estadoAprobacion())],
          ['FECHA DE APROBACIÓN', this.dates.formatDateToTables(line.fechaAprobacion)],
          ['SKU SUSTITUTIVO', line.skuSustitutivo],
        ],
      },
      {
        title: 'Información Descuentos',
        fields: [
          ['PERIODICIDAD DE LIQUIDACIÓN DEL RAPPEL', line.periodoRappel],
          ['DTO MAXIMO SEGMENTO €/L', formatMaximum(line.dtoMaxSegmentoEuroLitro)],
          ['DTO MAXIMO SEGMENTO €/UNIDAD', formatMaximum(line.dtoMaxSegmentoEuroUnidad)],
          ['DTO MAXIMO SEGMENTO %', formatMaximum(line.dtoMaxSegmentoPorcentaje)],
        ],
      },
    ];
  });
}
