import { ApexRefusal, connectionFailureOn, withReason } from '../utils/messages';
import {
  hasStock,
  hasWrongCode,
  type ImplementacionFrostel,
  type MainMaterials,
  type StockAnswer,
  type StockTexts,
} from './cooling-order';

export type Message = [heading: string, text: string];

const noStock = 'No hay stock disponible para llevar a cabo la implementación';

export const about = (text: string): Message => ['Añadir implementación', text];
export const created = about('La implementación se ha creado correctamente');
export const unexpectedError = (failure?: unknown) =>
  about(withReason('Lo sentimos, ha habido un error. Vuelve a intentarlo más tarde.', failure));
/** Returns the message about an accepted service order. It replaces the org's text after a lost response. */
export const ordered = (order: string) => about(`Orden creada ${order}`);
export const withoutDistributor: Message = [
  'Error implementación',
  'Revisa los datos del PdV. Asegúrate que no esté duplicado y que tenga un distribuidor asociado.',
];

export function stockText(
  answer: StockAnswer,
  items: ImplementacionFrostel[],
  materials: MainMaterials,
): string {
  if (hasWrongCode(answer))
    return 'Se ha detectado un código de material erróneo en su petición. Por favor, contacte con su administrador';
  return hasStock(answer, items, materials)
    ? 'Hay stock disponible para llevar a cabo la implementación'
    : shortage(answer);
}

/**
 * Returns the messages about sheets that were sent. Created sheets that need a service order have none,
 * because the message about the order follows.
 */
export function outcomes(
  sheets: ImplementacionFrostel[],
  failures: Map<ImplementacionFrostel, unknown>,
): Message[] {
  const messages = sheets
    .filter((item) => !item.requiereImplementacion)
    .map((item) => (item.creada ? created : creationFailure(failures.get(item))));
  // The org creates either all sheets that need a service order, or none of them.
  const unsaved = sheets.find((item) => item.requiereImplementacion && !item.creada);
  return unsaved ? [...messages, saveFailure(failures.get(unsaved))] : messages;
}

const creationFailure = (error: unknown): Message =>
  error instanceof ApexRefusal
    ? [`Error ${error.code}`, error.message]
    : about(connectionFailureOn(error));

function saveFailure(error: unknown): Message {
  if (!(error instanceof ApexRefusal)) return about(connectionFailureOn(error));
  return error.code === 'KO' ? about(shortage(error.answer as StockTexts)) : unexpectedError(error);
}

const shortage = ({ cantidadStock, stockSecundario }: StockTexts) =>
  [cantidadStock, stockSecundario].filter(Boolean).join('<br><br>') || noStock;
