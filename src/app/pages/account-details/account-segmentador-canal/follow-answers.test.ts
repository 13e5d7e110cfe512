import { SegmentadorCanal } from '../../../models/segmentation';
import { followAnswers } from './follow-answers';

const node = (Id: string, parent: string | null, fields?: object) =>
  new SegmentadorCanal({
    Id,
    Velmo_fld_parentId__c: parent,
    Velmo_fld_concepto__c: `${Id}?`,
    ...fields,
  });
const lastLevel = (channel: string | null) => ({
  Velmo_fld_nivelUlt__c: true,
  Velmo_fld_canal__c: channel,
});

const tree = [
  node('purpose', null),
  node('second root', null),
  node('eat', 'purpose'),
  node('drink', 'purpose'),
  node('breakfast', 'purpose', lastLevel('CH4')),
  node('kitchen', 'eat'),
  node('simple', 'kitchen', lastLevel('CH1')),
  node('hours', 'drink'),
  node('second question', 'drink'),
  node('noon', 'hours'),
  node('night', 'hours', lastLevel('CH8')),
  node('without channel', 'hours', lastLevel(null)),
  node('without end', 'hours'),
  node('without level', 'hours', { Velmo_fld_canal__c: 'CH5' }),
  node('beer', 'noon'),
  node('much', 'beer', lastLevel('CH7')),
];
const cyclicTree = [...tree, node('purpose', 'simple'), node('simple', 'kitchen')].filter(
  ({ Velmo_fld_nivelUlt__c: isLast }) => !isLast,
);

it.each<[string, SegmentadorCanal[], answers: string[], questions: string[], channel: string]>([
  ['starts with the first question of the tree', tree, [], ['purpose?'], ''],
  [
    'continues with the first of two possible questions',
    tree,
    ['drink'],
    ['purpose?', 'hours?'],
    '',
  ],
  ['returns the channel after a single answer', tree, ['breakfast'], ['purpose?'], 'CH4'],
  [
    'returns the channel after several answers',
    tree,
    ['drink', 'noon', 'much'],
    ['purpose?', 'hours?', 'beer?'],
    'CH7',
  ],
  [
    'ignores answers to questions that were not asked',
    tree,
    ['eat', 'noon', 'much'],
    ['purpose?', 'kitchen?'],
    '',
  ],
  [
    'returns no channel if no channel belongs to the last answer',
    tree,
    ['drink', 'without channel'],
    ['purpose?', 'hours?'],
    '',
  ],
  [
    'returns no channel if the next question is missing',
    tree,
    ['drink', 'without end'],
    ['purpose?', 'hours?'],
    '',
  ],
  [
    'returns no channel if the last answer is not marked as the end of the questions',
    tree,
    ['drink', 'without level'],
    ['purpose?', 'hours?'],
    '',
  ],
  ['has no questions if the tree is empty', [], ['drink'], [], ''],
  [
    'stops even if an answer leads back to an earlier question',
    cyclicTree,
    ['eat', 'simple', 'eat'],
    ['purpose?', 'kitchen?', 'purpose?', 'kitchen?'],
    '',
  ],
])('Channel segmenter: %s', (_, nodes, answers, expected, channel) => {
  const result = followAnswers(nodes, answers);
  expect(result.questions.map(({ title }) => title)).toEqual(expected);
  expect(result.channel).toBe(channel);
});

it('Channel segmenter: lists the possible answers to a question in the order of the org', () => {
  expect(followAnswers(tree, ['eat']).questions[0]).toEqual({
    field: 'purpose',
    title: 'purpose?',
    answer: 'eat',
    options: ['eat', 'drink', 'breakfast'].map((value) => ({ value, label: `${value}?` })),
  });
});
