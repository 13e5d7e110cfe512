import type { Account, DistribuidorPreferente } from '../../models/account';
import type { Material } from '../../models/material';
import type { Implementacion } from '../../models/trade-marketing';
import type { OrgTime } from '../org/http.service';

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
  /** What the org was asked for it last, until it is seen to have made it: the answer may be lost. */
  enviada?: Sending;
  /** How far the request has come. The first item carries it, as it does the remarks. */
  progreso?: RequestProgress;
}

/** With the org's time from the first sending to the end of the last. */
export interface Sending extends Partial<OrgTime> {
  /** All that was sent, as a text to compare. */
  text: string;
  /** The same as the org holds it. */
  made: string;
}

/** Plain values only: the request is copied while the user adds sheets. */
export interface RequestProgress {
  /** Ids of the implementations that the org had when it was asked last: what was sent since is none of them. */
  before: string[];
  /** Ids of those that it has made too much, until they are removed. */
  surplus: string[];
  /** What still waits for its service order. */
  saved?: SavedImplementations;
}

export type Distributor = Pick<
  DistribuidorPreferente,
  'KX_fld_disId__c' | 'KX_fld_nombreDistribuidor__c'
>;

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
export interface StockTexts {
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

export interface SavedImplementations {
  listaMateriales: { codigoArticulo: string; cantidad: string }[];
  listaImplementaciones: {
    idImplementacion: string;
    actividad: string;
    pedido: string;
    proyecto: string;
    contactDiaAnt: string;
  }[];
}

export type ImplementationAnswer = StockTexts & SavedImplementations;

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

const stockOf = ({ respuestaFrostelStock }: StockAnswer) =>
  respuestaFrostelStock?.stockRequestSet.stockRequest;

const chosenOf = (items: ImplementacionFrostel[]) =>
  items.filter(({ seleccionado }) => seleccionado);

export const sheetOf = ({ implementacion }: ImplementacionFrostel) =>
  implementacion.VELMO_fld_fichaPromocional__c;

export const quotaOf = ({ implementacion }: ImplementacionFrostel) =>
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
