import { computed, inject, linkedSignal, resource, signal } from '@angular/core';
import type { Descuento } from '../../../models/discount';
import { DescuentosService } from '../../../services/data/descuentos.service';
import { lookup } from '../../../services/data/lookup';
import { UserDataService } from '../../../services/data/user-data.service';
import { proposalOf, type Excepcion } from './excepcion';
import { ExceptionDetailsService, type ExceptionDetails } from './exception-details.service';
import { ExceptionEdits } from './exception-edits';

const nothing: ExceptionDetails = { medals: new Map(), products: new Map() };

/** The user's exceptions, of every distributor, and what is known of them. */
export class ExceptionList {
  private readonly descuentos = inject(DescuentosService);
  private readonly edits = inject(ExceptionEdits);
  private readonly reader = inject(ExceptionDetailsService);
  private readonly users = inject(UserDataService);

  /** What is listed: nothing yet, the exceptions of one point of sale, or without its code all of them. */
  readonly range = signal<{ pdv: string } | undefined>(undefined);
  private readonly all = lookup(() =>
    this.descuentos
      .getDescuentos()
      .filter(({ Lum_fld_Pdv__r: { OwnerId } }) => OwnerId === this.users.userId),
  );
  readonly discounts = computed(() => {
    const range = this.range();
    if (!range) return [];
    const { pdv } = range;
    return this.all().filter(
      ({ Lum_fld_Pdv__r: { KX_fld_id__c } }) => !pdv || KX_fld_id__c === pdv,
    );
  });

  /** Read anew whenever the user lists something. */
  readonly details = resource({
    params: () => this.range(),
    loader: () => this.reader.read(this.discounts()),
  });
  /** What could not be read again stays as it was. */
  private readonly known = linkedSignal<ExceptionDetails | undefined, ExceptionDetails>({
    source: () => (this.details.hasValue() ? this.details.value() : undefined),
    computation: (read, before) => read ?? before?.value ?? nothing,
  });

  exceptionOf(discount: Descuento): Excepcion {
    const { Id, Lum_fld_Pdv__c: outlet, Lum_fld_Pdv__r, Lum_fld_ProductoId__c: code } = discount;
    const { medals, products } = this.known();
    const medal = medals.get(outlet);
    const product = products.get(code);
    const edited = this.edits.of(Id).line;
    return {
      discount,
      medal: medal === undefined ? Lum_fld_Pdv__r.Lum_fld_opbLumaro__c : medal,
      line: edited ?? (product && proposalOf(discount, product)),
      isEdited: !!edited,
    };
  }
}
