import { errorMessage } from '../../../services/org/apex.service';
import { nameOf, type Excepcion } from './excepcion';

interface UnsavedExceptions {
  /** Exceptions to the commercial policy that were already sent from another tablet. */
  alreadySent: Excepcion[];
  /** Exceptions to the commercial policy that a colleague has deleted. */
  deleted: Excepcion[];
  /** Exceptions to the commercial policy that were not sent, because their product is unknown. */
  withUnknownProduct: Excepcion[];
  /** Whether the download of the products has failed. */
  areProductsMissing: boolean;
  /** Exceptions to the commercial policy that could not be saved. */
  failed: Excepcion[];
  /** Most recent error of a failed save. */
  reason: unknown;
}

/**
 * Returns the heading and text of a message about exceptions to the policy that were not saved or sent, with
 * the reasons. Returns undefined if there are none. `verb` says whether the user wanted to save or send them.
 */
export function noticeOf(
  {
    alreadySent,
    deleted,
    withUnknownProduct,
    areProductsMissing,
    failed,
    reason,
  }: UnsavedExceptions,
  verb: 'guardar' | 'enviar',
): [string, string] | undefined {
  const texts: string[] = [];
  if (alreadySent.length) texts.push(`Enviado antes desde otra tableta: ${namesOf(alreadySent)}.`);
  if (deleted.length) texts.push(`Eliminado antes por otra persona: ${namesOf(deleted)}.`);
  const cause = areProductsMissing
    ? 'no se han podido descargar los productos'
    : 'no se encuentra su producto';
  if (withUnknownProduct.length)
    texts.push(`Sin ${verb}, porque ${cause}: ${namesOf(withUnknownProduct)}.`);
  if (!failed.length) return texts.length ? ['Aviso', texts.join(' ')] : undefined;
  const [heading, message] = errorMessage(reason, { task: 'grabar las politicas' });
  texts.push(`Sin ${verb}: ${namesOf(failed)}.`, message);
  return [heading, texts.join(' ')];
}

const namesOf = (exceptions: Excepcion[]) => exceptions.map(nameOf).join(', ');
