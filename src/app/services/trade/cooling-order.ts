import type { Account, DistribuidorPreferente } from '../../models/account';
import type { Contact } from '../../models/contact';
import type { Material } from '../../models/material';
import type { User } from '../../models/organisation';
import type { Segmentacion } from '../../models/segmentation';
import type { Implementacion } from '../../models/trade-marketing';
import { addressParameters } from '../utils/address-parameters';

/** A promotional sheet that is offered in a request for a point of sale. */
export interface ImplementacionFrostel {
  implementacion: Implementacion;
  /** Only chosen sheets are sent. */
  seleccionado: boolean;
  /** The sheet needs a service order. */
  requiereImplementacion: boolean;
  /** The sheet may not be sent without others. */
  implementacionCondicionada: boolean;
  tieneMaterialSecundario: boolean;
  pegatinas: Material[];
  botellas: Material[];
  /** Bottles to choose for the requested quota. */
  maxUnidadesSecundarios: number;
  /** The org has made the implementation: it is not sent again, and cannot be changed here any more. */
  creada?: boolean;
}

/** The codes of each sheet's main materials, by the sheet's id. */
export type MainMaterials = Record<string, string[]>;

interface StockPosition {
  Codigoarticulo: string;
  Provincia: string;
  Cantidad: string;
}

export interface EntradaConsultaStock {
  materialesStock: MaterialStock;
}

export interface MaterialStock {
  listaFichas: { idFicha: string }[];
  pos: StockPosition[];
}

/** The two texts say what is short, when something is. */
interface StockTexts {
  codigoRespuesta: string;
  cantidadStock: string;
  stockSecundario: string;
}

export interface StockAnswer extends StockTexts {
  respuestaFrostelStock: {
    stockRequestSet: {
      stockRequest: { Estado: string; posicion: { pos: { Cantidadstock?: number }[] } };
    };
  } | null;
}

export interface EntradaMaterialStock {
  materialesStockOrden: MaterialOrdenStock;
}

export interface MaterialOrdenStock {
  idPdv: string;
  listaFichas: FichaFrostel[];
  pos: StockPosition[];
}

export interface FichaFrostel {
  idFicha: string;
  cupoSolicitado: string;
  materiales: Omit<StockPosition, 'Provincia'>[];
}

export interface ImplementationAnswer extends StockTexts {
  listaMateriales: { codigoArticulo: string; cantidad: string }[];
  listaImplementaciones: {
    idImplementacion: string;
    actividad: string;
    pedido: string;
    proyecto: string;
    contactDiaAnt: string;
  }[];
}

/** Lists the main materials of all sheets first: `hasStock` counts on it. */
export function stockQuery(
  items: ImplementacionFrostel[],
  materials: MainMaterials,
  account: Account,
): EntradaConsultaStock {
  const chosen = chosenOf(items);
  const bottles = chosen.flatMap(({ botellas }) => botellas);
  return {
    materialesStock: {
      listaFichas: chosen.map((item) => ({ idFicha: sheetOf(item) })),
      pos: [
        ...chosen.flatMap((item) => mainPositions(item, materials, account)),
        ...bottlePositions(bottles, account).filter(({ Cantidad }) => Cantidad),
      ],
    },
  };
}

/** Whether the stock system does not know one of the codes. */
export const hasWrongCode = (answer: StockAnswer) => stockOf(answer)?.Estado === '-1';

/** Whether the stock has as many units of the main materials as the query had positions for them. */
export function hasStock(
  answer: StockAnswer,
  items: ImplementacionFrostel[],
  materials: MainMaterials,
): boolean {
  if (answer.codigoRespuesta !== 'OK' || hasWrongCode(answer)) return false;
  const wanted = chosenOf(items).flatMap((item) => materials[sheetOf(item)]).length;
  const positions = stockOf(answer)?.posicion.pos ?? [];
  const units = positions
    .slice(0, wanted)
    .reduce((sum, { Cantidadstock = 0 }) => sum + Cantidadstock, 0);
  return units >= wanted;
}

/** Asks for the chosen sheets that need a service order. */
export function implementationRequest(
  items: ImplementacionFrostel[],
  materials: MainMaterials,
  account: Account,
): EntradaMaterialStock {
  const chosen = chosenOf(items).filter((item) => item.requiereImplementacion);
  return {
    materialesStockOrden: {
      idPdv: account.Id,
      listaFichas: chosen.map((item) => ({
        idFicha: sheetOf(item),
        cupoSolicitado: quotaOf(item),
        materiales: [...item.botellas, ...item.pegatinas].map((material) => ({
          Codigoarticulo: material.Velmo_fld_codigoMaterialPLV__c,
          Cantidad: material.CupoSeleccionado,
        })),
      })),
      pos: chosen.flatMap((item) => [
        ...mainPositions(item, materials, account),
        ...bottlePositions(item.botellas, account),
      ]),
    },
  };
}

/** Whether the implementations were saved and a service order can follow. */
export function isAccepted(answer: ImplementationAnswer): boolean {
  if (answer.codigoRespuesta !== 'OK' || !answer.listaMateriales.length) return false;
  const [first] = answer.listaImplementaciones;
  return !!(first?.idImplementacion && first.actividad && first.pedido);
}

interface ServiceOrderParts {
  items: ImplementacionFrostel[];
  account: Account;
  contact?: Contact;
  segmentation: Segmentacion;
  distributor?: Pick<DistribuidorPreferente, 'KX_fld_disId__c' | 'KX_fld_nombreDistribuidor__c'>;
  user: User;
  /** What the org has saved before. */
  saved: ImplementationAnswer;
}

export type EntradaCrearImplementacion = ReturnType<typeof serviceOrder>;

/** The order that brings the equipment. The service expects every member, in this sequence. */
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
      Distribuidor: distributor?.KX_fld_disId__c ?? '',
      NombreDistribuidor: distributor?.KX_fld_nombreDistribuidor__c ?? '',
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

/** The service that takes the order is told once more whom to call, and for which implementations. */
export function serviceOrderRoute(
  [{ implementacion }]: ImplementacionFrostel[],
  { listaImplementaciones }: ImplementationAnswer,
): string {
  const ids = listaImplementaciones.map(({ idImplementacion }) => idImplementacion).join('-');
  const parameters = addressParameters({
    observaciones: implementacion.VELMO_fld_mecanicaDeObservaciones__c,
    nombre: implementacion.Nombre_contacto,
    telefono: implementacion.Telefono_contacto,
  });
  return `postAltaOrdenMaterial?idImplementacion=${ids}${parameters}`;
}

const stockOf = ({ respuestaFrostelStock }: StockAnswer) =>
  respuestaFrostelStock?.stockRequestSet.stockRequest;

const chosenOf = (items: ImplementacionFrostel[]) =>
  items.filter(({ seleccionado }) => seleccionado);

const sheetOf = ({ implementacion }: ImplementacionFrostel) =>
  implementacion.VELMO_fld_fichaPromocional__c;

const quotaOf = ({ implementacion }: ImplementacionFrostel) =>
  String(implementacion.VELMO_fld_cupoSolicitado__c);

const mainPositions = (item: ImplementacionFrostel, materials: MainMaterials, account: Account) =>
  materials[sheetOf(item)].map((code) => position(code, account, quotaOf(item)));

const bottlePositions = (bottles: Material[], account: Account) =>
  bottles.map((bottle) =>
    position(bottle.Velmo_fld_codigoMaterialPLV__c, account, bottle.CupoSeleccionado),
  );

const position = (code: string, account: Account, quantity: string): StockPosition => ({
  Codigoarticulo: code,
  Provincia: account.KX_fld_dirProvincia__c,
  Cantidad: quantity,
});
