import type { Account } from '../../models/account';
import type { Implementacion } from '../../models/trade-marketing';
import {
  implementationRequest,
  quotaOf,
  sheetOf,
  type ImplementacionFrostel,
  type MainMaterials,
  type RequestProgress,
  type SavedImplementations,
} from './cooling-order';

export interface MaterialRequest {
  items: ImplementacionFrostel[];
  account: Account;
  /** Of the sheets that are still to be sent and need a service order. */
  materials: MainMaterials;
  progress: RequestProgress;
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

/**
 * Finds what was sent among the implementations that the org holds for the point of sale, also where the answer was
 * lost. Those that came twice, or that the user wants in another way by now, are surplus. What he asks for elsewhere is
 * none of the request's.
 */
export function takeOver(request: MaterialRequest, rows: Implementacion[]): void {
  const { items, progress } = request;
  const added = rows.filter(({ Id }) => !progress.before.includes(Id));
  for (const item of items) {
    const { enviada } = item;
    if (!enviada) continue;
    const made = added.filter(
      (row) =>
        row.VELMO_fld_fichaPromocional__c === sheetOf(item) &&
        `${row.VELMO_fld_cupoSolicitado__c}` === enviada.quota,
    );
    const isWanted = item.creada || (isOpen(item) && enviada.text === wishFor(item, request).text);
    const kept = isWanted ? (made.find((row) => isSaved(row, progress)) ?? made[0]) : undefined;
    const surplus = made.filter((row) => row !== kept && !row.Velmo_fld_codigoODSFrostel__c);
    progress.surplus.push(...surplus.map(({ Id }) => Id));
    if (kept && !item.creada) {
      if (item.requiereImplementacion) noteSaved(progress, savedAs(kept, item, request));
      item.creada = true;
    }
    // What is not there yet may still come.
    if (item.creada) item.enviada = undefined;
  }
  progress.before = rows.map(({ Id }) => Id);
}

/** The number of the service order, if the org has accepted it and only the answer was lost. Nothing waits for it then. */
export function takeOverOrder(
  progress: RequestProgress,
  rows: Implementacion[],
): string | undefined {
  const saved = rows.filter((row) => isSaved(row, progress));
  if (!saved.length || saved.some((row) => !row.Velmo_fld_codigoODSFrostel__c)) return undefined;
  progress.saved = undefined;
  return saved[0].Velmo_fld_codigoODSFrostel__c;
}

const isSaved = ({ Id }: Implementacion, { saved }: RequestProgress) =>
  saved?.listaImplementaciones.some(({ idImplementacion }) => idImplementacion === Id);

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
