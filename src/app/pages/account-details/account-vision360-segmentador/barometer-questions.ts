import type { Row } from '../../../models/record';

const keys: unknown[] = ['Pregunta 1', 'Pregunta 2', 'Pregunta 3'];

/**
 * Returns the texts of the four questions. Unknown keys count as the fourth question. If there are
 * duplicates, the last one is used.
 */
export function barometerQuestions(rows: Row[]): string[] {
  const texts = ['', '', '', ''];
  for (const { Velmo_fld_pregunta__c: key, Velmo_fld_valorPregunta__c: text } of rows) {
    const at = keys.indexOf(key);
    texts[at < 0 ? 3 : at] = text as string;
  }
  return texts;
}
