import type { Account, DistribuidorPreferente } from '../../models/account';
import type { Material } from '../../models/material';
import type { Implementacion } from '../../models/trade-marketing';
import type { OrgTime } from '../org/http.service';

/** A promotional sheet that the user can select for a request. */
export interface ImplementacionFrostel {
  implementacion: Implementacion;
  /** Whether the user has selected the sheet. Other sheets aren't sent. */
  seleccionado: boolean;
  /** Whether the sheet needs a service order. */
  requiereImplementacion: boolean;
  /** Whether the sheet can only be requested together with others. */
  implementacionCondicionada: boolean;
  tieneMaterialSecundario: boolean;
  pegatinas: Material[];
  botellas: Material[];
  /** Number of bottles that the user has to select for the requested quota. */
  maxUnidadesSecundarios: number;
  /** Whether the org has created the implementation. If so, it is neither sent again nor changed here. */
  creada?: boolean;
  /** Last request for the sheet, needed to find its implementation in the org if the response is lost. */
  enviada?: SentRequest;
  /** Progress of the whole request. Only stored in its first sheet, like the remarks. */
  progreso?: RequestProgress;
}

/** The last request for a sheet, with the org's time from the first attempt to the end of the last one. */
export interface SentRequest extends Partial<OrgTime> {
  /** Request body as a text, to find out whether the user has changed something since. */
  bodyText: string;
  /** Content of the request as the org stores it, to find the implementation there. */
  storedText: string;
}

/** Progress of a request. It only contains plain values, because it is copied while the user adds sheets. */
export interface RequestProgress {
  /** IDs of the implementations that existed at the last check. New ones can be from the request. */
  previousIds: string[];
  /** IDs of duplicate and outdated implementations in the org, until they are deleted. */
  idsToDelete: string[];
  /** Implementations that still need their service order. */
  awaitingOrder?: SavedImplementations;
}

export type Distributor = Pick<
  DistribuidorPreferente,
  'KX_fld_disId__c' | 'KX_fld_nombreDistribuidor__c'
>;

/** Codes of the main materials, by the ID of their sheet. */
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

/** Response code, and messages about missing main and secondary materials. */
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

/** Returns the stock query for the selected sheets. `hasStock` expects the main materials first. */
export function stockQuery(
  items: ImplementacionFrostel[],
  materials: MainMaterials,
  account: Account,
): EntradaConsultaStock {
  const selectedItems = selectedItemsOf(items);
  const bottles = selectedItems.flatMap(({ botellas }) => botellas);
  return {
    materialesStock: {
      listaFichas: selectedItems.map((item) => ({ idFicha: sheetIdOf(item) })),
      pos: [
        ...selectedItems.flatMap((item) => mainPositions(item, materials, account)),
        ...bottlePositions(bottles, account).filter(({ Cantidad }) => Cantidad),
      ],
    },
  };
}

/** Whether the stock system doesn't know one of the material codes. */
export const hasWrongCode = (answer: StockAnswer) => stockOf(answer)?.Estado === '-1';

/** Whether the total stock of all main materials is at least as high as the number of these materials. */
export function hasStock(
  answer: StockAnswer,
  items: ImplementacionFrostel[],
  materials: MainMaterials,
): boolean {
  if (answer.codigoRespuesta !== 'OK' || hasWrongCode(answer)) return false;
  const materialCount = selectedItemsOf(items).flatMap((item) => materials[sheetIdOf(item)]).length;
  const positions = stockOf(answer)?.posicion.pos ?? [];
  const units = positions
    .slice(0, materialCount)
    .reduce((sum, { Cantidadstock = 0 }) => sum + Cantidadstock, 0);
  return units >= materialCount;
}

/** Returns the request for the selected sheets that need a service order. */
export function implementationRequest(
  items: ImplementacionFrostel[],
  materials: MainMaterials,
  account: Account,
): EntradaMaterialStock {
  const selectedItems = selectedItemsOf(items).filter((item) => item.requiereImplementacion);
  return {
    materialesStockOrden: {
      idPdv: account.Id,
      listaFichas: selectedItems.map((item) => ({
        idFicha: sheetIdOf(item),
        cupoSolicitado: quotaOf(item),
        materiales: [...item.botellas, ...item.pegatinas].map((material) => ({
          Codigoarticulo: material.Velmo_fld_codigoMaterialPLV__c,
          Cantidad: material.CupoSeleccionado,
        })),
      })),
      pos: selectedItems.flatMap((item) => [
        ...mainPositions(item, materials, account),
        ...bottlePositions(item.botellas, account),
      ]),
    },
  };
}

const stockOf = ({ respuestaFrostelStock }: StockAnswer) =>
  respuestaFrostelStock?.stockRequestSet.stockRequest;

const selectedItemsOf = (items: ImplementacionFrostel[]) =>
  items.filter(({ seleccionado }) => seleccionado);

export const sheetIdOf = ({ implementacion }: ImplementacionFrostel) =>
  implementacion.VELMO_fld_fichaPromocional__c;

export const quotaOf = ({ implementacion }: ImplementacionFrostel) =>
  String(implementacion.VELMO_fld_cupoSolicitado__c);

const mainPositions = (item: ImplementacionFrostel, materials: MainMaterials, account: Account) =>
  materials[sheetIdOf(item)].map((code) => position(code, account, quotaOf(item)));

const bottlePositions = (bottles: Material[], account: Account) =>
  bottles.map((bottle) =>
    position(bottle.Velmo_fld_codigoMaterialPLV__c, account, bottle.CupoSeleccionado),
  );

const position = (code: string, account: Account, quantity: string): StockPosition => ({
  Codigoarticulo: code,
  Provincia: account.KX_fld_dirProvincia__c,
  Cantidad: quantity,
});
