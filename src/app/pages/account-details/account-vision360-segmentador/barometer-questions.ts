import type { Row } from '../../../models/record';

const keys: unknown[] = ['Pregunta 1', 'Pregunta 2', 'Pregunta 3'];

/**
 * Returns the texts of the four questions in the barometer, the questionnaire for the profile. The keys
 * "Pregunta 1" to "Pregunta 3" tell the position of a question. With any other key, it is the fourth one. If
 * several questions have the same position, the last of them is used.
 */
export function barometerQuestions(rows: Row[]): string[] {
  const texts = ['', '', '', ''];
  for (const { Velmo_fld_pregunta__c: key, Velmo_fld_valorPregunta__c: text } of rows) {
    const at = keys.indexOf(key);
    texts[at < 0 ? 3 : at] = (text as string | null) ?? '';
  }
  return texts;
}
