import { computed, inject, Injectable } from '@angular/core';
import { Implementacion } from '../../models/trade-marketing';
import { AccountDataService } from '../data/account-data.service';
import { ImplementacionDataService } from '../data/implementacion-data.service';
import { PromocionesDataService } from '../data/promociones-data.service';
import { UserDataService } from '../data/user-data.service';
import { PicklistsService } from '../org/picklists.service';
import { DateUtilsService } from '../utils/date-utils.service';
import { getLabelByPicklistValue } from '../utils/picklists';
import { AcceptedOrdersService } from './accepted-orders.service';
import { isOrderDue } from './request-progress';

/**
 * Converts installations to table rows. These are copies with additional texts from related records, such as
 * the name of the point of sale.
 */
@Injectable({ providedIn: 'root' })
export class ImplementationRowsService {
  private readonly acceptedOrders = inject(AcceptedOrdersService);
  private readonly accounts = inject(AccountDataService);
  private readonly dates = inject(DateUtilsService);
  private readonly implementations = inject(ImplementacionDataService);
  private readonly sheets = inject(PromocionesDataService);
  private readonly users = inject(UserDataService);
  private readonly states = inject(PicklistsService).of(
    this.implementations.apiName,
    'Velmo_fld_estado__c',
  );

  /** Table rows for the installations of all users, in the org's order. */
  readonly all = computed(() =>
    this.implementations.getImplementaciones().map((implementation) => this.rowOf(implementation)),
  );

  rowOf(storedImplementation: Implementacion): Implementacion {
    const implementation = {
      ...this.acceptedOrders.withOrder(storedImplementation),
      Estado: getLabelByPicklistValue(storedImplementation.VELMO_fld_estado__c, this.states()),
    };
    const account = this.accounts.getAccountById(implementation.VELMO_fld_cuenta__c);
    const sheet = this.sheets.getFichaPromocionalById(implementation.VELMO_fld_fichaPromocional__c);
    return {
      ...implementation,
      Nombre_ficha_promocional: sheet?.Name ?? '',
      Codigo_pdv: account?.KX_fld_id__c ?? '',
      Nombre_pdv: account?.Name ?? '',
      Fecha_creacion: this.dates.formatDateToTables(implementation.Velmo_fld_fechaDeCreacion__c),
      ordenPendiente:
        !!account && implementation.CreatedById === this.users.userId && isOrderDue(implementation),
    };
  }
}
