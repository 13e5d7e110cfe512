/*
 * Exercises SegmentationChangeService against a test org that holds one segmentation, and compares
 * the request body, the tablet's record and the messages after a change. The variable
 * `segmentation` is the record in the store itself, so tests read results from it and also write
 * to it to prepare a state. The clock stands still, which makes the modification dates
 * predictable. The last tests cover access to the channel segmenter, which depends on the profile,
 * on changes still being sent and on a period set in the org.
 */
import { linkedSignal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../../testing/org';
import { Account } from '../../../models/account';
import type { Segmentacion } from '../../../models/segmentation';
import { lookup } from '../../data/lookup';
import { ProfileDataService } from '../../data/profile-data.service';
import { SegmentacionDataService } from '../../data/segmentacion-data.service';
import { UserDataService } from '../../data/user-data.service';
import { failedRequestMessage } from '../../utils/messages';
import { AccountEditsService } from '../account-edits/account-edits.service';
import type { SegmentationScreenName } from './segmentation-screens';
import { SegmentationChangeService } from './segmentation-change.service';
import type { SegmentationChanges } from './segmentation-rules';

describe('Segmentation change', () => {
  const org = useOrg();
  const now = '2027-03-01T09:00:00';
  // Marks that the record is expected to carry after a failed save, although its values are the
  // original ones again.
  const pending = { __local__: true, __locally_updated__: true, fechaCreacion: now };
  let store: SegmentacionDataService;
  let service: SegmentationChangeService;
  let segmentation: Segmentacion;

  beforeEach(async () => {
    // Only Date is faked. Timers stay real, because the delayed answers and vi.waitFor would
    // otherwise never finish.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(now) });
    const [{ Id: KX_fld_pdv__c }] = await org.client.records('Account');
    const row = {
      Id: 'a04S',
      KX_fld_pdv__c,
      KX_fld_frente__c: 'CC',
      KX_fld_ejecucion__c: 'ED',
      KX_fld_canal__c: 'CH1',
      KX_fld_opb__c: 'P',
      Velmo_fld_subsegmento__c: 'A',
    };
    // The org and the tablet start with the same row, so a later difference between them comes
    // from the test.
    await org.client.steer({ records: { KX_obj_segmentacion__c: [row] } });
    store = TestBed.inject(SegmentacionDataService);
    store.setSegmentaciones([row]);
    [segmentation] = store.getSegmentaciones();
    service = TestBed.inject(SegmentationChangeService);
  });
  afterEach(() => vi.useRealTimers());

  const change = (changes: SegmentationChanges, from: SegmentationScreenName) =>
    service.change(segmentation.KX_fld_pdv__c, changes, from);
  const requestBodies = async () => (await org.client.requests()).map(({ body }) => body as object);

  // The last two columns are the messages for a refusal with the reason "No" and for a lost
  // response, which gives no reason. The channel segmenter has its own test, because its result
  // doesn't wait for the org.
  it.each<[SegmentationScreenName, SegmentationChanges, object, refused: string, cutOff: string]>([
    [
      'header',
      { KX_fld_frente__c: 'CR' },
      { KX_fld_frente__c: 'CR', Velmo_fld_fechaModificacionFrente__c: now },
      'Fallo: Algo ha salido mal durante la modificacion del frente\nNo',
      'Fallo: Algo ha salido mal durante la modificacion del frente',
    ],
    [
      'tab',
      { KX_fld_ejecucion__c: 'EC' },
      { KX_fld_ejecucion__c: 'EC', Velmo_fld_fechaModificacionEjecucion__c: now },
      'Error en la peticion para modificar la segmentación: No',
      failedRequestMessage('modificar la segmentación'),
    ],
    [
      'barometer',
      { KX_fld_perfil__c: 'MIXTO', Velmo_fld_subsegmento__c: '' },
      { KX_fld_perfil__c: 'MIXTO', Velmo_fld_subsegmento__c: null },
      'Error a la hora de subir a SF: No',
      `Error a la hora de subir a SF: ${failedRequestMessage('modificar el perfil')}`,
    ],
  ])(
    'made in the %s is undone on the screen if the org rejects it',
    async (from, changes, body, rejectionMessage, lostResponseMessage) => {
      // Needs a copy, because saving changes the record in place.
      const originalValues = { ...segmentation };
      const [field] = Object.keys(changes) as (keyof Segmentacion)[];
      // Behaves like an input field: a value that is set stays until the stored value is signalled
      // anew. A failed save must therefore trigger that signal, or the field would go on showing
      // "chosen".
      const fieldValue = linkedSignal(
        lookup(() => store.getSegmentacionByPdv(segmentation.KX_fld_pdv__c)[field]),
      );

      // Both failures hit the same record in turn, so the second round also shows that the first
      // left the values intact.
      for (const [failure, message] of [
        [{ status: 400, body: [{ message: 'No' }] }, rejectionMessage],
        [failures['cut off'], lostResponseMessage],
      ] as const) {
        await org.answer('PATCH', failure);
        fieldValue.set('chosen');
        expect(await change(changes, from)).toBe(false);
        // Empties the list as it reads it, so the next round sees only its own message.
        expect(org.shownMessages.splice(0)).toEqual([message]);
        expect(fieldValue()).toBe(originalValues[field]);
        expect(segmentation).toMatchObject({ ...originalValues, ...pending });
      }

      // Removes the failing answer and the earlier requests, so that the first body read below
      // belongs to the successful change.
      await org.client.steer({ answers: [] });
      await org.client.clearRequests();
      expect(await change(changes, from)).toBe(true);
      expect(org.shownMessages).toEqual([]);
      expect(fieldValue()).toBe(changes[field as keyof SegmentationChanges]);
      const [sentBody] = await requestBodies();
      // Comparing entries instead of objects makes the order of the fields count: the new front,
      // for example, has to come before its date.
      expect(Object.entries(sentBody)).toEqual(Object.entries(body));
      // The user's values take precedence over the sent ones: an emptied subsegment goes to the
      // org as null but stays '' on the tablet.
      expect(segmentation).toMatchObject({ ...body, ...changes });
    },
  );

  it('stores the date of a profile change on the tablet', async () => {
    await change({ KX_fld_perfil__c: 'MIXTO' }, 'barometer');
    // The body expected for the barometer in the table above has no such date, so the tablet's
    // record is the place to look for it.
    expect(segmentation.Velmo_fld_fechaModificacionPerfil__c).toBe(now);
  });

  it('lets the screen of the channel segmenter close before the org has answered', async () => {
    const { userId } = TestBed.inject(UserDataService);
    // Only the first request is refused, and 50 ms late, so `change` has already returned true
    // when the refusal arrives. The user learns of it through the message alone.
    await org.answer('PATCH', { ...failures['refused by status'], delay: 50, times: 1 });
    expect(await change({ Velmo_fld_canalSegunGestor__c: 'CH3' }, 'channelSegmenter')).toBe(true);
    await org.waitForMessages(failedRequestMessage('modificar el canal'));
    expect(segmentation.Velmo_fld_canalSegunGestor__c).toBe('');

    expect(await change({ Velmo_fld_canalSegunGestor__c: 'CH3' }, 'channelSegmenter')).toBe(true);
    // The result true says nothing about the save here, so the test has to wait for the record
    // itself.
    await vi.waitFor(() => expect(segmentation.Velmo_fld_canalSegunGestor__c).toBe('CH3'));
    // The refused request was recorded too, hence the last body. It lacks KX_fld_canal__c, because
    // the point of sale already has the channel CH1.
    expect((await requestBodies()).at(-1)).toEqual({
      Velmo_fld_canalSegunGestor__c: 'CH3',
      Velmo_fld_canalModificadoPor__c: userId,
      Velmo_fld_fechaModificacionCanal__c: now,
    });
  });

  it.each([
    ['CH5', 'CH5'],
    ['', 'CH3'],
  ])(
    'sets the channel "CH3" only if no colleague has set one: colleague’s channel "%s", channel afterwards "%s"',
    async (colleaguesChannel, expectedChannel) => {
      // An empty channel on the tablet makes the service ask the org for it before saving. The
      // org's row is then changed separately, as if a colleague had edited it: CH5 must survive,
      // while an empty channel is filled with CH3.
      segmentation.KX_fld_canal__c = '';
      await org.client.steer({
        changes: { KX_obj_segmentacion__c: { KX_fld_canal__c: colleaguesChannel } },
      });
      await change({ Velmo_fld_canalSegunGestor__c: 'CH3' }, 'channelSegmenter');
      await vi.waitFor(() => expect(segmentation.Velmo_fld_canalSegunGestor__c).toBe('CH3'));
      const [{ KX_fld_canal__c }] = await org.client.records('KX_obj_segmentacion__c');
      expect([KX_fld_canal__c, segmentation.KX_fld_canal__c]).toEqual([
        expectedChannel,
        expectedChannel,
      ]);
    },
  );

  it('saves two quick changes without undoing the first', async () => {
    // The delay lets the second change start while the first is still on its way. Each changes a
    // different field, and the org must end up with both.
    await org.answer('PATCH', { delay: 30 });
    await Promise.all([
      change({ KX_fld_frente__c: 'CR' }, 'tab'),
      change({ KX_fld_ejecucion__c: 'EC' }, 'tab'),
    ]);
    const [row] = await org.client.records('KX_obj_segmentacion__c');
    expect(row).toMatchObject({ KX_fld_frente__c: 'CR', KX_fld_ejecucion__c: 'EC' });
  });

  it('sends nothing and tells the user if the tablet has no segmentation for the point of sale', async () => {
    // This screen normally gets true at once. Without a stored segmentation there is nothing to
    // send, so even here the result must be false.
    expect(await service.change('other', { KX_fld_frente__c: 'KM' }, 'channelSegmenter')).toBe(
      false,
    );
    expect(org.shownMessages).toEqual([expect.stringMatching(/^Error al modificar: Ha fallado/)]);
    expect(await requestBodies()).toEqual([]);
  });

  // The number is the day on which the period ends, counted from now: 1 is tomorrow and -1 is
  // yesterday. The period began nine days ago in each row, so -1 means that it is over. The last
  // row shows that a first channel can be set regardless of the period.
  it.each([
    [
      'a promoter who does not look after the point of sale',
      'PRO QVR',
      'CH1',
      -1,
      false,
      'Aviso: Solo puedes segmentar',
    ],
    ['a manager within the permitted period', 'GCA', 'CH1', 1, true],
    [
      'a manager outside the permitted period',
      'GCA',
      'CH1',
      -1,
      false,
      'Fuera de fecha: Actualmente no',
    ],
    ['a manager outside the permitted period, if there is no channel yet,', 'GCA', '', -1, true],
  ])(
    'decides whether %s can open the channel segmenter: $4',
    async (_, profile, channel, days, opens, message?: string) => {
      // A day has 86,400,000 ms. The sum starts from the frozen clock, so the period can't shift
      // during the test.
      const daysFromNow = (day: number) => new Date(Date.now() + day * 86_400_000).toISOString();
      await org.client.steer({
        records: {
          Velmo_cmt_fechaSegmentadorHabilitado__mdt: [
            {
              Velmo_fld_fechaHoraInicio__c: daysFromNow(-9),
              Velmo_fld_fechaHoraFin__c: daysFromNow(days),
            },
          ],
        },
      });
      TestBed.inject(ProfileDataService).myProfile = profile;
      segmentation.KX_fld_canal__c = channel;
      // The account has no value for KX_fld_desarrollo__c, which is what keeps the promoter out in
      // the first row although the execution is ED.
      const account = new Account({ Id: segmentation.KX_fld_pdv__c });
      expect(await service.checkSegmenterAccess(account, 'header')).toBe(opens);
      expect(org.shownMessages).toEqual(message ? [expect.stringContaining(message)] : []);
    },
  );

  it('lets a promoter open the channel segmenter as soon as the screen shows that they look after the point of sale', async () => {
    TestBed.inject(ProfileDataService).myProfile = 'PRO QVR';
    segmentation.KX_fld_ejecucion__c = 'EC';
    segmentation.KX_fld_canal__c = '';
    const account = new Account({ Id: segmentation.KX_fld_pdv__c });
    // Neither save is awaited yet, so access has to be decided from the pending values: ED instead
    // of the stored EC, and the new value true of the account.
    const saves = [
      change({ KX_fld_ejecucion__c: 'ED' }, 'tab'),
      TestBed.inject(AccountEditsService).change(account, 'KX_fld_desarrollo__c', true),
    ];
    expect(await service.checkSegmenterAccess(account, 'header')).toBe(true);
    // Lets both requests finish inside this test, so that they can't run into the next one.
    await Promise.all(saves);
  });

  it.each(Object.entries(failures))(
    'does not open the channel segmenter if the request for the permitted period fails: %s',
    async (_, failure) => {
      // A manager with the channel CH1 depends on the period, so the request is really made. If it
      // fails, the period is unknown and the segmenter stays closed, with a message about the
      // request and not about the date.
      TestBed.inject(ProfileDataService).myProfile = 'GCA';
      await org.answer('verTodo', failure);
      const account = new Account({ Id: segmentation.KX_fld_pdv__c });
      expect(await service.checkSegmenterAccess(account, 'header')).toBe(false);
      expect(org.shownMessages).toEqual([failedRequestMessage('comprobar si se puede segmentar')]);
    },
  );
});
