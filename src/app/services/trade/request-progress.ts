import type { Account } from '../../models/account';
import type { Implementacion } from '../../models/trade-marketing';
import {
  implementationRequest,
  quotaOf,
  sheetOf,
  type ImplementacionFrostel,
  type MainMaterials,
  type SavedImplementations,
} from './cooling-order';

export interface MaterialRequest {
  items: ImplementacionFrostel[];
  account: Account;
  materials: MainMaterials;
}

/** The sheet is still to be sent. */
export const isOpen = ({ seleccionado, creada }: ImplementacionFrostel) => seleccionado && !creada;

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

/** What the org is asked for one sheet, as a text to compare. */
export const wishFor = (item: ImplementacionFrostel, request: MaterialRequest) => ({
  quota: quotaOf(item),
  text: JSON.stringify(
    item.requiereImplementacion
      ? implementationRequest([item], request.materials, request.account)
      : plainCreation(item, request),
  ),
});

/** The implementations wait for their service order, together with those that did so before. */
export function noteSaved([first]: ImplementacionFrostel[], added: SavedImplementations): void {
  const { saved } = first.progreso!;
  first.progreso!.saved = {
    listaMateriales: [...(saved?.listaMateriales ?? []), ...added.listaMateriales],
    listaImplementaciones: [
      ...(saved?.listaImplementaciones ?? []),
      ...added.listaImplementaciones,
    ],
  };
}

/**
 * Brings the request in line with the implementations that the org holds for the point of sale: takes over those whose
 * answer was lost. Gives the number of a service order that was lost, and what the org has made too much: twice, or in
 * another way than the user wants it by now. What he asks for elsewhere is none of the request's.
 */
export function takeOver(request: MaterialRequest, rows: Implementacion[]) {
  const { items } = request;
  const progress = (items[0].progreso ??= { before: [] });
  const isSaved = ({ Id }: Implementacion) =>
    progress.saved?.listaImplementaciones.some((one) => one.idImplementacion === Id);
  const surplus: Implementacion[] = [];
  for (const item of items) {
    const { enviada } = item;
    if (!enviada) continue;
    const made = rows.filter(
      (row) =>
        row.VELMO_fld_fichaPromocional__c === sheetOf(item) &&
        `${row.VELMO_fld_cupoSolicitado__c}` === enviada.quota &&
        !progress.before.includes(row.Id),
    );
    const isWanted = item.creada || (isOpen(item) && enviada.text === wishFor(item, request).text);
    // Where the connection breaks, only a part of it may be left: it is not wanted again.
    if (!isWanted) enviada.text = '';
    const isKnown = (row: Implementacion) => row.Id === item.implementacion.Id || isSaved(row);
    const kept = isWanted ? (made.find(isKnown) ?? made[0]) : undefined;
    surplus.push(...made.filter((row) => row !== kept && !row.Velmo_fld_codigoODSFrostel__c));
    if (!kept) continue;
    item.implementacion.Id = kept.Id;
    if (!item.creada && item.requiereImplementacion) noteSaved(items, savedAs(kept, item, request));
    item.creada = true;
  }
  const saved = rows.filter(isSaved);
  const isOrdered = saved.length && saved.every((row) => row.Velmo_fld_codigoODSFrostel__c);
  if (isOrdered) progress.saved = undefined;
  return { order: isOrdered ? saved[0].Velmo_fld_codigoODSFrostel__c : undefined, surplus };
}

/** The request agrees with what the org holds: only what comes to it from now on can still be the request's. */
export function noteSettled(items: ImplementacionFrostel[], rows: Implementacion[]): void {
  items[0].progreso!.before = rows.map(({ Id }) => Id);
  for (const item of items) if (item.creada) item.enviada = undefined;
}

/** What the org would have answered. */
function savedAs(
  row: Implementacion,
  item: ImplementacionFrostel,
  { materials, account }: MaterialRequest,
): SavedImplementations {
  const { pos } = implementationRequest([item], materials, account).materialesStockOrden;
  return {
    listaMateriales: pos
      .filter(({ Cantidad }) => Cantidad)
      .map(({ Codigoarticulo, Cantidad }) => ({
        codigoArticulo: Codigoarticulo,
        cantidad: Cantidad,
      })),
    listaImplementaciones: [
      {
        idImplementacion: row.Id,
        actividad: row.Velmo_fld_actividad__c,
        pedido: row.Velmo_fld_codigoPedido__c,
        proyecto: row.Velmo_fld_proyecto__c ?? '',
        contactDiaAnt: row.Velmo_fld_contactDiaAnt__c ?? '',
      },
    ],
  };
}
