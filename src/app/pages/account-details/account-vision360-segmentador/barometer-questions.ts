import type { Row } from '../../../models/record';

const keys: unknown[] = ['Pregunta 1', 'Pregunta 2', 'Pregunta 3'];

/**
 * Returns the texts of the barometer's four questions. A question with an unknown key is used as the fourth
 * one. If several have the same key, the last one in the list is used.
 */
export function barometerQuestions(rows: Row[]): string[] {
  const texts = ['', '', '', ''];
  for (const { Velmo_fld_pregunta__c: key, Velmo_fld_valorPregunta__c: text } of rows) {
    const at = keys.indexOf(key);
    texts[at < 0 ? 3 : at] = text as string;
  }
  return texts;
}
