import { ApexRefusal, reasonOrConnectionFailure, withReason } from '../utils/messages';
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

export const implementationMessage = (text: string): Message => ['Añadir implementación', text];
const createdMessage = implementationMessage('La implementación se ha creado correctamente');
export const unexpectedErrorMessage = (failure?: unknown) =>
  implementationMessage(
    withReason('Lo sentimos, ha habido un error. Vuelve a intentarlo más tarde.', failure),
  );
/** Returns the message about an accepted service order. `result` is the org's own text, if it has sent one. */
export const orderedMessage = (orderNumber: string, result?: string | null) =>
  implementationMessage(`${result || 'Orden creada'} ${orderNumber}`);
export const noDistributorMessage: Message = [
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
    : shortageText(answer);
}

/**
 * Returns messages about installations that were created or rejected. Created installations that need a
 * service order get no message, because the message about the service order follows.
 */
export function outcomeMessages(
  sheets: ImplementacionFrostel[],
  failures: Map<ImplementacionFrostel, unknown>,
): Message[] {
  const messages = sheets
    .filter((item) => !item.requiereImplementacion)
    .map((item) => (item.creada ? createdMessage : creationErrorMessage(failures.get(item))));
  // The org creates all installations that need a service order or, if one of them fails, none.
  const unsavedSheet = sheets.find((item) => item.requiereImplementacion && !item.creada);
  return unsavedSheet ? [...messages, saveErrorMessage(failures.get(unsavedSheet))] : messages;
}

const creationErrorMessage = (error: unknown): Message =>
  error instanceof ApexRefusal
    ? [`Error ${error.code}`, error.message]
    : implementationMessage(reasonOrConnectionFailure(error));

function saveErrorMessage(error: unknown): Message {
  if (!(error instanceof ApexRefusal))
    return implementationMessage(reasonOrConnectionFailure(error));
  return error.code === 'KO'
    ? implementationMessage(shortageText(error.answer as StockTexts))
    : unexpectedErrorMessage(error);
}

const shortageText = ({ cantidadStock, stockSecundario }: StockTexts) =>
  [cantidadStock, stockSecundario].filter(Boolean).join('<br><br>') || noStock;
