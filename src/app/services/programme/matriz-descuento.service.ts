import { Injectable } from '@angular/core';
import { syncDownMatrizDescuento } from '../../constants/downloads';
import { MatrizDescuento } from '../../models/discount';
import { isAlive, RecordStore } from '../data/record-store';
import { queryOf } from '../utils/download-query';

/**
 * The discount matrix of the Lumaro programme: for each product of each distributor, a row with the maximum
 * discounts.
 */
@Injectable({ providedIn: 'root' })
export class MatrizDescuentoService extends RecordStore<MatrizDescuento> {
  readonly apiName = 'Lum_obj_matrizdescuento__c';
  protected readonly type = MatrizDescuento;

  readonly setMatrizDescuento = this.set;
  readonly getMatrizDescuento = this.list;

  getMatrizDescuentoByEnvase(envase: string): MatrizDescuento[] {
    return this.findBy('Lum_fld_tipodeenvase__c', envase).filter(isAlive);
  }

  getMatrizDescuentoByMarcaEnvase(envase: string, marca: string): MatrizDescuento[] {
    return this.getMatrizDescuentoByEnvase(envase).filter(
      (row) => row.Lum_fld_marcamarketing__c === marca,
    );
  }

  getMatrizDescuentoByMarcaEnvaseMaterial(
    envase: string,
    marca: string,
    material: string,
  ): MatrizDescuento[] {
    return this.getMatrizDescuentoByMarcaEnvase(envase, marca).filter(
      (row) => row.Lum_fld_producto__c === material,
    );
  }

  getMatrizDescuentoBySkuDistribuidor(
    product: string,
    distribuidor: string,
  ): MatrizDescuento | undefined {
    return this.findBy('Lum_fld_producto__c', product).find(
      (row) => isAlive(row) && row.Lum_fld_distribuidor__c === distribuidor,
    );
  }

  /**
   * Returns the product with this ID. If several distributors sell it, the list contains it several times.
   */
  getProductById(idPro: string): MatrizDescuento['Lum_fld_producto__r'][] {
    return this.findBy('Lum_fld_producto__c', idPro).map((row) => row.Lum_fld_producto__r);
  }

  getNameById(idPro: string): string {
    return this.getProductById(idPro)[0]?.Name ?? '';
  }

  /**
   * Returns the ID of the product with this code. If several distributors sell the product, the list contains
   * the ID several times.
   */
  getProductsByCod(code: string): string[] {
    return this.findBy('codigoProducto', code).map((row) => row.Lum_fld_producto__c);
  }

  /**
   * Refreshes the rows of the discount matrix for the user's distributors. Keeps the current rows if the
   * request fails or returns none.
   */
  async getMatrizDescuentoProv(userId: string): Promise<void> {
    try {
      await this.refreshRecords('matrizDescuento', queryOf(syncDownMatrizDescuento, userId), false);
    } catch (error) {
      console.error(error);
    }
  }
}
