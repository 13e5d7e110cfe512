import type { Account } from '../../models/account';
import type { Implementacion } from '../../models/trade-marketing';
import { isMadeIn } from '../org/http.service';
import {
  implementationRequest,
  quotaOf,
  sheetOf,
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
  /** Main materials of the unsent sheets that need a service order. */
  materials: MainMaterials;
  progress: RequestProgress;
}

/** Whether the sheet is selected, but the org hasn't created its implementation yet. */
export const isOpen = ({ seleccionado, creada }: ImplementacionFrostel) => seleccionado && !creada;

/** Whether the org has the implementations of the request, but not their service order. */
export const isOrderMissing = ([first]: ImplementacionFrostel[]) => !!first?.progreso?.saved;

/** Whether the implementation can be ordered, but nobody has done so yet. */
export const isOrderDue = (row: Implementacion) =>
  !row.Velmo_fld_codigoODSFrostel__c &&
  !row.Velmo_fld_fechaRealDeEntrega__c &&
  canBeOrdered({ listaMateriales: [], listaImplementaciones: [referenceOf(row)] });

/** Returns the request body for a sheet that needs no service order. */
export const plainCreation = (
  item: ImplementacionFrostel,
  { items, account }: MaterialRequest,
) => ({
  Velmo_fld_cupoSolicitado__c: quotaOf(item),
  Velmo_fld_cuenta__c: account.Id,
  Velmo_fld_fichaPromocional__c: sheetOf(item),
  Velmo_fld_mecanicaDeObservaciones__c:
    items[0].implementacion.VELMO_fld_mecanicaDeObservaciones__c,
});

/** Returns the content of the request for one sheet, to compare it with the org's records later. */
export function sendingOf(item: ImplementacionFrostel, request: MaterialRequest): SentRequest {
  if (!item.requiereImplementacion) {
    const body = plainCreation(item, request);
    const remarks = body.Velmo_fld_mecanicaDeObservaciones__c;
    return { text: JSON.stringify(body), made: textOf(item.implementacion, [remarks.trim()]) };
  }
  const body = implementationRequest([item], request.materials, request.account);
  const chosen = [...item.botellas, ...item.pegatinas]
    .filter(({ CupoSeleccionado }) => CupoSeleccionado)
    .map((one) => `${one.CupoSeleccionado} ${one.Velmo_fld_nombreMaterialPLV__c}`);
  return { text: JSON.stringify(body), made: textOf(item.implementacion, chosen) };
}

/** Adds implementations to those that need a service order. */
export function addAwaitingOrder(progress: RequestProgress, added: SavedImplementations): void {
  const { saved } = progress;
  progress.saved = {
    listaMateriales: [...(saved?.listaMateriales ?? []), ...added.listaMateriales],
    listaImplementaciones: [
      ...(saved?.listaImplementaciones ?? []),
      ...added.listaImplementaciones,
    ],
  };
}

/** Whether the implementation belongs to the request and still needs a service order. */
export const isAwaitingOrder = ({ Id }: Implementacion, progress?: RequestProgress) =>
  !!progress?.saved?.listaImplementaciones.some(({ idImplementacion }) => idImplementacion === Id);

/** Returns new implementations that may belong to the request. Those already ordered are excluded. */
export const unmatchedOf = (progress: RequestProgress, rows: Implementacion[]) =>
  rows.filter(
    (row) =>
      !progress.before.includes(row.Id) &&
      !isAwaitingOrder(row, progress) &&
      !row.Velmo_fld_codigoODSFrostel__c,
  );

/**
 * Finds the implementations that the org created for this request, even if the response was lost. Duplicates
 * and versions that the user has changed since are marked as surplus. The user may have requested the same on
 * another tablet, so this only applies to implementations created while this request was being sent.
 */
export function matchImplementations(
  request: MaterialRequest,
  rows: Implementacion[],
  parts: RequestedPart[],
): void {
  const { items, progress } = request;
  const held = rows.map((row) => ({ row, text: storedTextOf(row, parts) }));
  for (const item of items) {
    const { enviada } = item;
    if (!enviada) continue;
    const alike = held.filter(({ text }) => text === enviada.made).map(({ row }) => row);
    // A created implementation that needs a service order is already known by its ID.
    const isMissing = item.creada
      ? !item.requiereImplementacion
      : isOpen(item) && enviada.text === sendingOf(item, request).text;
    const kept = isMissing
      ? alike.find((row) => isMadeIn(enviada, row, maxProcessingTime))
      : undefined;
    const surplus = alike.filter((row) => row !== kept && isMadeIn(enviada, row));
    progress.surplus.push(...surplus.map(({ Id }) => Id));
    if (kept && !item.creada) {
      if (item.requiereImplementacion) addAwaitingOrder(progress, savedAs(kept, item, request));
      item.creada = true;
    }
    // If the implementation isn't there yet, the org may still be creating it.
    if (item.creada) item.enviada = undefined;
  }
}

/** Returns those implementations of the request that the org hasn't ordered yet. */
export const unorderedOf = (progress: RequestProgress, rows: Implementacion[]) =>
  rows.filter((row) => isAwaitingOrder(row, progress) && !row.Velmo_fld_codigoODSFrostel__c);

/** Returns the number of the service order that the org has accepted for the request, if there is one. */
export const orderOf = (progress: RequestProgress, rows: Implementacion[]) =>
  rows.find((row) => isAwaitingOrder(row, progress) && row.Velmo_fld_codigoODSFrostel__c)
    ?.Velmo_fld_codigoODSFrostel__c;

/** Returns the response that the org would have sent for the implementation. */
export function savedAs(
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

/** Returns the data of an implementation that is part of the service order. */
const referenceOf = (row: Implementacion) => ({
  idImplementacion: row.Id,
  actividad: row.Velmo_fld_actividad__c,
  pedido: row.Velmo_fld_codigoPedido__c,
  proyecto: row.Velmo_fld_proyecto__c ?? '',
  contactDiaAnt: row.Velmo_fld_contactDiaAnt__c ?? '',
});

/** Time in milliseconds for which the org may continue to process a request after its connection broke. */
const maxProcessingTime = 20_000;

/**
 * Returns the content of an implementation, to compare it with a request. If it needs a service order, the
 * secondary materials are compared instead of the remarks, because the org adds the remarks later.
 */
function storedTextOf(row: Implementacion, parts: RequestedPart[]): string {
  const chosen = parts
    .filter((part) => part.Velmo_fld_implementacion__c === row.Id)
    .map((part) => `${quantityOf(part)} ${part.Velmo_fld_nombreMaterialPLV__c}`);
  return textOf(
    row,
    row.Velmo_fld_codigoPedido__c ? chosen : [row.VELMO_fld_mecanicaDeObservaciones__c],
  );
}

const textOf = (row: Implementacion, more: string[]) =>
  [row.VELMO_fld_fichaPromocional__c, row.VELMO_fld_cupoSolicitado__c, ...more.sort()].join('\n');
