import { inject, Injectable } from '@angular/core';
import type { PicklistEntry } from '../../models/picklist';
import { MatrizDescuentoService } from './matriz-descuento.service';

type Distributor = Pick<PicklistEntry, 'value'>;

/** Finds the products that the distributors of a point of sale sell. */
@Injectable({ providedIn: 'root' })
export class Product2DataService {
  private readonly matrix = inject(MatrizDescuentoService);

  /**
   * Returns the IDs of the products that have this code and that the given distributors sell. The list can
   * contain an ID several times.
   */
  getProductByCodDistribuidores(codigo: string, distribuidores: Distributor[]): string[] {
    return this.filterProductByDistribuidores(this.matrix.getProductsByCod(codigo), distribuidores);
  }

  /**
   * Returns the IDs of those products in the list `ids` that the given distributors sell. If several of them
   * sell a product, its ID is repeated.
   */
  filterProductByDistribuidores(ids: string[], distribuidores: Distributor[]): string[] {
    return ids.flatMap((id) =>
      distribuidores
        .filter(({ value }) => this.matrix.getMatrizDescuentoBySkuDistribuidor(id, value))
        .map(() => id),
    );
  }
}
