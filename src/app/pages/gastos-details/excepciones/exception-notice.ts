import { errorMessage } from '../../../services/org/apex.service';
import { nameOf, type Excepcion } from './excepcion';

interface UnsavedExceptions {
  /** Discount exceptions that were already sent from another tablet. */
  alreadySent: Excepcion[];
  /** Discount exceptions that a colleague has deleted. */
  deleted: Excepcion[];
  /** Discount exceptions that were not sent because their product is unknown. */
  withUnknownProduct: Excepcion[];
  /** Discount exceptions that could not be saved. `reason` is the last error. */
  failed: Excepcion[];
  reason: unknown;
}

/**
 * Returns the heading and text of the message about discount exceptions that were not saved or sent, if there
 * are any. `verb` is what the user wanted to do with them.
 */
export function noticeOf(
  { alreadySent, deleted, withUnknownProduct, failed, reason }: UnsavedExceptions,
  verb: 'guardar' | 'enviar',
): [string, string] | undefined {
  const texts: string[] = [];
  if (alreadySent.length) texts.push(`Enviado antes desde otra tableta: ${namesOf(alreadySent)}.`);
  if (deleted.length) texts.push(`Eliminado antes por otra persona: ${namesOf(deleted)}.`);
  if (withUnknownProduct.length)
    texts.push(`Sin ${verb}, porque no se encuentra su producto: ${namesOf(withUnknownProduct)}.`);
  if (!failed.length) return texts.length ? ['Aviso', texts.join(' ')] : undefined;
  const [heading, message] = errorMessage(reason, { task: 'grabar las politicas' });
  texts.push(`Sin ${verb}: ${namesOf(failed)}.`, message);
  return [heading, texts.join(' ')];
}

const namesOf = (exceptions: Excepcion[]) => exceptions.map(nameOf).join(', ');
