/*
 * Checks the two request bodies and the evaluation of the stock response against one shared list
 * of four promotional sheets. The sheets differ in whether they are selected and whether they need
 * a service order, so that each filter has something to leave out.
 */
import { Account } from '../../models/account';
import { Material } from '../../models/material';
import { Implementacion } from '../../models/trade-marketing';
import {
  hasStock,
  hasWrongCode,
  implementationRequest,
  stockQuery,
  type ImplementacionFrostel,
  type StockAnswer,
} from './cooling-order';

const materials = (...rows: [code: string, quantity: string][]) =>
  rows.map(
    ([Velmo_fld_codigoMaterialPLV__c, CupoSeleccionado]) =>
      new Material({ Velmo_fld_codigoMaterialPLV__c, CupoSeleccionado }),
  );

const createItem = (sheet: string, quota: number, otherFields = {}): ImplementacionFrostel => ({
  implementacion: new Implementacion({
    Velmo_fld_fichaPromocional__c: sheet,
    Velmo_fld_cupoSolicitado__c: quota,
  }),
  seleccionado: true,
  requiereImplementacion: true,
  implementacionCondicionada: false,
  tieneMaterialSecundario: true,
  pegatinas: [],
  botellas: [],
  maxUnidadesSecundarios: 0,
  ...otherFields,
});

/**
 * B2 has no amount, so the stock query omits it, but the creation request keeps it. The poster
 * needs no service order and therefore appears only in the stock query. The party sheet isn't
 * selected and must appear in neither.
 */
const items = [
  createItem('terrace', 3, {
    botellas: materials(['B1', '4'], ['B2', '']),
    pegatinas: materials(['S1', '3']),
  }),
  createItem('bar', 1, { botellas: materials(['B3', '2']) }),
  createItem('poster', 2, { requiereImplementacion: false }),
  createItem('party', 5, { seleccionado: false, botellas: materials(['B4', '9']) }),
];
/**
 * The poster needs its empty list, because the lookup of main materials would otherwise return
 * undefined, on which `map` fails. The selected sheets have 2 + 1 + 0 = 3 main materials; the two
 * of the party sheet don't count.
 */
const mainMaterials = { terrace: ['M1', 'M2'], bar: ['M3'], poster: [], party: ['M4', 'M5'] };

const account = new Account({ Id: 'sol', KX_fld_dirProvincia__c: 'Tarragona' });

const position = (Codigoarticulo: string, Cantidad: string) => ({
  Codigoarticulo,
  Provincia: 'Tarragona',
  Cantidad,
});

// Each main material takes over the quota of its sheet, so M1 and M2 are both queried with 3. The
// sticker S1 isn't queried at all.
it('The stock query first lists the main materials of all selected promotional sheets, such as parasols, and then the selected bottles', () => {
  expect(stockQuery(items, mainMaterials, account)).toEqual({
    materialesStock: {
      listaFichas: [{ idFicha: 'terrace' }, { idFicha: 'bar' }, { idFicha: 'poster' }],
      pos: [
        position('M1', '3'),
        position('M2', '3'),
        position('M3', '1'),
        position('B1', '4'),
        position('B3', '2'),
      ],
    },
  });
});

describe('Stock for a request with three main materials, such as parasols', () => {
  // Each number becomes the stock of one position, in the given order. `otherFields` comes last so
  // that it can replace the state.
  const answer = (stock: number[], otherFields = {}): StockAnswer => ({
    codigoRespuesta: 'OK',
    cantidadStock: '',
    stockSecundario: '',
    respuestaFrostelStock: {
      stockRequestSet: {
        stockRequest: {
          Estado: '0',
          posicion: { pos: stock.map((Cantidadstock) => ({ Cantidadstock })) },
          ...otherFields,
        },
      },
    },
  });

  // Only the first three positions count, so 2 + 0 + 1 is enough, while 2 + 0 + 0 isn't, despite
  // the 12 in fourth place. The last two rows have plenty of stock, so that only the state or the
  // response code can cause the refusal.
  it.each([
    ['is sufficient with three units in total', answer([2, 0, 1, 0]), true],
    [
      'is insufficient with two units in total, even if there are enough bottles',
      answer([2, 0, 0, 12]),
      false,
    ],
    ['is insufficient if a material code is wrong', answer([7, 7, 7], { Estado: '-1' }), false],
    [
      'is insufficient if the org rejects the query',
      { ...answer([7, 7, 7]), codigoRespuesta: 'KO' },
      false,
    ],
  ])('%s', (_, stockAnswer, expected) => {
    expect(hasStock(stockAnswer, items, mainMaterials)).toBe(expected);
  });

  it('is unknown if the response has the state "-1", which means that a material code is wrong', () => {
    expect(hasWrongCode(answer([], { Estado: '-1' }))).toBe(true);
    // Without a stock part there is no state to compare, so this doesn't count as a wrong code.
    expect(hasWrongCode({ ...answer([]), respuestaFrostelStock: null })).toBe(false);
  });
});

// Unlike in the stock query, the positions are grouped by sheet, so B1 comes before M3. The
// sticker S1 is listed among the materials of its sheet, but has no position.
it('The request that creates installations contains all selected promotional sheets that need a service order, and also bottles for which the user has entered no amount', () => {
  expect(implementationRequest(items, mainMaterials, account)).toEqual({
    materialesStockOrden: {
      idPdv: 'sol',
      listaFichas: [
        {
          idFicha: 'terrace',
          cupoSolicitado: '3',
          materiales: [
            { Codigoarticulo: 'B1', Cantidad: '4' },
            { Codigoarticulo: 'B2', Cantidad: '' },
            { Codigoarticulo: 'S1', Cantidad: '3' },
          ],
        },
        {
          idFicha: 'bar',
          cupoSolicitado: '1',
          materiales: [{ Codigoarticulo: 'B3', Cantidad: '2' }],
        },
      ],
      pos: [
        position('M1', '3'),
        position('M2', '3'),
        position('B1', '4'),
        position('B2', ''),
        position('M3', '1'),
        position('B3', '2'),
      ],
    },
  });
});
