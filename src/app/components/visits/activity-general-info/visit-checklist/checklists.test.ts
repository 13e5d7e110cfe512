import { checklistOf, missingAnswerMessage, type ChecklistAnswers } from './checklists';

const closing = checklistOf({
  DeveloperName: 'Velmo_rt_reunionCierreConDistribuidor',
  Name: 'Cierre',
} as never)!;

it.each<[string, Partial<ChecklistAnswers>, string]>([
  ['OK', { vn: true }, ''],
  ['NO', { vn: false, comentVn: '' }, 'Necesitas rellenar este campo'],
  ['NO, with a comment', { vn: false, comentVn: 'Sin bolsa' }, ''],
  ['unanswered', { vn: null, comentVn: null }, 'Marque OK o escriba un comentario'],
  ['unanswered, with a comment', { comentVn: 'Otro día' }, ''],
])('Checklist question with the answer $0 shows the message $2', (_, answers, message) =>
  expect(missingAnswerMessage(closing.questions[0], answers)).toBe(message),
);
