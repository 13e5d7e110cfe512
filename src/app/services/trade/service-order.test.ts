import { Account } from '../../models/account';
import { Contact } from '../../models/contact';
import { User } from '../../models/organisation';
import { Segmentacion } from '../../models/segmentation';
import { Implementacion } from '../../models/trade-marketing';
import type { ImplementacionFrostel, SavedImplementations } from './cooling-order';
import { canBeOrdered, serviceOrder, serviceOrderRoute } from './service-order';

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

describe('Service order', () => {
  const implementation = (idImplementacion: string, pedido = 'P-1') => ({
    idImplementacion,
    actividad: 'INST',
    pedido,
    proyecto: 'PR-1',
    contactDiaAnt: 'S',
  });
  const saved: SavedImplementations = {
    listaMateriales: [{ codigoArticulo: 'M1', cantidad: '3' }],
    listaImplementaciones: ['i1', 'i2', 'i3'].map((id) => implementation(id)),
  };

  it.each([
    [implementation('i1'), true],
    [implementation('i1', ''), false],
    [{ ...implementation('i1'), actividad: '' }, false],
  ])('can be sent for the installation %j: %s', (first, expected) => {
    expect(canBeOrdered({ ...saved, listaImplementaciones: [first] })).toBe(expected);
  });

  const implementacion = Object.assign(new Implementacion(), {
    VELMO_fld_mecanicaDeObservaciones__c: 'Patio & barra = 2',
    Nombre_contacto: 'Luis Peña',
    Telefono_contacto: '+34 699',
  });
  const parts = {
    items: [{ implementacion } as ImplementacionFrostel],
    account,
    segmentation: new Segmentacion({ Velmo_fld_opbFrostel__c: 'O' }),
    user: new User({
      Alias: 'agil',
      Velmo_fld_nombreFrostel__c: 'GIL ANA',
      MobilePhone: '600',
      Email: 'ana@korvane.example',
    }),
    distributor: { KX_fld_disId__c: 'D1', KX_fld_nombreDistribuidor__c: 'Norte' },
    saved,
  };

  it("contains all fields that the org's service expects, in the expected order", () => {
    const order = serviceOrder({
      ...parts,
      contact: new Contact({ LastName: 'Ruiz', MobilePhone: '611' }),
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

  it('has empty contact fields if the point of sale has no contact', () => {
    const { PdsN1 } = serviceOrder(parts);
    expect([PdsN1.DirPersContacto, PdsN1.DirTelf1]).toEqual(['', '']);
  });

  it('is sent to a URL that contains the IDs of all installations and the encoded remarks', () => {
    expect(serviceOrderRoute(parts.items, saved)).toBe(
      'postAltaOrdenMaterial?idImplementacion=i1-i2-i3&observaciones=Patio%20%26%20barra%20%3D%202&nombre=Luis%20Pe%C3%B1a&telefono=%2B34%20699',
    );
  });
});
