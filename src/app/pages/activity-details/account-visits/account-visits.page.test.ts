import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import { useOrg } from '../../../../testing/org';
import { render, scrollToEnd, texts } from '../../../../testing/screen';
import { Event } from '../../../models/event';
import { EventDataService } from '../../../services/data/event-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { AccountVisitsPage } from './account-visits.page';

describe('Visit history of a point of sale', () => {
  const navigateForward = vi.fn();
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [{ provide: NavController, useValue: { navigateForward } }],
    }),
  );
  const org = useOrg();
  let events: EventDataService;
  let screen: HTMLElement;

  beforeEach(async () => {
    navigateForward.mockReset();
    await org.download();
    await TestBed.inject(PicklistsService).download('Event');
    events = TestBed.inject(EventDataService);
  });

  const visit = (Id: string, day: string, fields: object = {}) => ({
    Id,
    Subject: `Visita ${Id}`,
    StartDateTime: `${day}T10:00:00.000+0000`,
    Velmo_fld_estado__c: '3',
    Velmo_fld_cuenta__c: 'bar',
    OwnerId: TestBed.inject(UserDataService).userId,
    ...fields,
  });
  function show() {
    const page = render(AccountVisitsPage, { eventSF: new Event({ Velmo_fld_cuenta__c: 'bar' }) });
    screen = page.nativeElement as HTMLElement;
    return page;
  }
  const cards = () =>
    [...screen.querySelectorAll('li:not(.empty)')].map((card) => texts(card, 'h3, dd').join(', '));

  it('lists the visits of the user except annulled ones, newest first, and adds new visits immediately', async () => {
    events.setEvents([
      visit('a', '2024-03-07'),
      visit('b', '2024-11-30', { Velmo_fld_estado__c: '1' }),
      visit('c', '2024-03-07', { Velmo_fld_estado__c: 'new' }),
      visit('d', '2024-03-08', { Velmo_fld_estado__c: '4' }),
      visit('e', '2024-03-08', { OwnerId: 'somebody' }),
      visit('f', '2024-03-08', { Velmo_fld_cuenta__c: 'pub' }),
    ]);
    show();
    const previousCards = [
      'Visita b, 30 Noviembre 2024, Planificada',
      'Visita a, 7 Marzo 2024, Cerrada',
      'Visita c, 7 Marzo 2024, ',
    ];
    expect(cards()).toEqual(previousCards);
    events.append([visit('g', '2024-12-01')]);
    await vi.waitFor(() =>
      expect(cards()).toEqual(['Visita g, 1 Diciembre 2024, Cerrada', ...previousCards]),
    );
  });

  it('shows more visits when the user scrolls down', () => {
    events.setEvents(Array.from({ length: 60 }, (_, index) => visit(`${index}`, '2024-03-07')));
    const page = show();
    expect(cards()).toHaveLength(50);
    scrollToEnd(page);
    expect(cards()).toHaveLength(60);
  });

  it('suggests planning the first visit if there are none', () => {
    events.setEvents([]);
    show();
    expect(screen.textContent).toContain('Planifique la primera');
  });

  it('opens a visit on its first tab, or on its notes if the user taps the button for the notes', () => {
    events.setEvents([visit('a', '2024-03-07')]);
    show();
    for (const button of screen.querySelectorAll('button')) button.click();
    const view = { id: 'a', historico: true };
    expect(navigateForward.mock.calls).toEqual([
      [['/activity-details', { ...view, tabInicial: 'notas' }]],
      [['/activity-details', { ...view, tabInicial: 0 }]],
    ]);
  });
});
