import { inject, Injectable } from '@angular/core';
import type { PicklistEntry } from '../../models/picklist';
import { MatrizDescuentoService } from './matriz-descuento.service';

type Distributor = Pick<PicklistEntry, 'value'>;

/** Finds the products that the distributors of a point of sale sell. */
@Injectable({ providedIn: 'root' })
export class Product2DataService {
  private readonly matrix = inject(MatrizDescuentoService);

  /** Ids of the products with that code; one can come several times. */
  getProductByCodDistribuidores(codigo: string, distribuidores: Distributor[]): string[] {
    return this.filterProductByDistribuidores(this.matrix.getProductsByCod(codigo), distribuidores);
  }

  /** Each id once for each of the distributors that sells the product. */
  filterProductByDistribuidores(ids: string[], distribuidores: Distributor[]): string[] {
    return ids.flatMap((id) =>
      distribuidores
        .filter(({ value }) => this.matrix.getMatrizDescuentoBySkuDistribuidor(id, value))
        .map(() => id),
    );
  }
}
