import { checklistOf, missingAnswerMessage, type ChecklistAnswers } from './checklists';

const closing = checklistOf({
  DeveloperName: 'Velmo_rt_reunionCierreConDistribuidor',
  Name: 'Cierre',
} as never)!;

it.each<[string, Partial<ChecklistAnswers>, string]>([
  ['answered with OK', { vn: true }, ''],
  ['answered with NO', { vn: false, comentVn: '' }, 'Necesitas rellenar este campo'],
  ['answered with NO and a comment', { vn: false, comentVn: 'Sin bolsa' }, ''],
  ['unanswered', { vn: null, comentVn: null }, 'Marque OK o escriba un comentario'],
  ['unanswered but has a comment', { comentVn: 'Otro día' }, ''],
])('Checklist question that is %s shows the message $2', (_, answers, message) =>
  expect(missingAnswerMessage(closing.questions[0], answers)).toBe(message),
);
