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
  type Sending,
} from './cooling-order';
import { quantityOf, type RequestedPart } from './requested-parts';
import { canBeOrdered } from './service-order';

export interface MaterialRequest {
  items: ImplementacionFrostel[];
  account: Account;
  /** Of the sheets that are still to be sent and need a service order. */
  materials: MainMaterials;
  progress: RequestProgress;
}

/** The sheet is still to be sent. */
export const isOpen = ({ seleccionado, creada }: ImplementacionFrostel) => seleccionado && !creada;

/** The org has the implementations of the request, and not yet their service order. */
export const isOrderLeft = ([first]: ImplementacionFrostel[]) => !!first?.progreso?.saved;

/** The org has made the implementation, and nobody has had it brought. */
export const isOrderDue = (row: Implementacion) =>
  !row.Velmo_fld_codigoODSFrostel__c &&
  !row.Velmo_fld_fechaRealDeEntrega__c &&
  canBeOrdered({ listaMateriales: [], listaImplementaciones: [referenceOf(row)] });

/** Asks for a sheet that needs no service order. */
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

/** What the org is asked for one sheet. */
export function sendingOf(item: ImplementacionFrostel, request: MaterialRequest): Sending {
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

/** The implementations wait for their service order, together with those that did so before. */
export function noteSaved(progress: RequestProgress, added: SavedImplementations): void {
  const { saved } = progress;
  progress.saved = {
    listaMateriales: [...(saved?.listaMateriales ?? []), ...added.listaMateriales],
    listaImplementaciones: [
      ...(saved?.listaImplementaciones ?? []),
      ...added.listaImplementaciones,
    ],
  };
}

/** It waits for the service order. */
export const isSaved = ({ Id }: Implementacion, progress?: RequestProgress) =>
  !!progress?.saved?.listaImplementaciones.some(({ idImplementacion }) => idImplementacion === Id);

/** The implementations of which the request does not know yet whether they are its own. What was ordered is not. */
export const unknownOf = (progress: RequestProgress, rows: Implementacion[]) =>
  rows.filter(
    (row) =>
      !progress.before.includes(row.Id) &&
      !isSaved(row, progress) &&
      !row.Velmo_fld_codigoODSFrostel__c,
  );

/**
 * Finds what was sent among the implementations that the user has made for the point of sale, also where the answer
 * was lost. Those that came twice, or that he wants in another way by now, are surplus. But he may have asked for the
 * same on another tablet: only what was made while this request was on its way is taken back.
 */
export function takeOver(
  request: MaterialRequest,
  rows: Implementacion[],
  parts: RequestedPart[],
): void {
  const { items, progress } = request;
  const held = rows.map((row) => ({ row, text: madeOf(row, parts) }));
  for (const item of items) {
    const { enviada } = item;
    if (!enviada) continue;
    const alike = held.filter(({ text }) => text === enviada.made).map(({ row }) => row);
    // One that waits for its order is known by its id.
    const isMissing = item.creada
      ? !item.requiereImplementacion
      : isOpen(item) && enviada.text === sendingOf(item, request).text;
    const kept = isMissing ? alike.find((row) => isMadeIn(enviada, row, stillAtWork)) : undefined;
    const surplus = alike.filter((row) => row !== kept && isMadeIn(enviada, row));
    progress.surplus.push(...surplus.map(({ Id }) => Id));
    if (kept && !item.creada) {
      if (item.requiereImplementacion) noteSaved(progress, savedAs(kept, item, request));
      item.creada = true;
    }
    // What is not there yet may still come.
    if (item.creada) item.enviada = undefined;
  }
}

/** Of those that wait for their service order, the ones that the org has not ordered yet. */
export const unorderedOf = (progress: RequestProgress, rows: Implementacion[]) =>
  rows.filter((row) => isSaved(row, progress) && !row.Velmo_fld_codigoODSFrostel__c);

/** The number of the service order that the org has accepted for them, if there is one. */
export const orderOf = (progress: RequestProgress, rows: Implementacion[]) =>
  rows.find((row) => isSaved(row, progress) && row.Velmo_fld_codigoODSFrostel__c)
    ?.Velmo_fld_codigoODSFrostel__c;

/** What the org would have answered. */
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

/** What the service order says of it. */
const referenceOf = (row: Implementacion) => ({
  idImplementacion: row.Id,
  actividad: row.Velmo_fld_actividad__c,
  pedido: row.Velmo_fld_codigoPedido__c,
  proyecto: row.Velmo_fld_proyecto__c ?? '',
  contactDiaAnt: row.Velmo_fld_contactDiaAnt__c ?? '',
});

/** For so long the org may go on with a request whose connection has broken. */
const stillAtWork = 20_000;

/** With a service order come the complements and, only later, the remarks. */
function madeOf(row: Implementacion, parts: RequestedPart[]): string {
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
