import { Account } from '../../models/account';
import { Contact } from '../../models/contact';
import { Material } from '../../models/material';
import { User } from '../../models/organisation';
import { Segmentacion } from '../../models/segmentation';
import { Implementacion } from '../../models/trade-marketing';
import {
  hasStock,
  hasWrongCode,
  implementationRequest,
  isAccepted,
  serviceOrder,
  serviceOrderRoute,
  stockQuery,
  type ImplementacionFrostel,
  type ImplementationAnswer,
  type StockAnswer,
} from './cooling-order';

const materials = (...rows: [code: string, quantity: string][]) =>
  rows.map(
    ([Velmo_fld_codigoMaterialPLV__c, CupoSeleccionado]) =>
      new Material({ Velmo_fld_codigoMaterialPLV__c, CupoSeleccionado }),
  );

const offered = (sheet: string, quota: number, more = {}): ImplementacionFrostel => ({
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
  ...more,
});

const items = [
  offered('terrace', 3, {
    botellas: materials(['B1', '4'], ['B2', '']),
    pegatinas: materials(['S1', '3']),
  }),
  offered('bar', 1, { botellas: materials(['B3', '2']) }),
  offered('poster', 2, { requiereImplementacion: false }),
  offered('party', 5, { seleccionado: false, botellas: materials(['B4', '9']) }),
];
const mainMaterials = { terrace: ['M1', 'M2'], bar: ['M3'], poster: [], party: ['M4', 'M5'] };

const account = new Account({
  Id: 'sol',
  Name: 'Bar Sol',
  KX_fld_id__c: '100001',
  BillingAddress: { street: 'Mayor 1' },
  BillingCountryCode: 'ES',
  KX_fld_dirCodigoPostal__c: '43201',
  KX_fld_dirCiudad__c: 'Reus',
  KX_fld_dirProvincia__c: 'Tarragona',
});

const position = (Codigoarticulo: string, Cantidad: string) => ({
  Codigoarticulo,
  Provincia: 'Tarragona',
  Cantidad,
});

it('asks for the stock of all main materials before that of the chosen bottles', () => {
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

describe('the stock of three main materials', () => {
  const answer = (stock: number[], more = {}): StockAnswer => ({
    codigoRespuesta: 'OK',
    cantidadStock: '',
    stockSecundario: '',
    respuestaFrostelStock: {
      stockRequestSet: {
        stockRequest: {
          Estado: '0',
          posicion: { pos: stock.map((Cantidadstock) => ({ Cantidadstock })) },
          ...more,
        },
      },
    },
  });

  it.each([
    ['is enough with three units', answer([2, 0, 1, 0]), true],
    ['is not made up for by bottles', answer([2, 0, 0, 12]), false],
    ['is unknown with a wrong code', answer([7, 7, 7], { Estado: '-1' }), false],
    ['is unknown after a refusal', { ...answer([7, 7, 7]), codigoRespuesta: 'KO' }, false],
  ])('%s', (_, given, enough) => {
    expect(hasStock(given, items, mainMaterials)).toBe(enough);
  });

  it('is asked for in vain with a wrong code', () => {
    expect(hasWrongCode(answer([], { Estado: '-1' }))).toBe(true);
    expect(hasWrongCode({ ...answer([]), respuestaFrostelStock: null })).toBe(false);
  });
});

it('requests the sheets that need a service order, with the bottles that nobody chose', () => {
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

describe('the service order', () => {
  const implementation = (idImplementacion: string, pedido = 'P-1') => ({
    idImplementacion,
    actividad: 'INST',
    pedido,
    proyecto: 'PR-1',
    contactDiaAnt: 'S',
  });
  const saved: ImplementationAnswer = {
    codigoRespuesta: 'OK',
    cantidadStock: '',
    stockSecundario: '',
    listaMateriales: [{ codigoArticulo: 'M1', cantidad: '3' }],
    listaImplementaciones: ['i1', 'i2', 'i3'].map((id) => implementation(id)),
  };

  it.each([
    [saved, true],
    [{ ...saved, codigoRespuesta: 'KO' }, false],
    [{ ...saved, listaMateriales: [] }, false],
    [{ ...saved, listaImplementaciones: [] }, false],
    [{ ...saved, listaImplementaciones: [implementation('i1', '')] }, false],
  ])('follows a complete answer only', (answer, accepted) => {
    expect(isAccepted(answer)).toBe(accepted);
  });

  const request = offered('terrace', 3);
  Object.assign(request.implementacion, {
    VELMO_fld_mecanicaDeObservaciones__c: 'Patio & barra = 2',
    Nombre_contacto: 'Luis Peña',
    Telefono_contacto: '+34 699',
  });
  const parts = {
    items: [request, ...items],
    account,
    segmentation: new Segmentacion({ Velmo_fld_opbFrostel__c: 'O' }),
    user: new User({
      Alias: 'agil',
      Velmo_fld_nombreFrostel__c: 'GIL ANA',
      MobilePhone: '600',
      Email: 'ana@korvane.example',
    }),
    saved,
  };

  it('carries every member in the sequence of the service', () => {
    const order = serviceOrder({
      ...parts,
      contact: new Contact({ LastName: 'Ruiz', MobilePhone: '611' }),
      distributor: { KX_fld_disId__c: 'D1', KX_fld_nombreDistribuidor__c: 'Norte' },
    });
    const values = (part: object) => Object.values(part).join('|');
    expect(Object.keys(order)).toEqual(['PdsN1', 'OdsHeader', 'PdsN2', 'operacion', 'Id']);
    expect(values(order.PdsN1)).toBe(
      'Bar Sol||Mayor 1|||43201|Reus|Tarragona|ES|Ruiz|611||||||||||',
    );
    expect(values(order.OdsHeader)).toBe('P-1|Patio & barra = 2|S|||||Luis Peña|+34 699|');
    expect(values(order.PdsN2)).toBe(
      '100001|||PR-1|agil|GIL ANA|600|ana@korvane.example|D1|Norte||O|',
    );
    expect(order.operacion).toEqual([
      {
        Actividad: 'INST',
        componente: [{ codMaterial: 'M1', cantidad: '3', series: [{ serie: '', tag: '' }] }],
      },
    ]);
    expect(order.Id).toEqual({ Idinterf: 'i1' });
  });

  it('has empty texts without a contact and a distributor', () => {
    const { PdsN1, PdsN2 } = serviceOrder(parts);
    expect([PdsN1.DirPersContacto, PdsN1.DirTelf1]).toEqual(['', '']);
    expect([PdsN2.Distribuidor, PdsN2.NombreDistribuidor]).toEqual(['', '']);
  });

  it('names all implementations in its address, and keeps remarks in one piece', () => {
    expect(serviceOrderRoute(parts.items, saved)).toBe(
      'postAltaOrdenMaterial?idImplementacion=i1-i2-i3&observaciones=Patio%20%26%20barra%20%3D%202&nombre=Luis%20Pe%C3%B1a&telefono=%2B34%20699',
    );
  });
});
