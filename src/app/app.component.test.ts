import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import { AppComponent } from './app.component';
import { EventsService } from './services/screen/events.service';
import { Stores } from './services/screen/stores';
import { StartUpService } from './services/session/start-up.service';

describe('Main menu', () => {
  let shell: AppComponent;

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [
        { provide: StartUpService, useValue: { start: () => Promise.resolve() } },
        { provide: NavController, useValue: {} },
      ],
    });
    TestBed.overrideComponent(AppComponent, { set: { template: '', imports: [] } });
    await TestBed.compileComponents();
    shell = TestBed.createComponent(AppComponent).componentInstance;
  });

  it('adds the page "Resumen Gastos Excepcionales" once, at the end, and removes it when the user’s data is deleted', () => {
    const { event } = TestBed.inject(EventsService);
    const titles = () => shell.pages.map(({ title }) => title);
    expect(titles()).not.toContain('Resumen Gastos Excepcionales');
    event.next({ eventName: 'verGastos' });
    event.next({ eventName: 'verGastos' });
    expect(titles().slice(7)).toEqual(['SOS', 'Resumen Gastos Excepcionales']);
    TestBed.inject(Stores).clearAll();
    expect(titles()).not.toContain('Resumen Gastos Excepcionales');
  });
});
