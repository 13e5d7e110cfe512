import { Component, computed, inject, input, model } from '@angular/core';
import { IconButtonComponent } from '../../../../../components/basics/icon-button.component';
import {
  SelectInputNoTitleComponent,
  type SelectInputComponent,
} from '../../../../../components/basics/inputs/select-input/select-input.component';
import { AmountCellComponent } from '../../../../../components/basics/tables/amount-cell.component';
import {
  btnSpinnerFormDesplegar,
  iconoPoliticaAceptada,
  iconoPoliticaPendiente,
  iconoPoliticaRechazada,
} from '../../../../../constants/pictures';
import type { PoliticaComercialSF } from '../../../../../models/policy';
import { SegmentationChangeService } from '../../../../../services/accounts/segmentation-change/segmentation-change.service';
import { DownloadsService } from '../../../../../services/org/downloads.service';
import { MatrizDescuentoService } from '../../../../../services/programme/matriz-descuento.service';
import {
  discountsOf,
  DiscountUnit,
  type Discounts,
} from '../../../../../services/programme/policy/discounts';
import { compareWithMaximum } from '../../../../../services/programme/policy/offer-check';
import {
  mayChangeDistributor,
  negotiatedLineOf,
  offersOn,
  PolicyState,
  withDistributor,
} from '../../../../../services/programme/policy/policy-lines';
import {
  NotificationsService,
  type Choice,
} from '../../../../../services/screen/notifications.service';
import { formatDiscount, formatWhole } from '../../../../../services/utils/numbers';
import { PolicyActionsComponent } from '../policy-actions/policy-actions.component';

interface Negotiation {
  title: string;
  /**
   * Whether the offer exceeds the maximum discount. Also true if the discount matrix has no maximum for the
   * product. Undefined until the matrix was downloaded.
   */
  isOver?: boolean;
  discounts: Discounts;
}

const noNegotiation: Negotiation = {
  title: 'Sin negociación',
  isOver: false,
  discounts: { bonificacion: 0, rappel: 0, AAEE: 0, total: 0 },
};

const verdicts = {
  within: 'dentro del máximo',
  above: 'por encima del máximo',
  unknown: 'sin máximo en la matriz',
};

const statuses: Record<string, { icon: string; name: string } | undefined> = {
  [PolicyState.Approved]: { icon: iconoPoliticaAceptada, name: 'Aprobada' },
  [PolicyState.Rejected]: { icon: iconoPoliticaRechazada, name: 'Rechazada' },
  [PolicyState.Pending]: { icon: iconoPoliticaPendiente, name: 'Pendiente de aprobación' },
};

/**
 * Table row with the agreed discounts for a product from one distributor. If the user expands the row, the
 * offers for new discounts appear below it.
 */
@Component({
  selector: 'tbody[policyRow]',
  templateUrl: 'policy-row.component.html',
  styleUrl: 'policy-row.component.css',
  imports: [
    AmountCellComponent,
    IconButtonComponent,
    PolicyActionsComponent,
    SelectInputNoTitleComponent,
  ],
})
export class PolicyRowComponent {
  readonly policyRow = input.required<PoliticaComercialSF>();
  /** Policy lines of the point of sale, including this row's line. */
  readonly lines = model.required<PoliticaComercialSF[]>();
  readonly unit = model.required<string>();
  readonly distributors = input.required<Choice[]>();
  readonly accountId = input.required<string>();
  /** IDs of the policy lines whose rows are expanded. */
  readonly expandedIds = input.required<Set<string | null>>();

  private readonly downloads = inject(DownloadsService);
  private readonly matrix = inject(MatrizDescuentoService);
  private readonly notifications = inject(NotificationsService);
  private readonly segmentations = inject(SegmentationChangeService);

  protected readonly figures = ['bonificacion', 'rappel', 'AAEE', 'total'] as const;
  protected readonly negotiatedLine = computed(() =>
    negotiatedLineOf(this.lines(), this.policyRow()),
  );
  private readonly isApproved = computed(() => this.policyRow().estado === PolicyState.Approved);
  protected readonly agreedDiscounts = computed(() => discountsOf(this.policyRow(), this.unit()));
  protected readonly medal = computed(
    () => this.segmentations.currentSegmentationOf(this.accountId()).KX_fld_opb__c,
  );
  /** Offers for new discounts, which are shown below the row if it is expanded. */
  protected readonly negotiations = computed((): Negotiation[] => {
    const row = this.policyRow();
    const matrixRow = this.matrix.getMatrizDescuentoBySkuDistribuidor(
      row.idProducto ?? '',
      row.idDistribuidor ?? '',
    );
    const offers = offersOn(this.lines(), row);
    if (!offers.length && this.isApproved()) return [noNegotiation];
    const isMatrixRead = this.downloads.isComplete('matrizDescuento');
    return offers.map((offer) => {
      const discounts = discountsOf(offer, this.unit(), row);
      const state = offer.estado === PolicyState.Rejected ? 'Rechazada' : 'En negociación';
      if (!isMatrixRead) return { title: state, discounts };
      // The offer is compared with the maximum discount in the unit in which it was made, such as percent,
      // even if the table shows another unit.
      const verdict = compareWithMaximum(offer, row, matrixRow, this.medal());
      const title = `${state}, ${verdicts[verdict]}`;
      return { title, isOver: verdict !== 'within', discounts };
    });
  });
  protected readonly status = computed(() => {
    const line = this.isApproved() ? this.negotiatedLine() : this.policyRow();
    return statuses[line.estado];
  });

  protected readonly percentSign = computed(() =>
    this.unit() === DiscountUnit.Percent ? '%' : '',
  );
  protected readonly mayChangeDistributor = mayChangeDistributor;
  protected readonly formatWhole = formatWhole;
  protected readonly btnSpinnerFormDesplegar = btnSpinnerFormDesplegar;

  protected formatDiscount(amount: number | undefined): string {
    return amount === undefined ? '–' : formatDiscount(amount);
  }

  protected desplegar(): void {
    const { Id } = this.policyRow();
    if (!this.expandedIds().delete(Id)) this.expandedIds().add(Id);
  }

  /**
   * Expands the row, so that the user sees the new offer. Shows all discounts in the unit of this offer, such
   * as percent, because the org has not calculated the offer in other units yet.
   */
  protected showOffer({
    bonificacion,
    unidadesBonificacion,
    unidadesRappel,
  }: PoliticaComercialSF): void {
    this.expandedIds().add(this.policyRow().Id);
    this.unit.set((bonificacion ? unidadesBonificacion : unidadesRappel) ?? this.unit());
  }

  protected onChangedDistribuidor(select: SelectInputComponent<string | null>): void {
    const { idDistribuidor } = this.policyRow();
    const distributor = select.data();
    if (!distributor || distributor === idDistribuidor) return;
    // The policy line moves to a row of the new distributor. The row in which the user has made the change
    // may then show another line of the old distributor, so reset its drop-down list to the old distributor.
    select.data.set(idDistribuidor);
    const lines = withDistributor(this.lines(), this.policyRow(), distributor);
    if (lines === this.lines()) void this.notifications.showToast('El SKU seleccionado ya existe.');
    else this.lines.set(lines);
  }
}
