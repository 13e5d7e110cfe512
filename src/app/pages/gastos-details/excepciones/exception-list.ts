import { computed, inject, linkedSignal, resource, signal } from '@angular/core';
import type { Descuento } from '../../../models/discount';
import type { PoliticaComercialSF } from '../../../models/policy';
import { lookup } from '../../../services/data/lookup';
import { UserDataService } from '../../../services/data/user-data.service';
import { DescuentosService } from '../../../services/programme/descuentos.service';
import { proposalOf, type Excepcion } from './excepcion';
import { ExceptionDetailsService, type ExceptionDetails } from './exception-details.service';
import { ExceptionEdits } from './exception-edits';

interface ListFilter {
  /** ID of a distributor, or an empty text for all distributors. */
  distribuidor: string;
  /** Customer code of a point of sale, or an empty text for all points of sale. */
  pdv: string;
}

const noDetails: ExceptionDetails = { medals: new Map(), products: new Map() };

/**
 * Exceptions to the commercial policy for the user's points of sale, with medals, products and edited lines.
 */
export class ExceptionList {
  private readonly descuentos = inject(DescuentosService);
  private readonly edits = inject(ExceptionEdits);
  private readonly reader = inject(ExceptionDetailsService);
  private readonly users = inject(UserDataService);

  /** Filter of the list. Undefined until the user has selected a distributor or a filter. */
  readonly filter = signal<ListFilter | undefined>(undefined);
  private readonly ownDiscounts = lookup(() =>
    this.descuentos
      .getDescuentos()
      .filter(({ Lum_fld_Pdv__r: { OwnerId } }) => OwnerId === this.users.userId),
  );
  readonly discounts = computed(() => {
    const filter = this.filter();
    if (!filter) return [];
    const { distribuidor, pdv } = filter;
    return this.ownDiscounts().filter(
      ({ Lum_fld_Distribuidor__r: { Id }, Lum_fld_Pdv__r: { KX_fld_id__c } }) =>
        (!distribuidor || Id === distribuidor) && (!pdv || KX_fld_id__c === pdv),
    );
  });

  /** Medals and products of the listed discounts. They are downloaded again whenever the filter changes. */
  readonly details = resource({
    params: () => this.filter(),
    loader: () => this.reader.read(this.discounts()),
  });
  /** Medals and products from the latest successful download. */
  private readonly latestDetails = linkedSignal<ExceptionDetails | undefined, ExceptionDetails>({
    source: () => (this.details.hasValue() ? this.details.value() : undefined),
    computation: (details, previous) => details ?? previous?.value ?? noDetails,
  });

  /** Waits until the products of the given discounts are known, or until their download has ended. */
  async waitForProducts(discounts: Descuento[]): Promise<void> {
    while (
      this.details.isLoading() &&
      discounts.some((discount) => !this.exceptionOf(discount).line)
    )
      await new Promise((resolve) => setTimeout(resolve, 100));
  }

  exceptionOf(discount: Descuento): Excepcion {
    const { Id, Lum_fld_Pdv__c: outlet, Lum_fld_Pdv__r } = discount;
    const medal = this.latestDetails().medals.get(outlet);
    const editedLine = this.edits.of(Id).line;
    return {
      discount,
      medal: medal === undefined ? Lum_fld_Pdv__r.Lum_fld_opbLumaro__c : medal,
      line: editedLine ?? this.proposalOf(discount),
      isEdited: !!editedLine,
    };
  }

  /**
   * Returns the proposed policy line without the user's changes, or undefined while the product is unknown.
   */
  proposalOf(discount: Descuento): PoliticaComercialSF | undefined {
    const product = this.latestDetails().products.get(discount.Lum_fld_ProductoId__c);
    return product && proposalOf(discount, product);
  }
}
