import type { Account } from '../../models/account';
import type { Contact } from '../../models/contact';
import type { User } from '../../models/organisation';
import type { Segmentacion } from '../../models/segmentation';
import { addressParameters } from '../utils/address-parameters';
import type { Distributor, ImplementacionFrostel, SavedImplementations } from './cooling-order';

/** Whether the org has returned all data about the installation that the service order needs. */
export function canBeOrdered({ listaImplementaciones: [first] }: SavedImplementations): boolean {
  return !!(first.idImplementacion && first.actividad && first.pedido);
}

interface ServiceOrderParts {
  items: ImplementacionFrostel[];
  account: Account;
  contact?: Contact;
  segmentation: Segmentacion;
  distributor: Distributor;
  user: User;
  /** Installations that the org has created for the request, with their materials. */
  saved: SavedImplementations;
}

export type EntradaCrearImplementacion = ReturnType<typeof serviceOrder>;

/**
 * Returns the body of the HTTP request for a service order. The org's service expects all of these fields in
 * this order, even if they are empty.
 */
export function serviceOrder(parts: ServiceOrderParts) {
  const { account, contact, segmentation, distributor, user, saved } = parts;
  const { implementacion } = parts.items[0];
  const [first] = saved.listaImplementaciones;
  return {
    PdsN1: {
      NomEstablecimiento: account.Name,
      ObservacionesN1: '',
      DirCalle: account.BillingAddress.street,
      DirCalle4: '',
      DirNumero: '',
      DirCp: account.KX_fld_dirCodigoPostal__c,
      DirLocalidad: account.KX_fld_dirCiudad__c,
      DirProvincia: account.KX_fld_dirProvincia__c,
      DirPais: account.BillingCountryCode,
      DirPersContacto: contact?.LastName ?? '',
      DirTelf1: contact?.MobilePhone ?? '',
      DirTelf2: '',
      DirEmail: '',
      CifPds: '',
      NifRazonSocial: '',
      NombreRazonSocial: '',
      DireccionRazonSocial: '',
      NombreRepresentante: '',
      TlfRepresentante: '',
      NifRepresentante: '',
      MailRepresentante: '',
    },
    OdsHeader: {
      Pedido: first.pedido,
      Observaciones: implementacion.VELMO_fld_mecanicaDeObservaciones__c,
      ContactarDiaAnt: first.contactDiaAnt,
      NroOrdenAx: implementacion.Velmo_fld_codigoODSFrostel__c,
      HoraIni: '',
      FechaFin: '',
      HoraFin: '',
      ContOdsNombre: implementacion.Nombre_contacto,
      ContOdsTelefono: implementacion.Telefono_contacto,
      ContOdsEmail: '',
    },
    PdsN2: {
      CodPdsN2: account.KX_fld_id__c,
      CodPdsFrostel: '',
      ObservacionesN2: '',
      Proyecto: first.proyecto,
      Comercial: user.Alias,
      NombreComercial: user.Velmo_fld_nombreFrostel__c,
      TelfComercial: user.MobilePhone,
      MailComercial: user.Email,
      Distribuidor: distributor.KX_fld_disId__c,
      NombreDistribuidor: distributor.KX_fld_nombreDistribuidor__c,
      DireccionDistrib: '',
      Caracteristica1: segmentation.Velmo_fld_opbFrostel__c,
      Caracteristica2: '',
    },
    operacion: [
      {
        Actividad: first.actividad,
        componente: saved.listaMateriales.map(({ codigoArticulo, cantidad }) => ({
          codMaterial: codigoArticulo,
          cantidad,
          series: [{ serie: '', tag: '' }],
        })),
      },
    ],
    Id: { Idinterf: first.idImplementacion },
  };
}

/**
 * Returns the path to which the service order is sent. Its parameters contain the IDs of all installations,
 * the remarks and the contact.
 */
export function serviceOrderRoute(
  [{ implementacion }]: ImplementacionFrostel[],
  { listaImplementaciones }: SavedImplementations,
): string {
  const ids = listaImplementaciones.map(({ idImplementacion }) => idImplementacion).join('-');
  const parameters = addressParameters({
    observaciones: implementacion.VELMO_fld_mecanicaDeObservaciones__c,
    nombre: implementacion.Nombre_contacto,
    telefono: implementacion.Telefono_contacto,
  });
  return `postAltaOrdenMaterial?idImplementacion=${ids}${parameters}`;
}
