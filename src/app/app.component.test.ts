import { TestBed } from '@angular/core/testing';
import { NavController, Platform } from '@ionic/angular';
import { provideTranslateService } from '@ngx-translate/core';
import { AppComponent } from './app.component';
import type { Contact } from './models/contact';
import { AuthService } from './services/auth.service';
import { ContactDataService } from './services/data/contact-data.service';
import { Stores } from './services/data/stores';
import { Drafts } from './services/drafts';
import { EventsService } from './services/events.service';
import { NotificationsService } from './services/notifications.service';
import { StartUpService } from './services/start-up.service';

describe('the shell', () => {
  const showAlert = vi.fn();
  const logout = vi.fn();
  let shell: AppComponent;

  beforeEach(async () => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: Platform, useValue: { backButton: { subscribeWithPriority: vi.fn() } } },
        { provide: StartUpService, useValue: { start: () => Promise.resolve() } },
        { provide: NavController, useValue: {} },
        { provide: NotificationsService, useValue: { showAlert } },
        { provide: AuthService, useValue: { logout } },
      ],
    });
    TestBed.overrideComponent(AppComponent, { set: { template: '', imports: [] } });
    await TestBed.compileComponents();
    shell = TestBed.createComponent(AppComponent).componentInstance;
  });

  it('warns of pending changes before it signs the user out', async () => {
    showAlert.mockResolvedValueOnce(false);
    await shell.logout();
    expect(showAlert).toHaveBeenLastCalledWith('Confirmación', expect.any(String));
    expect(logout).not.toHaveBeenCalled();

    const typed = TestBed.runInInjectionContext(() =>
      new Drafts<Contact>().describedBy(() => ({ object: 'Contacto', name: 'Rosa' })),
    );
    typed.note('003A', { Phone: '600' });
    showAlert.mockResolvedValueOnce(false);
    await shell.logout();
    expect(showAlert).toHaveBeenLastCalledWith('header.alertTitle', 'header.alertMessage');
    typed.forget('003A');

    TestBed.inject(ContactDataService).set([{ __local__: true }]);
    showAlert.mockResolvedValueOnce(true);
    await shell.logout();
    expect(showAlert).toHaveBeenLastCalledWith('header.alertTitle', 'header.alertMessage');
    expect(logout).toHaveBeenCalledOnce();
  });

  it('adds the settlement page once, at the end, and for this user alone', () => {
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
