import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { AccountDataService } from './account-data.service';
import { SegmentacionDataService } from './segmentacion-data.service';

describe('Segmentation store', () => {
  const org = useOrg();
  let store: SegmentacionDataService;

  beforeEach(() => {
    store = TestBed.inject(SegmentacionDataService);
    store.setSegmentaciones([
      { Id: 's1', KX_fld_pdv__c: 'sol', KX_fld_ejecucion__c: 'EC' },
      { Id: 's2', KX_fld_pdv__c: 'luna', KX_fld_ejecucion__c: 'ED' },
    ]);
  });

  it('returns an empty segmentation for an account without one, and never stores it', () => {
    const emptySegmentation = store.getSegmentacionByPdv('other');
    expect(emptySegmentation.KX_fld_canal__c).toBe('');
    store.noteUpdated(emptySegmentation, {});
    expect(store.getSegmentaciones()).toHaveLength(2);
  });

  it('remembers for which points of sale the execution in the segmentation was "EC" at the download, even after a change on the tablet', () => {
    store.noteUpdated(store.getSegmentacionByPdv('luna'), { KX_fld_ejecucion__c: 'EC' });
    store.append([{ KX_fld_pdv__c: 'mar', KX_fld_ejecucion__c: 'EC' }]);
    const outlets = ['sol', 'luna', 'mar', ''];
    expect(outlets.filter((id) => store.isEC(id))).toEqual(['sol', 'mar']);
  });

  it('lists pending changes under the names of their accounts', async () => {
    const accounts = TestBed.inject(AccountDataService);
    await accounts.setAccounts([{ Id: 'sol', Name: 'Bar Sol' }], 'GCA');
    for (const { KX_fld_pdv__c } of store.getSegmentaciones())
      store.noteRefused(store.getSegmentacionByPdv(KX_fld_pdv__c), 'update');
    expect(store.getRecordsToSync(accounts).map(({ name }) => name)).toEqual([
      'Bar Sol',
      'no se ha encontrado un pdv asociado a esta segmentacion',
    ]);
  });

  describe('period in which users can open the channel segmenter', () => {
    const period = (from: Date, to: Date) =>
      org.client.steer({
        records: {
          Velmo_cmt_fechaSegmentadorHabilitado__mdt: [
            {
              Velmo_fld_fechaHoraInicio__c: from.toISOString(),
              Velmo_fld_fechaHoraFin__c: to.toISOString(),
            },
          ],
        },
      });
    const today = (hours: number) => new Date(new Date().setHours(hours, 0, 0, 0));

    it.each([
      ['from midnight on', 0, 48, true],
      ['from eight o’clock on', 8, 48, false],
      ['until the evening', -48, 18, true],
      ['until yesterday', -48, -1, false],
    ])(
      'includes the current day only if it includes the start of that day: %s',
      async (_, from, to, isOpen) => {
        await period(today(from), today(to));
        expect(await store.getSePuedeModificarCanal()).toBe(isOpen);
        expect(org.loadingTexts).toEqual(['Comprobando fecha del segmentador']);
      },
    );

    it.each(Object.entries(failures))(
      'causes an error if the request to the org fails: %s',
      async (_, failure) => {
        await period(today(-48), today(48));
        await org.answer('verTodo', failure);
        await expect(store.getSePuedeModificarCanal()).rejects.toThrow();
      },
    );

    it('does not include the current day if no period is set in the org', async () => {
      await org.client.steer({ records: { Velmo_cmt_fechaSegmentadorHabilitado__mdt: [] } });
      expect(await store.getSePuedeModificarCanal()).toBe(false);
    });
  });
});
