import { TestBed } from '@angular/core/testing';
import { firstValueFrom, Subject } from 'rxjs';
import { StorageService } from '../../device/key-value';
import { HttpFailure } from '../../device/native-http';
import { DownloadsService } from './downloads.service';
import { HttpService } from './http.service';
import { PicklistsService } from './picklists.service';

describe('PicklistsService', () => {
  const getObjectFields = vi.fn();
  const storedItems = new Map<string, unknown>();
  let picklists: PicklistsService;

  const entries = (validFor: string | null, ...values: string[]) =>
    values.map((value) => ({ value, label: value.toUpperCase(), validFor }));
  const fields = [
    { name: 'Grupo__c', picklistValues: entries(null, 'a', 'b') },
    {
      name: 'Subgrupo__c',
      controllerName: 'Grupo__c',
      picklistValues: [...entries(btoa('\x80'), 'a1', 'a2'), ...entries(btoa('\x40'), 'b1')],
    },
    { name: 'Name', picklistValues: [] },
  ];

  beforeEach(() => {
    storedItems.clear();
    getObjectFields.mockReset().mockResolvedValue(fields);
    TestBed.configureTestingModule({
      providers: [
        { provide: HttpService, useValue: { getObjectFields } },
        {
          provide: StorageService,
          useValue: {
            getItem: async (key: string) => storedItems.get(key),
            setItem: async (key: string, value: unknown) => void storedItems.set(key, value),
          },
        },
      ],
    });
    picklists = TestBed.inject(PicklistsService);
  });

  it('fills the picklists of forms that are already open, and creates each list only once', async () => {
    const groups = picklists.of('Case', 'Grupo__c');
    expect(groups()).toEqual([]);
    await picklists.download('Case');
    expect(groups().map(({ label }) => label)).toEqual(['A', 'B']);
    expect(picklists.of('Case', 'Grupo__c')()).toBe(groups());
    expect(picklists.of('Case', 'Other__c')()).toEqual([]);
  });

  it('returns only those entries of a dependent picklist that the value of the controlling picklist allows', async () => {
    await picklists.download('Case');
    let group = 'a';
    const subgroups = () => picklists.of('Case', 'Subgrupo__c', () => group)();
    expect(subgroups().map(({ value }) => value)).toEqual(['a1', 'a2']);
    group = 'b';
    expect(subgroups().map(({ value }) => value)).toEqual(['b1']);
    group = '';
    expect(subgroups()).toEqual([]);
  });

  it('uses the picklists of an earlier sign-in until the org has responded', async () => {
    await picklists.download('Case');
    const restarted = TestBed.runInInjectionContext(() => new PicklistsService());
    const answer = new Subject<unknown>();
    getObjectFields.mockReturnValueOnce(firstValueFrom(answer));
    await restarted.download('Case');
    const groups = restarted.of('Case', 'Grupo__c');
    expect(groups()).toHaveLength(2);
    // The picklists are refreshed only after the other downloads.
    await vi.waitFor(() => expect(answer.observed).toBe(true));
    answer.next([{ name: 'Grupo__c', picklistValues: entries(null, 'a', 'b', 'c') }]);
    await vi.waitFor(() => expect(groups()).toHaveLength(3));
  });

  it.each([
    ['an object', { fields }],
    ['a list of other entries', [{ name: 'Grupo__c', picklistValues: ['a', null] }]],
  ])('downloads the picklists if the stored ones have an unknown format: %s', async (_, stored) => {
    storedItems.set('Case', stored);
    await picklists.download('Case');
    expect(picklists.of('Case', 'Grupo__c')()).toHaveLength(2);
  });

  it('downloads the picklists if the tablet’s storage does not respond', async () => {
    vi.useFakeTimers();
    const storage = TestBed.inject(StorageService);
    const neverEnd = () => new Promise<never>(() => undefined);
    storage.getItem = storage.setItem = neverEnd;
    const download = picklists.download('Case');
    await vi.advanceTimersByTimeAsync(3000);
    await download;
    expect(picklists.of('Case', 'Grupo__c')()).toHaveLength(2);
    vi.useRealTimers();
  });

  it('uses the picklists of an earlier sign-in if the download fails, and plans a retry only if there are no earlier ones', async () => {
    await picklists.download('Case');
    vi.spyOn(console, 'error').mockReturnValue();
    getObjectFields.mockRejectedValue(new Error('offline'));
    const restarted = TestBed.runInInjectionContext(() => new PicklistsService());
    await restarted.download('Case');
    expect(restarted.of('Case', 'Grupo__c')()).toHaveLength(2);
    await vi.waitFor(() => expect(getObjectFields).toHaveBeenCalledTimes(2));
    const missing = () => TestBed.inject(DownloadsService).missing('picklists');
    // If the user's profile can't access an object, a retry would not help.
    getObjectFields.mockRejectedValueOnce(new HttpFailure(404, ''));
    await restarted.download('Hidden__c');
    expect(missing()).toEqual([]);
    await restarted.download('Account');
    expect(restarted.of('Account', 'Grupo__c')()).toEqual([]);
    expect(missing()).toEqual(['picklists']);
  });

  it.each([
    [500, ['picklists']],
    [404, []],
  ])(
    'if a download fails with status %i, marks these stores for a retry: %j',
    async (status, missing) => {
      vi.spyOn(console, 'error').mockReturnValue();
      getObjectFields.mockRejectedValue(new HttpFailure(status, ''));
      await picklists.download('Case');
      expect(TestBed.inject(DownloadsService).missing()).toEqual(missing);
    },
  );

  it('retries all failed downloads, including one that fails during the retry', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    const failure = new HttpFailure(500, '');
    const downloads = TestBed.inject(DownloadsService);
    getObjectFields.mockRejectedValueOnce(failure);
    await picklists.download('Case');
    getObjectFields.mockImplementationOnce(async () => {
      getObjectFields.mockRejectedValueOnce(failure);
      await picklists.download('Account');
      return fields;
    });
    expect(await downloads.retry('picklists')).toBe(true);
    expect(picklists.of('Account', 'Grupo__c')()).toHaveLength(2);
  });
});
