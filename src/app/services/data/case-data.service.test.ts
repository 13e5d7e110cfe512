import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../../testing/org';
import { Case } from '../../models/support-case';
import { CaseDataService } from './case-data.service';
import { CamposObligatoriosCaseDataService } from './campos-obligatorios-case-data.service';

describe('Support request store', () => {
  const org = useOrg();

  it('replaces its list with all of the user’s own support requests at every download', async () => {
    await org.client.steer({ pageSize: { Case: 2 } });
    const store = TestBed.inject(CaseDataService);
    for (const time of ['first', 'second']) {
      await store.downloadCases();
      expect(store.getCases().length, time).toBe(8);
    }
  });

  it('gives a new support request the status "new" and a local ID, and leaves out optional fields', () => {
    const request = TestBed.inject(CaseDataService).createCase();
    expect(request.Status).toBe('1');
    expect(request.Velmo_fld_idVelmo__c).toBe(request.Id);
    expect(request).not.toHaveProperty('Velmo_fld_Importe__c');
    expect(Case.fieldNames).toContain('Velmo_fld_Importe__c');
  });

  it('returns the mandatory fields for one group of support requests or, without a group, for all', () => {
    const rules = TestBed.inject(CamposObligatoriosCaseDataService);
    const rows = [{ Velmo_fld_grupo__c: '4' }, { Velmo_fld_grupo__c: '2' }];
    rules.setMandatoryFields(rows);
    expect(rules.getMandatoryFieldsByGroup('2')).toEqual([rows[1]]);
    expect(rules.getMandatoryFieldsByGroup('')).toEqual(rows);
  });
});
