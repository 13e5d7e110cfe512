import { inject, Injectable } from '@angular/core';
import type { PicklistEntry } from '../../models/picklist';
import { MatrizDescuentoService } from './matriz-descuento.service';

type Distributor = Pick<PicklistEntry, 'value'>;

/** Finds the products that the distributors of a point of sale sell. */
@Injectable({ providedIn: 'root' })
export class Product2DataService {
  private readonly matrix = inject(MatrizDescuentoService);

  /**
   * Returns the IDs of the products with this code that the given distributors sell. IDs can occur several
   * times.
   */
  getProductByCodDistribuidores(codigo: string, distribuidores: Distributor[]): string[] {
    return this.filterProductByDistribuidores(this.matrix.getProductsByCod(codigo), distribuidores);
  }

  /**
   * Returns those of the given product IDs that the given distributors sell. Each ID is repeated for every
   * distributor that sells the product.
   */
  filterProductByDistribuidores(ids: string[], distribuidores: Distributor[]): string[] {
    return ids.flatMap((id) =>
      distribuidores
        .filter(({ value }) => this.matrix.getMatrizDescuentoBySkuDistribuidor(id, value))
        .map(() => id),
    );
  }
}
