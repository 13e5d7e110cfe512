import type { Row } from '../../../models/record';
import {
  bodyOf,
  type CaseDraft,
  changesForChoice,
  documentsOf,
  isFileNeeded,
  neededFields,
  rowFor,
} from './case-rules';

/** Returns a draft in which the given sub-groups are selected, one for each level. */
const draftWith = (...values: string[]): CaseDraft =>
  values.reduce((request, value, level) => ({ ...request, ...changesForChoice(level, value) }), {});

const row = (codes: string): Row => {
  const [first = null, second = null, third = null] = codes.split(' ').filter(Boolean);
  return {
    codes,
    Velmo_fld_subgrupo__c: first,
    Velmo_fld_subgrupo_2__c: second,
    Velmo_fld_subgrupo_3__c: third,
  };
};

it.each([
  [[], undefined],
  [['A'], 'A'],
  [['A', 'B'], 'A B'],
  [['A', 'B', 'C'], undefined],
  [['a'], undefined],
  [['X'], undefined],
])(
  'Support request: if the user selects the sub-groups %j, the rule for the sub-groups "%s" decides which fields are mandatory',
  (values, expected) => {
    const rows = ['', 'X Y', 'A', 'A B', 'A B D'].map(row);
    const second = { ...row('A'), codes: 'second' };
    expect(rowFor([...rows, second], draftWith(...values))?.['codes']).toBe(expected);
  },
);

it('Support request: selecting another sub-group clears the sub-groups on the levels below, and the fields that only some sub-groups need', () => {
  const request = { ...draftWith('A', 'B', 'C'), Subject: 'Precio', Velmo_fld_Importe__c: '12' };
  expect({ ...request, ...changesForChoice(1, 'D') }).toMatchObject({
    Subject: 'Precio',
    Velmo_fld_subgrupo__c: 'A',
    Velmo_fld_subgrupo_2__c: 'D',
    Velmo_fld_subgrupo_3__c: '',
    Velmo_fld_Importe__c: '',
  });
});

it.each([
  ['Factura', true, 'Factura'],
  ['Sin documentacion obligatoria', false, ''],
  // If a rule of the org contains no text about documents, a file is still mandatory.
  [null, true, ''],
])(
  'Support request: if the org\'s rule asks for the documents "%s", the user has to attach a file: %s',
  (documents, isNeeded, documentNames) => {
    const rules = { Velmo_fld_documentacion__c: documents };
    expect([isFileNeeded(rules), documentsOf(rules)]).toEqual([isNeeded, documentNames]);
  },
);

it("Support request: the user has to fill in the fields that the org's rule names, and select a sub-group on each level that has sub-groups", () => {
  const entries = [{ value: 'A', label: 'A', validFor: null }];
  const row = {
    Velmo_fld_AccountId__c: true,
    Velmo_fld_Importe__c: true,
    Velmo_fld_AAEE__c: false,
    Velmo_fld_documentacion__c: 'Factura',
  };
  expect(neededFields([entries, entries, []], row)).toEqual([
    'Velmo_fld_subgrupo__c',
    'Velmo_fld_subgrupo_2__c',
    'Velmo_fld_Importe__c',
    'Subject',
    'Description',
    'AccountId',
    'files',
  ]);
  expect(neededFields([[], [], []])).toEqual(['Velmo_fld_subgrupo__c', 'Subject', 'Description']);
});

it('Support request: the sent data has its keys in the required order, and no fields that were never set', () => {
  const request: CaseDraft = {
    ...draftWith('A'),
    Velmo_fld_idVelmo__c: 'local_1',
    Velmo_fld_grupo__c: '4',
    Status: '1',
    Subject: 'Precio',
    Description: 'No coincide',
    Velmo_fld_codigo_PH1__c: 'PH-9',
    files: [{ name: 'a.txt', tipo: 'text/plain', file: 'SG9sYQ==' }],
  };
  const text = (changes: CaseDraft) => JSON.stringify(bodyOf({ ...request, ...changes }));
  expect(text({})).toBe(
    '{"idVelmo":"local_1","file":[{"file":"SG9sYQ==","tipo":"text/plain"}],"subject":"Precio","grupo":"4",' +
      '"sub1grupo":"A","sub2grupo":null,"sub3grupo":null,"status":"1","description":"No coincide",' +
      '"AAEE":"","numSimulador":"","codigoOrquil":"","codigoPH1":"PH-9","periodo":"","importe":"",' +
      '"codDistribuidor":"","lineaEspecificaPL":""}',
  );
  expect(text({ RecordTypeId: '012Z', AccountId: '', files: undefined })).toMatch(
    /"file":\[\],.*"recordType":"012Z","grupo".*"account":"","AAEE"/,
  );
});
