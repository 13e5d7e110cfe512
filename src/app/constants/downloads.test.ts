import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../testing/org';
import { SmartStore, type Row } from '../models/record';
import { AccountDataService } from '../services/data/account-data.service';
import { ProfileDataService } from '../services/data/profile-data.service';
import { UserDataService } from '../services/data/user-data.service';
import { HttpService } from '../services/org/http.service';
import { receivers } from '../services/session/receivers';
import { queryOf } from '../services/utils/download-query';
import * as downloads from './downloads';

/**
 * Fields that a model has, but that are not downloaded for it. The keys are names of downloads or of the
 * org's objects. Fields that only screens fill needn't be listed, because they are marked as `screenOnly` in
 * their model.
 */
const omittedFields: Record<string, string[] | undefined> = {
  // Fields that the application doesn't use.
  Account: ['PKV_fld_enlacePowerBI__c'],
  Case: ['Comentarios_Service_Desk__c', 'Functionality__c', 'Nombre_Usuario_Creador__c', 'User__c'],
  KX_obj_segmentacion__c: ['TST_fld_btnModOPBPot__c'],
  Lum_obj_matrizdescuento__c: ['Lum_fld_sku__c'],
  VELMO_obj_implementacion__c: ['Velmo_fld_fecha__c'],
  // Fields of the Lumaro programme. Users with the profiles GCC and PRO QVR don't need them.
  syncDownRelacionPdVDistribuidoresGCC: ['Lum_fld_disLumaro__c'],
  syncDownRelacionPdVDistribuidoresPro: ['Lum_fld_disLumaro__c'],
  // Fields that only points of sale have, not distributors.
  syncDownDistributors: [
    'BillingCountryCode',
    'Lum_fld_incluidoEnLumaro__c',
    'PKV_fld_enlacemapaBI__c',
    'Velmo_fld_facebook__c',
    'Velmo_fld_gmb__c',
    'Velmo_fld_habilitadoParaTelematicas__c',
    'Velmo_fld_instagram__c',
    'Velmo_fld_motivoCierreVisitaRec__c',
    'Velmo_fld_motivoCierreVisitaVir__c',
    'Velmo_fld_twitter__c',
    'Velmo_fld_visitaVirtual__c',
  ],
};

interface Model {
  new (row: Row): Row;
  fieldNames: string[];
}

/**
 * Returns the names of the org's fields that a model reads. Fields of related records look like "Owner.Name".
 */
function keysOf(model: Model): string[] {
  // In this record, the value of each field is the name that the field has in the org. Fields that only
  // screens fill stay empty.
  const keyRecord = new model(new Proxy({}, { get: (_, key) => key }));
  const empty = new model({});
  return model.fieldNames.flatMap((name) => {
    if (keyRecord[name] instanceof SmartStore) return name;
    const parent = empty[name] instanceof Object ? Object.keys(empty[name]) : [];
    const key = keyRecord[name] as string;
    return parent.length ? parent.map((field) => `${key}.${field}`) : key || [];
  });
}

describe('Sign-in download', () => {
  useOrg();

  it('requests every field that the models read', async () => {
    const stores: Record<string, unknown> = {
      ...receivers,
      accounts: AccountDataService,
      distribuidoresGCC: AccountDataService,
      profile: ProfileDataService,
      user: UserDataService,
    };
    const { userId } = TestBed.inject(UserDataService);
    const missing: string[] = [];
    for (const [name, download] of Object.entries(downloads)) {
      const { soupName, apiName, target } = download;
      const store = stores[soupName] as Type<{ type?: Model }> | undefined;
      // Some in-memory stores have no model, because they keep the org's rows unchanged.
      const model = store && TestBed.inject(store).type;
      if (!model) continue;
      const [row] = await TestBed.inject(HttpService).getAll(queryOf(download, userId));
      const allowedOmissions = [omittedFields[apiName], omittedFields[name]].flat();
      const isRequested = (key: string) =>
        key.includes('.')
          ? target.query.includes(key)
          : key in row || allowedOmissions.includes(key);
      for (const key of keysOf(model).filter((key) => !isRequested(key)))
        missing.push(`${key} of ${apiName} is in its model, but ${name} does not ask for it`);
    }
    expect(missing).toEqual([]);
  });
});
