import { Segmentacion } from '../../../models/segmentation';
import {
  changedSegmentation,
  frontsInHeader,
  getAvailableFrentes,
  segmenterAccess,
  type SegmentationChanges,
} from './segmentation-rules';

const codes = (entries: { value: string }[]) => entries.map(({ value }) => value).join(' ');

it.each([
  ['CR', 'CC CR', 'CC CR'],
  ['CC', 'CC CR', 'CC CR'],
  ['KM', 'KM CB', 'CB KM'],
  ['CB', 'KM CB', 'CB KM'],
  ['', 'KM CB', 'CB KM CR CC'],
  ['XX', 'KM CB', 'CB KM CR CC'],
])(
  'A point of sale with the front "%s" can change to the fronts %s in the header of the account page, and to %s on the tab "Segmentación"',
  (front, header, tab) => {
    const fronts = ['XX', 'KM', 'CC', 'CB', 'CR'].map((value) => ({
      value,
      label: '',
      validFor: '',
    }));
    expect(codes(frontsInHeader(fronts, front, false))).toBe(header);
    expect(codes(frontsInHeader(fronts, front, true))).toBe('KM CC CB CR');
    expect(codes(getAvailableFrentes(fronts, front))).toBe(tab);
  },
);

it('The tab "Segmentación" marks a front as inactive if the org has deactivated it', () => {
  const fronts = [{ value: 'KM', label: 'Km Cero', validFor: null, active: false as const }];
  expect(getAvailableFrentes(fronts, 'CB')).toEqual([
    { value: 'CB', label: 'Campo Base' },
    { value: 'KM', label: 'Km Cero', active: false },
  ]);
});

const inPeriod = ['in period', 'in period'];

describe('Access to the channel segmenter', () => {
  const shared = { KX_fld_ejecucion__c: 'EC' };
  const direct = { KX_fld_ejecucion__c: 'ED' };
  const channel = { KX_fld_canal__c: 'CH1' };
  const both = { ...channel, Velmo_fld_canalSegunGestor__c: 'CH2' };

  // In each case, the second value says whether the bottle development of the point of sale is turned on. The
  // last four are expected values: access for a sales manager from the header and from the tab, then access for
  // a promoter from the header and from the tab.
  it.each([
    ['shared execution, no channel', false, shared, 'always', 'in period', 'never', 'in period'],
    [
      'shared execution, channel',
      false,
      { ...shared, ...channel },
      ...inPeriod,
      'never',
      'in period',
    ],
    [
      'shared execution, manager’s channel',
      true,
      { ...shared, ...both },
      ...inPeriod,
      'never',
      'never',
    ],
    [
      'shared execution, looked after by promoters, no channel',
      true,
      { ...shared, Velmo_fld_canalSegunGestor__c: 'CH2' },
      'always',
      'in period',
      'always',
      'always',
    ],
    [
      'not looked after by promoters, manager’s channel',
      false,
      { ...direct, ...both },
      ...inPeriod,
      'never',
      'never',
    ],
    [
      'looked after by promoters, manager’s channel',
      true,
      { ...direct, ...both },
      ...inPeriod,
      ...inPeriod,
    ],
    [
      'looked after by promoters, no channel',
      true,
      direct,
      'always',
      'in period',
      'always',
      'in period',
    ],
  ])(
    'depends on the user’s profile and on the screen (point of sale: %s)',
    (_, isDeveloped, segmentation, ...expected) => {
      const answers = [false, true].flatMap((isPromoter) =>
        (['header', 'tab'] as const).map((from) =>
          segmenterAccess(from, isPromoter, isDeveloped, new Segmentacion(segmentation)),
        ),
      );
      expect(answers).toEqual(expected);
    },
  );
});

const now = '2027-03-01T09:00:00';
it.each<[SegmentationChanges, Partial<Segmentacion>]>([
  [{ KX_fld_frente__c: 'KM' }, { Velmo_fld_fechaModificacionFrente__c: now }],
  [{ KX_fld_ejecucion__c: 'ED' }, { Velmo_fld_fechaModificacionEjecucion__c: now }],
  [
    { KX_fld_perfil__c: 'MIXTO', Velmo_fld_subsegmento__c: '' },
    { Velmo_fld_fechaModificacionPerfil__c: now },
  ],
  [
    { Velmo_fld_canalSegunGestor__c: 'CH3' },
    {
      Velmo_fld_fechaModificacionCanal__c: now,
      Velmo_fld_canalModificadoPor__c: 'ana',
      KX_fld_canal__c: 'CH3',
    },
  ],
])(
  'A change of the segmentation also sets the date of the change: %j',
  (changes, additionalChanges) => {
    const segmentation = new Segmentacion({ Id: 's1', Velmo_fld_subsegmento__c: 'A' });
    expect(changedSegmentation(segmentation, changes, now, 'ana')).toEqual({
      ...segmentation,
      ...changes,
      ...additionalChanges,
    });
  },
);
