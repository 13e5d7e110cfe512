import type { Account } from '../../models/account';
import type { Implementacion } from '../../models/trade-marketing';
import { isCreatedIn } from '../org/org-clock';
import { shortId } from '../utils/short-id';
import {
  implementationRequest,
  quotaOf,
  sheetIdOf,
  type ImplementacionFrostel,
  type MainMaterials,
  type RequestProgress,
  type SavedImplementations,
  type SentRequest,
} from './cooling-order';
import { quantityOf, type RequestedPart } from './requested-parts';
import { canBeOrdered } from './service-order';

export interface MaterialRequest {
  items: ImplementacionFrostel[];
  account: Account;
  /**
   * Codes of the main materials, such as parasols. Contains only promotional sheets that need a service order
   * and whose installations the org hasn't created yet.
   */
  materials: MainMaterials;
  progress: RequestProgress;
}

/** Whether the promotional sheet is selected, but the org hasn't created its installation yet. */
export const needsCreation = ({ seleccionado, creada }: ImplementacionFrostel) =>
  seleccionado && !creada;

/**
 * Whether the org has created the installations of the request, but hasn't accepted their service order yet.
 */
export const isOrderMissing = ([first]: ImplementacionFrostel[]) =>
  !!first?.progreso?.awaitingOrder;

/**
 * Whether the service order for the installation is missing and can be sent. Material that has been delivered
 * needs no order, even if the org has neither the order's number nor the day of the delivery.
 */
export const isOrderDue = (row: Implementacion) =>
  ![row.Estado, row.Velmo_fld_estadoEntrega__c].includes('Entregada') &&
  !row.Velmo_fld_codigoODSFrostel__c &&
  !row.Velmo_fld_fechaRealDeEntrega__c &&
  canBeOrdered({ listaMateriales: [], listaImplementaciones: [referenceOf(row)] });

/** Returns the body of the HTTP request that creates an installation without a service order. */
export const creationBody = (item: ImplementacionFrostel, { items, account }: MaterialRequest) => ({
  Velmo_fld_cupoSolicitado__c: quotaOf(item),
  Velmo_fld_cuenta__c: account.Id,
  Velmo_fld_fichaPromocional__c: sheetIdOf(item),
  Velmo_fld_mecanicaDeObservaciones__c:
    items[0].implementacion.VELMO_fld_mecanicaDeObservaciones__c,
});

/**
 * Returns the data that is sent to the org for one promotional sheet. After a lost response, this data is
 * compared with the installations in the org, to find the one that was created.
 */
export function sentRequestOf(item: ImplementacionFrostel, request: MaterialRequest): SentRequest {
  if (!item.requiereImplementacion) {
    const body = creationBody(item, request);
    const remarks = body.Velmo_fld_mecanicaDeObservaciones__c;
    return {
      bodyText: JSON.stringify(body),
      storedText: textOf(item.implementacion, [remarks.trim()]),
    };
  }
  const body = implementationRequest([item], request.materials, request.account);
  const materialTexts = [...item.botellas, ...item.pegatinas]
    .filter(({ CupoSeleccionado }) => CupoSeleccionado)
    .map((material) => `${material.CupoSeleccionado} ${material.Velmo_fld_nombreMaterialPLV__c}`);
  return { bodyText: JSON.stringify(body), storedText: textOf(item.implementacion, materialTexts) };
}

/** Adds installations to `progress.awaitingOrder`, the list of those that still need a service order. */
export function addAwaitingOrder(
  progress: RequestProgress,
  implementations: SavedImplementations,
): void {
  const { awaitingOrder } = progress;
  progress.awaitingOrder = {
    listaMateriales: [
      ...(awaitingOrder?.listaMateriales ?? []),
      ...implementations.listaMateriales,
    ],
    listaImplementaciones: [
      ...(awaitingOrder?.listaImplementaciones ?? []),
      ...implementations.listaImplementaciones,
    ],
  };
}

/** Whether the installation belongs to the request and still needs a service order. */
export const isAwaitingOrder = ({ Id }: Implementacion, progress?: RequestProgress) =>
  !!progress?.awaitingOrder?.listaImplementaciones.some(
    ({ idImplementacion }) => shortId(idImplementacion) === shortId(Id),
  );

/**
 * Returns the installations that are new in the org since the latest check. The org may have created them for
 * this request, although the response was lost. Excludes installations that are already known to belong to
 * the request, and those that have a service order.
 */
export const unmatchedOf = (progress: RequestProgress, rows: Implementacion[]) =>
  rows.filter(
    (row) =>
      !progress.previousIds.includes(row.Id) &&
      !isAwaitingOrder(row, progress) &&
      !row.Velmo_fld_codigoODSFrostel__c,
  );

/**
 * Finds the installations that the org has created for this request, even if the response was lost, and marks
 * their promotional sheets as created. Duplicates, and installations whose amounts the user has changed
 * since, are added to `progress.idsToDelete`.
 *
 * The user may have requested the same material on another tablet. Therefore, only installations that were
 * created while this request was being sent are deleted.
 */
export function matchImplementations(
  request: MaterialRequest,
  rows: Implementacion[],
  parts: RequestedPart[],
): void {
  const { items, progress } = request;
  const rowsWithText = rows.map((row) => ({ row, text: storedTextOf(row, parts) }));
  for (const item of items) {
    const { enviada } = item;
    if (!enviada) continue;
    const matchingRows = rowsWithText
      .filter(({ text }) => text === enviada.storedText)
      .map(({ row }) => row);
    // If an installation needs a service order, the response to its creation contains its ID. Therefore,
    // don't search for it after the org has confirmed it.
    const isUnmatched = item.creada
      ? !item.requiereImplementacion
      : needsCreation(item) && enviada.bodyText === sentRequestOf(item, request).bodyText;
    const matchedRow = isUnmatched
      ? matchingRows.find((row) => isCreatedIn(enviada, row, maxProcessingTime))
      : undefined;
    const surplusRows = matchingRows.filter(
      (row) => row !== matchedRow && isCreatedIn(enviada, row),
    );
    progress.idsToDelete.push(...surplusRows.map(({ Id }) => Id));
    if (matchedRow && !item.creada) {
      if (item.requiereImplementacion)
        addAwaitingOrder(progress, toSavedImplementations(matchedRow, item, request));
      item.creada = true;
    }
    // If the org hasn't created the installation yet, keep the sent data for the next check, because the org
    // may still be processing the request.
    if (item.creada) item.enviada = undefined;
  }
}

/** Returns the installations of the request that are not part of a service order yet. */
export const unorderedOf = (progress: RequestProgress, rows: Implementacion[]) =>
  rows.filter((row) => isAwaitingOrder(row, progress) && !row.Velmo_fld_codigoODSFrostel__c);

/** Returns the number of the service order for the requested material, if the org has accepted one. */
export const orderNumberOf = (progress: RequestProgress, rows: Implementacion[]) =>
  rows.find((row) => isAwaitingOrder(row, progress) && row.Velmo_fld_codigoODSFrostel__c)
    ?.Velmo_fld_codigoODSFrostel__c;

/**
 * Returns the data that the org normally returns after creating an installation. Necessary if this response
 * was lost, or if the request was made on another tablet.
 */
export function toSavedImplementations(
  row: Implementacion,
  item: ImplementacionFrostel,
  { materials, account }: Pick<MaterialRequest, 'materials' | 'account'>,
): SavedImplementations {
  const { pos } = implementationRequest([item], materials, account).materialesStockOrden;
  return {
    listaMateriales: pos
      .filter(({ Cantidad }) => Cantidad)
      .map(({ Codigoarticulo, Cantidad }) => ({
        codigoArticulo: Codigoarticulo,
        cantidad: Cantidad,
      })),
    listaImplementaciones: [referenceOf(row)],
  };
}

/** Returns those fields of an installation that its service order needs. */
const referenceOf = (row: Implementacion) => ({
  idImplementacion: row.Id,
  actividad: row.Velmo_fld_actividad__c,
  pedido: row.Velmo_fld_codigoPedido__c,
  proyecto: row.Velmo_fld_proyecto__c ?? '',
  contactDiaAnt: row.Velmo_fld_contactDiaAnt__c ?? '',
});

/**
 * Longest time in milliseconds for which the org is expected to continue processing a request after the
 * connection has broken.
 */
const maxProcessingTime = 20_000;

/**
 * Returns the content of an installation in the org as a text, to compare it with the data that was sent. For
 * installations with a service order, the text contains the secondary materials, such as bottles, instead of
 * the remarks, because the org adds the remarks later.
 */
function storedTextOf(row: Implementacion, parts: RequestedPart[]): string {
  const materialTexts = parts
    .filter((part) => part.Velmo_fld_implementacion__c === row.Id)
    .map((part) => `${quantityOf(part)} ${part.Velmo_fld_nombreMaterialPLV__c}`);
  return textOf(
    row,
    row.Velmo_fld_codigoPedido__c ? materialTexts : [row.VELMO_fld_mecanicaDeObservaciones__c],
  );
}

const textOf = (row: Implementacion, details: string[]) =>
  [row.VELMO_fld_fichaPromocional__c, row.VELMO_fld_cupoSolicitado__c, ...details.sort()].join(
    '\n',
  );
