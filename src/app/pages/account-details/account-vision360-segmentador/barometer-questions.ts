import type { Row } from '../../../models/record';

const keys: unknown[] = ['Pregunta 1', 'Pregunta 2', 'Pregunta 3'];

/** The texts of the four questions. Any other key is the fourth; of two alike the later counts. */
export function barometerQuestions(rows: Row[]): string[] {
  const texts = ['', '', '', ''];
  for (const { Velmo_fld_pregunta__c: key, Velmo_fld_valorPregunta__c: text } of rows) {
    const at = keys.indexOf(key);
    texts[at < 0 ? 3 : at] = text as string;
  }
  return texts;
}
