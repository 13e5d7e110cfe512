import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import { useOrg } from '../../../testing/org';
import { fill, provideAddress, render } from '../../../testing/screen';
import { EventDataService } from '../../services/data/event-data.service';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { ActivityDetailsPage } from './activity-details.page';

describe('Page of a visit', () => {
  let id: string;
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [provideAddress(() => ({ id }))],
    }),
  );
  const org = useOrg();

  it('saves a new day and new hours of a team meeting', async () => {
    // Sales managers with the profile GCA can't change team meetings.
    await org.signIn(demoUsers.find(({ profile }) => profile === 'GCC')!);
    await org.download();
    const types = TestBed.inject(RecordTypeDataService);
    const type = types.getRecordTypeByDeveloperName('Velmo_rt_reunionDeEquipo', 'Event')!;
    id = TestBed.inject(EventDataService)
      .getEvents()
      .findLast(({ RecordTypeId }) => RecordTypeId === type.Id)!.Id;
    const page = render(ActivityDetailsPage);
    fill(page, { Fecha: '2030-01-08', 'Hora de Inicio': '09:10', 'Hora de Fin': '10:20' });
    const time = (hour: string) =>
      new Date(`2030-01-08T${hour}`).toISOString().replace('Z', '+0000');
    await vi.waitFor(async () =>
      expect(await org.record('Event', id)).toMatchObject({
        StartDateTime: time('09:10'),
        EndDateTime: time('10:20'),
      }),
    );
  });
});
