import { inject, Injectable } from '@angular/core';
import type { Descuento } from '../../../models/discount';
import type { Product } from '../../../models/product';
import { HttpService } from '../../../services/org/http.service';
import { inBlocks } from '../../../services/utils/lists';
import { soqlText } from '../../../services/utils/soql-text';

export interface ExceptionDetails {
  /** Medals of the points of sale, by the ID of the point of sale. */
  medals: ReadonlyMap<string, string | null>;
  /** Products by their product code. */
  products: ReadonlyMap<string, Product>;
}

interface Medal {
  KX_fld_pdv__c: string;
  KX_fld_opb__c: string | null;
}

/** Maximum number of values in one query. With more values, the URL of the query would be too long. */
const maxValuesPerQuery = 200;

/**
 * Fetches current data for exceptions to the commercial policy: medals, products, and whether they were sent.
 */
@Injectable({ providedIn: 'root' })
export class ExceptionDetailsService {
  private readonly http = inject(HttpService);

  async read(discounts: Descuento[]): Promise<ExceptionDetails> {
    const outlets = discounts.map((discount) => discount.Lum_fld_Pdv__c);
    const codes = discounts.map((discount) => discount.Lum_fld_ProductoId__c);
    const [medals, products] = await Promise.all([
      this.findByValues<Medal>(
        'SELECT KX_fld_pdv__c, KX_fld_opb__c FROM KX_obj_segmentacion__c WHERE KX_fld_pdv__c',
        outlets,
      ),
      this.findByValues<Product>(
        'SELECT Id, Name, KX_fld_jmEnvase__c, KX_fld_materialCodNum__c FROM Product2 WHERE KX_fld_materialCodNum__c',
        codes,
      ),
    ]);
    return {
      medals: new Map([
        ...outlets.map((outlet) => [outlet, ''] as const),
        ...medals.map((medal) => [medal.KX_fld_pdv__c, medal.KX_fld_opb__c] as const),
      ]),
      products: new Map(products.map((product) => [product.KX_fld_materialCodNum__c, product])),
    };
  }

  /**
   * Returns, by discount ID, whether a policy line was already sent for the discount, possibly from another
   * tablet. Deleted discounts are missing in the result.
   */
  async readSentFlags(discounts: Descuento[]): Promise<Map<string, boolean>> {
    const rows = await this.findByValues<Pick<Descuento, 'Id' | 'Lum_fld_PoliticaCreada__c'>>(
      'SELECT Id, Lum_fld_PoliticaCreada__c FROM Lum_obj_descuento__c WHERE Id',
      discounts.map(({ Id }) => Id),
    );
    return new Map(rows.map((row) => [row.Id, row.Lum_fld_PoliticaCreada__c]));
  }

  /**
   * Returns the records that have one of the given values in a field. `query` has to end with the name of
   * this field. Splits long lists of values into several queries.
   */
  private async findByValues<T>(query: string, values: string[]): Promise<T[]> {
    const distinctValues = [...new Set(values)].filter(Boolean);
    const answers = inBlocks(distinctValues, maxValuesPerQuery).map((block) =>
      this.http.getAll<T>(`${query} IN (${block.map(soqlText).join(',')})`),
    );
    return (await Promise.all(answers)).flat();
  }
}
