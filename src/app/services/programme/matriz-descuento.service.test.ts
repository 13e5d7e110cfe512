/*
 * Checks the lookups in the discount matrix and its refresh from the org. Each test starts with
 * the same four rows, set directly in the store, so the lookups need no request. The refresh tests
 * then load rows from the test org, whose page size, records or answers they change first. A
 * refresh that fails or finds nothing has to leave the four rows in place.
 */
import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import type { MatrizDescuento } from '../../models/discount';
import { UserDataService } from '../data/user-data.service';
import { MatrizDescuentoService } from './matriz-descuento.service';
import { Product2DataService } from './product2-data.service';

const barrel = { Id: 'barrel', Name: 'Lumbre barril', KX_fld_materialCodNum__c: '70001' };
const can = { Id: 'can', Name: 'Lumbre lata', KX_fld_materialCodNum__c: '70002' };
/**
 * Builds a row that holds its product twice, as an ID and as a nested record, because lookups by
 * ID use the first and lookups by name or code need the second.
 */
const row = (
  Id: string,
  distributor: string,
  product: typeof can,
  pack: string,
  brand: string,
) => ({
  Id,
  Lum_fld_distribuidor__c: distributor,
  Lum_fld_producto__c: product.Id,
  Lum_fld_producto__r: product,
  Lum_fld_tipodeenvase__c: pack,
  Lum_fld_marcamarketing__c: brand,
});

describe('Discount matrix', () => {
  const org = useOrg();
  let store: MatrizDescuentoService;
  const ids = (rows: MatrizDescuento[]) => rows.map(({ Id }) => Id);

  beforeEach(() => {
    store = TestBed.inject(MatrizDescuentoService);
    // The barrel is sold by two distributors and the can by one. Row 4 has neither brand nor
    // distributor and its product is null, so the lookups also have to cope with incomplete rows.
    store.setMatrizDescuento([
      row('1', 'norte', barrel, 'Barril', 'Lumbre'),
      row('2', 'norte', can, 'Latas', 'Lumbre'),
      row('3', 'sur', barrel, 'Barril', 'Lumbre'),
      { Id: '4', Lum_fld_tipodeenvase__c: 'Barril', Lum_fld_producto__r: null },
    ]);
  });

  it('can be filtered by pack format, brand and product', () => {
    expect(ids(store.getMatrizDescuentoByEnvase('Barril'))).toEqual(['1', '3', '4']);
    // Row 4 matches the pack format but drops out here, because it has no brand.
    expect(ids(store.getMatrizDescuentoByMarcaEnvase('Barril', 'Lumbre'))).toEqual(['1', '3']);
    expect(store.getMatrizDescuentoByMarcaEnvaseMaterial('Barril', 'Lumbre', 'can')).toEqual([]);
  });

  it('finds a product by its ID or code, and the row for a given product and distributor', () => {
    // The result has one entry for each row of the product, here rows 1 and 3, so callers can't
    // expect unique products.
    expect(store.getProductById('barrel')).toEqual([barrel, barrel]);
    expect([store.getNameById('can'), store.getNameById('other')]).toEqual(['Lumbre lata', '']);
    expect(store.getProductsByCod('70001')).toEqual(['barrel', 'barrel']);
    // An empty code must not match row 4, which has no product and therefore no code.
    expect(store.getProductsByCod('')).toEqual([]);
    expect(store.getMatrizDescuentoBySkuDistribuidor('barrel', 'sur')?.Id).toBe('3');
    expect(store.getMatrizDescuentoBySkuDistribuidor('can', 'sur')).toBeUndefined();
  });

  it('finds a product by its code only if one of the given distributors sells it', () => {
    const products = TestBed.inject(Product2DataService);
    const [norte, sur] = [{ value: 'norte' }, { value: 'sur' }];
    expect(products.getProductByCodDistribuidores('70002', [norte, sur])).toEqual(['can']);
    // The can is only in row 2, which belongs to the other distributor, so a correct code alone
    // isn't enough.
    expect(products.getProductByCodDistribuidores('70002', [sur])).toEqual([]);
  });

  it('is refreshed completely, even if the org splits its response into several pages', async () => {
    await org.client.steer({ pageSize: { Lum_obj_matrizdescuento__c: 60 } });
    await store.getMatrizDescuentoProv(TestBed.inject(UserDataService).userId);
    const orgRows = await org.client.records('Lum_obj_matrizdescuento__c');
    expect(ids(store.getMatrizDescuento())).toEqual(orgRows.map(({ Id }) => Id));
    // Makes sure that the org has more rows than fit on one page of 60. With fewer rows, the test
    // would pass without a second page ever being read.
    expect(orgRows.length).toBeGreaterThan(60);
  });

  it('contains only distributors in the Lumaro programme that the user manages', async () => {
    const { userId } = TestBed.inject(UserDataService);
    const [{ Id: colleague }] = (await org.client.records('User')).filter(
      ({ Id }) => Id !== userId,
    );
    // Only the first distributor meets both conditions: the second has another manager, and the
    // third isn't in the programme. The manager isn't a field of the account, so it is removed
    // there and stored in a separate relation record.
    const distributors = [
      { Id: '001A', manager: userId, Lum_fld_disLumaro__c: true },
      { Id: '001B', manager: colleague, Lum_fld_disLumaro__c: true },
      { Id: '001C', manager: userId, Lum_fld_disLumaro__c: false },
    ];
    await org.client.steer({
      records: {
        Account: distributors.map(({ manager, ...distributor }) => distributor),
        KX_obj_relGes__c: distributors.map(({ Id, manager }) => ({
          KX_fld_distribuidor__c: Id,
          KX_fld_gestor__c: manager,
        })),
        Lum_obj_matrizdescuento__c: distributors.map(({ Id }) => ({ Lum_fld_distribuidor__c: Id })),
      },
    });
    await store.getMatrizDescuentoProv(userId);
    const rows = store.getMatrizDescuento();
    expect(rows.map((row) => row.Lum_fld_distribuidor__c)).toEqual(['001A']);
  });

  it.each(Object.entries(failures))(
    'keeps its rows if the refresh fails: %s',
    async (_, failure) => {
      await org.answer('Lum_obj_matrizdescuento__c', failure);
      await store.getMatrizDescuentoProv(TestBed.inject(UserDataService).userId);
      expect(store.getMatrizDescuento()).toHaveLength(4);
      // The refresh only logs its errors to the console, so the user sees no message and continues
      // with the earlier rows.
      expect(org.shownMessages).toEqual([]);
    },
  );

  it('keeps its rows if the refresh returns none, as for a user without distributors', async () => {
    // No distributor belongs to this user ID, so the request succeeds with an empty result, which
    // must not clear the store.
    await store.getMatrizDescuentoProv('other');
    expect(store.getMatrizDescuento()).toHaveLength(4);
  });
});
