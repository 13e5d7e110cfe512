import type { Account, DistribuidorPreferente } from '../../models/account';
import type { Material } from '../../models/material';
import type { Implementacion } from '../../models/trade-marketing';
import type { OrgTime } from '../org/org-clock';

/** A promotional sheet that the user can select when requesting material for a point of sale. */
export interface ImplementacionFrostel {
  implementacion: Implementacion;
  /** Whether the user has selected the promotional sheet. Only selected sheets are sent to the org. */
  seleccionado: boolean;
  /** Whether the material of the promotional sheet is delivered through a service order. */
  requiereImplementacion: boolean;
  /** Whether the promotional sheet can only be requested together with other promotional sheets. */
  implementacionCondicionada: boolean;
  tieneMaterialSecundario: boolean;
  pegatinas: Material[];
  botellas: Material[];
  /** Number of bottles that the user has to select to go with the requested material. */
  maxUnidadesSecundarios: number;
  /**
   * Whether the org has already created the installation for this promotional sheet. If so, it isn't sent
   * again, and the user can't change it.
   */
  creada?: boolean;
  /**
   * Data that was last sent to the org for this promotional sheet. If the response was lost, this data helps
   * to find the created installation in the org.
   */
  enviada?: SentRequest;
  /**
   * Progress of the whole request, which can contain several promotional sheets. Stored only in the first
   * sheet.
   */
  progreso?: RequestProgress;
}

/**
 * Data that was last sent to the org for a promotional sheet. On the org's clock, `from` is the start of the
 * first attempt, and `until` the end of the latest one.
 */
export interface SentRequest extends Partial<OrgTime> {
  /** Body of the HTTP request as a text, to find out later whether the user has changed something since. */
  bodyText: string;
  /**
   * Content of the requested installation in the form in which the org stores it, to find the created
   * installation in the org.
   */
  storedText: string;
}

/**
 * Progress of a request for promotional material. Contains only plain values, so that the request can be
 * copied when the user adds promotional sheets to it.
 */
export interface RequestProgress {
  /**
   * IDs of the installations that the org had when they were last read. Installations with other IDs may have
   * been created by this request.
   */
  previousIds: string[];
  /**
   * IDs of installations that still have to be deleted in the org, because they are duplicates or contain old
   * amounts.
   */
  idsToDelete: string[];
  /** Created installations whose service order the org has not accepted yet. */
  awaitingOrder?: SavedImplementations;
}

export type Distributor = Pick<
  DistribuidorPreferente,
  'KX_fld_disId__c' | 'KX_fld_nombreDistribuidor__c'
>;

/**
 * Codes of the main materials of promotional sheets, such as parasols. The key is the ID of the promotional
 * sheet.
 */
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

export interface StockTexts {
  codigoRespuesta: string;
  /** Message about main materials that are out of stock, such as parasols. */
  cantidadStock: string;
  /** Message about secondary materials that are out of stock, such as bottles. */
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

/**
 * Returns the body of the stock query for the selected promotional sheets. The main materials, such as
 * parasols, have to come first, because `hasStock` only counts the stock of the first materials in the
 * response.
 */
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

/** Whether the stock query contained a material code that doesn't exist. */
export const hasWrongCode = (answer: StockAnswer) => stockOf(answer)?.Estado === '-1';

/**
 * Whether there is enough stock of the main materials, such as parasols. Three different main materials need
 * a stock of at least three units in total.
 */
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

/**
 * Returns the body of the HTTP request that creates installations for the selected promotional sheets that
 * need a service order.
 */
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
