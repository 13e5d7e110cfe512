import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { ConnectionStatusEnum, NetworkService } from '../screen/network.service';
import { EnlaceDataService } from './enlace-data.service';

describe('Link store', () => {
  const org = useOrg();
  let store: EnlaceDataService;
  beforeEach(() => (store = TestBed.inject(EnlaceDataService)));

  it('finds the URL of a link by its name, but returns none if the first link with that name is inactive', () => {
    expect(store.getEnlaceByName('powerBi')).toBe('');
    store.setEnlaces([
      { Name: 'powerBi', URL__c: 'https://bi.example', Activo__c: true },
      { Name: 'eventos', URL__c: 'https://old.example', Velmo_fld_esInteractivo__c: true },
      { Name: 'eventos', URL__c: 'https://new.example', Activo__c: true },
    ]);
    expect(store.getEnlaceByName('powerBi')).toBe('https://bi.example');
    expect(store.getEnlaceByName('eventos')).toBe('');
    expect(store.getEnlaceByInteractive().map(({ URL__c }) => URL__c)).toEqual([
      'https://old.example',
    ]);
  });

  describe('for links with a password', () => {
    it('fetches the link from the org at every call', async () => {
      expect(await store.getEnlaceHoreca('TF')).toEqual({
        url: expect.stringMatching(/^http.*\/tfwebapi\/api\/$/),
        param1: 'velmo',
        param2: 'planes123',
      });
      await org.client.steer({
        records: { Enlaces__c: [{ Name: 'TF', URL__c: 'https://tf.example/', Activo__c: true }] },
      });
      expect(await store.getEnlaceHoreca('TF')).toEqual({
        url: 'https://tf.example/',
        param1: '',
        param2: '',
      });
      expect(await store.getEnlaceHoreca("T'F")).toBeUndefined();
    });

    it.each(Object.entries(failures))(
      'writes nothing to the log if the request fails, because the response may contain the password: %s',
      async (_, failure) => {
        await org.answer('Enlaces__c', { ...failure, times: 1 });
        expect(await store.getEnlaceHoreca('TF')).toBeUndefined();
        expect(console.error).not.toHaveBeenCalled();
        expect(await store.getEnlaceHoreca('TF')).toBeDefined();
      },
    );

    it('tells the user and sends nothing if there is no connection', async () => {
      TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
      expect(await store.getEnlaceHoreca('TF')).toBeUndefined();
      expect(org.shownMessages).toEqual(['Para acceder necesitas estar conectado a internet']);
      expect(await org.client.requests()).toEqual([]);
    });
  });
});
