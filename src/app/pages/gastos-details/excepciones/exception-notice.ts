import { messageOn } from '../../../services/org/apex.service';
import { nameOf, type Excepcion } from './excepcion';

interface Left {
  /** They had been sent before, on another tablet. */
  settled: Excepcion[];
  /** A colleague has deleted their discounts. */
  deleted: Excepcion[];
  /** Nothing was sent of them. */
  unknown: Excepcion[];
  /** The org has not taken them, for this reason. */
  failed: Excepcion[];
  reason: unknown;
}

/** Heading and text of what the user reads of the exceptions that were not sent, if there are any. */
export function noticeOf({
  settled,
  deleted,
  unknown,
  failed,
  reason,
}: Left): [string, string] | undefined {
  const texts: string[] = [];
  if (settled.length) texts.push(`Ya se habían enviado desde otra tableta: ${namesOf(settled)}.`);
  if (deleted.length)
    texts.push(`Ya no existen, porque alguien las ha eliminado: ${namesOf(deleted)}.`);
  if (unknown.length)
    texts.push(`Siguen marcadas, porque no se conoce su producto: ${namesOf(unknown)}.`);
  if (!failed.length) return texts.length ? ['Aviso', texts.join(' ')] : undefined;
  const [heading, message] = messageOn(reason, { task: 'grabar las politicas' });
  texts.push(`Siguen marcadas, porque no se han podido grabar: ${namesOf(failed)}.`, message);
  return [heading, texts.join(' ')];
}

const namesOf = (exceptions: Excepcion[]) => exceptions.map(nameOf).join(', ');
