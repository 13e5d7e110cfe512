import { checklistOf, isComplete, lacksComment, type ChecklistAnswers } from './checklists';

const [closing, mobilisation] = [
  ['Velmo_rt_reunionCierreConDistribuidor', 'Cierre'],
  ['', 'Reunión de Movilización Distribuidor'],
].map(([DeveloperName, Name]) =>
  checklistOf({ Id: 't', DeveloperName, Name, SobjectType: 'Event', Description: '' } as never),
);

describe('the points of a meeting', () => {
  const others = { numerica: true, rotacion: true, picos: true, fluctuaciones: true };

  it.each<[string, Partial<ChecklistAnswers>, boolean, boolean]>([
    ['OK', { vn: true }, true, false],
    ['NO', { vn: false, comentVn: '' }, false, true],
    ['NO, with a comment', { vn: false, comentVn: 'Sin bolsa' }, true, false],
    ['unanswered', { vn: null, comentVn: null }, false, false],
    ['unanswered, with a comment', { comentVn: 'Otro día' }, true, false],
  ])('%s', (_, answers, complete, lacking) => {
    expect(isComplete(closing!, { ...others, ...answers })).toBe(complete);
    expect(lacksComment(closing!.questions[0], answers)).toBe(lacking);
    expect(isComplete(mobilisation!, { ...others, ...answers })).toBe(false);
  });
});
