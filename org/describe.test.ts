import { describe, expect, it } from 'vitest';
import { startOrg } from './testing';

const { org } = await startOrg();

describe('Object description', () => {
  it('says for which groups of support requests a subgroup can be selected, even if there are more than eight groups', async () => {
    const { body } = await org.send('GET', '/services/data/v53.0/sobjects/Case/describe');
    const { fields } = body as { fields: { name: string; picklistValues: object[] }[] };
    const entries = (name: string) => fields.find((field) => field.name === name)!.picklistValues;
    expect(entries('Velmo_fld_grupo__c')[1]).toEqual({
      active: true,
      defaultValue: false,
      label: 'Redes y tableta',
      validFor: null,
      value: '2',
    });
    expect(entries('Velmo_fld_subgrupo__c')).toContainEqual(
      expect.objectContaining({ value: '21', validFor: 'QAAA' }),
    );
    expect(entries('Velmo_fld_subgrupo__c')).toContainEqual(
      expect.objectContaining({ value: '91', validFor: 'AIAA' }),
    );
  });
});
