import { TestBed } from '@angular/core/testing';
import { ActivityColors } from '../../constants/codes';
import { StorageService } from '../../device/key-value';
import { ProfileDataService } from '../data/profile-data.service';
import { RecordTypeDataService } from '../data/record-type-data.service';
import { GeneralUtilsService } from './general-utils.service';

describe('what forms and lists share', () => {
  const getItem = vi.fn();
  let utils: GeneralUtilsService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [{ provide: StorageService, useValue: { getItem } }],
    });
    utils = TestBed.inject(GeneralUtilsService);
  });

  it('reads picklists whole, inactive entries too, and goes on without them', async () => {
    const entries = ['a', 'b'].map((value) => ({ value, label: value, validFor: null }));
    getItem.mockResolvedValue([
      { name: 'Frente__c', picklistValues: entries.map((entry) => ({ ...entry, active: false })) },
    ]);
    expect(await utils.cargarPicklist2('Account', 'Frente__c')).toEqual(entries);
    expect(await utils.cargarPicklist2('Account', 'Canal__c')).toEqual([]);
    getItem.mockResolvedValue(undefined);
    expect(await utils.cargarPicklist2('Account', 'Frente__c')).toEqual([]);

    const log = vi.spyOn(console, 'error').mockReturnValue();
    getItem.mockRejectedValue(new Error('locked'));
    expect(await utils.cargarPicklist2('Account', 'Frente__c')).toEqual([]);
    expect(log).toHaveBeenCalled();
  });

  it('colours a visit by its type and state', () => {
    TestBed.inject(RecordTypeDataService).setRecordTypes([
      { Id: '1', DeveloperName: 'Velmo_rt_visitaPdv' },
      { Id: '2', DeveloperName: 'Velmo_rt_outlook' },
    ]);
    const { light, dark } = ActivityColors.Velmo_rt_visitaPdv;
    expect(utils.getColorByEvent('1', '1')).toBe(dark);
    expect(utils.getColorByEvent('1', '3')).toBe(light);
    expect(utils.getColorByEvent('2', '1')).toBe(ActivityColors.Default);
    expect(utils.getColorByEvent('missing', '1')).toBe(ActivityColors.Default);
  });

  it('lets a sales manager only read what the area manager leads', () => {
    const profiles = TestBed.inject(ProfileDataService);
    profiles.myProfile = 'GCA';
    expect(utils.isVisitNoEditableByGCA('Velmo_rt_reunionDeEquipo')).toBe(true);
    expect(utils.isVisitNoEditableByGCA('Velmo_rt_visitaPdv')).toBe(false);
    profiles.myProfile = 'AM';
    expect(utils.isVisitNoEditableByGCA('Velmo_rt_reunionDeEquipo')).toBe(false);
  });
});
