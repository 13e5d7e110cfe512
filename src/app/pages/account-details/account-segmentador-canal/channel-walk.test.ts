import { SegmentadorCanal } from '../../../models/segmentation';
import { channelWalk } from './channel-walk';

const node = (Id: string, parent: string | null, last?: object) =>
  new SegmentadorCanal({
    Id,
    Velmo_fld_parentId__c: parent,
    Velmo_fld_concepto__c: `${Id}?`,
    ...last,
  });
const end = (channel: string | null) => ({
  Velmo_fld_nivelUlt__c: true,
  Velmo_fld_canal__c: channel,
});

const tree = [
  node('purpose', null),
  node('second root', null),
  node('eat', 'purpose'),
  node('drink', 'purpose'),
  node('breakfast', 'purpose', end('CH4')),
  node('kitchen', 'eat'),
  node('simple', 'kitchen', end('CH1')),
  node('hours', 'drink'),
  node('second question', 'drink'),
  node('noon', 'hours'),
  node('night', 'hours', end('CH8')),
  node('without channel', 'hours', end(null)),
  node('without end', 'hours'),
  node('without level', 'hours', { Velmo_fld_canal__c: 'CH5' }),
  node('beer', 'noon'),
  node('much', 'beer', end('CH7')),
];
const circle = [...tree, node('purpose', 'simple'), node('simple', 'kitchen')].filter(
  ({ Velmo_fld_nivelUlt__c: isLast }) => !isLast,
);

it.each<[string, SegmentadorCanal[], answers: string[], questions: string[], channel: string]>([
  ['begins at the first root', tree, [], ['purpose?'], ''],
  ['goes on with the first question', tree, ['drink'], ['purpose?', 'hours?'], ''],
  ['ends early', tree, ['breakfast'], ['purpose?'], 'CH4'],
  ['ends late', tree, ['drink', 'noon', 'much'], ['purpose?', 'hours?', 'beer?'], 'CH7'],
  ['forgets other answers', tree, ['eat', 'noon', 'much'], ['purpose?', 'kitchen?'], ''],
  ['lacks the channel', tree, ['drink', 'without channel'], ['purpose?', 'hours?'], ''],
  ['lacks a question', tree, ['drink', 'without end'], ['purpose?', 'hours?'], ''],
  ['lacks the level', tree, ['drink', 'without level'], ['purpose?', 'hours?'], ''],
  ['lacks the tree', [], ['drink'], [], ''],
  [
    'leads in a circle',
    circle,
    ['eat', 'simple', 'eat'],
    ['purpose?', 'kitchen?', 'purpose?', 'kitchen?'],
    '',
  ],
])('the way to a channel %s', (_, nodes, answers, expected, channel) => {
  const walk = channelWalk(nodes, answers);
  expect(walk.questions.map(({ title }) => title)).toEqual(expected);
  expect(walk.channel).toBe(channel);
});

it('offers the answers of a question in the order of the org', () => {
  expect(channelWalk(tree, ['eat']).questions[0]).toEqual({
    field: 'purpose',
    title: 'purpose?',
    answer: 'eat',
    options: ['eat', 'drink', 'breakfast'].map((value) => ({ value, label: `${value}?` })),
  });
});
