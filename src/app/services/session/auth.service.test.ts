import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular';
import { NativeStore } from '../../device/key-value';
import { HttpFailure, NativeHttp } from '../../device/native-http';
import { SecureStore } from '../../device/secure-store';
import { ContactDataService } from '../data/contact-data.service';
import { UserDataService } from '../data/user-data.service';
import { HttpService } from '../org/http.service';
import { EventsService } from '../screen/events.service';
import { LoadingService } from '../screen/loading.service';
import { NotificationsService } from '../screen/notifications.service';
import { AuthService } from './auth.service';
import { DatabaseService } from './database.service';

describe('AuthService', () => {
  const request = vi.fn();
  const clearCookies = vi.fn();
  const navigateRoot = vi.fn();
  const dropDatabase = vi.fn();
  const resetDatabase = vi.fn();
  const showToast = vi.fn();
  const native = { get: vi.fn(), set: vi.fn(), clear: vi.fn() };
  let auth: AuthService;
  let secrets: SecureStore;

  beforeEach(() => {
    vi.resetAllMocks();
    native.set.mockResolvedValue(undefined);
    clearCookies.mockResolvedValue(undefined);
    dropDatabase.mockResolvedValue(undefined);
    TestBed.configureTestingModule({
      providers: [
        { provide: NativeHttp, useValue: { request, clearCookies } },
        { provide: NavController, useValue: { navigateRoot } },
        { provide: NativeStore, useValue: native },
        { provide: NotificationsService, useValue: { showToast } },
        {
          provide: LoadingService,
          useValue: { during: (_message: string, work: () => unknown) => work() },
        },
        { provide: DatabaseService, useValue: { dropDatabase, resetDatabase } },
      ],
    });
    auth = TestBed.inject(AuthService);
    secrets = TestBed.inject(SecureStore);
  });

  const signIn = (id: string) => {
    const data = JSON.stringify({
      access_token: `T${id}`,
      id: `https://login.example/id/00D/${id}`,
    });
    request.mockResolvedValueOnce({ status: 200, data });
    return auth.login('ana', 'clave');
  };

  it('stores the access token and the user’s ID at the sign-in', async () => {
    await signIn('005A');
    expect(TestBed.inject(HttpService).token).toBe('T005A');
    expect(TestBed.inject(UserDataService).userId).toBe('005A');
  });

  it('stores no access token if the org rejects the sign-in', async () => {
    const failure = new HttpFailure(400, '{"error":"invalid_grant"}');
    request.mockRejectedValueOnce(failure);
    await expect(auth.login('ana', 'mal')).rejects.toBe(failure);
    expect(auth.oAuthResponse).toBeUndefined();
  });

  it('deletes the password of an earlier session before it stores a new one', async () => {
    TestBed.resetTestingModule();
    const clear = vi.fn().mockResolvedValue(undefined);
    const set = vi.fn().mockResolvedValue(undefined);
    TestBed.configureTestingModule({
      providers: [
        { provide: SecureStore, useValue: { clear, set } },
        { provide: NavController, useValue: { navigateRoot } },
        { provide: NativeHttp, useValue: { request, clearCookies } },
      ],
    });
    request.mockRejectedValueOnce(new HttpFailure(0, ''));
    await expect(TestBed.inject(AuthService).login('ana', 'clave')).rejects.toThrow();
    expect(clear).toHaveBeenCalledBefore(set);
  });

  it('cancels running requests and deletes the user’s data at the sign-out, but keeps the password and the session if the database cannot be deleted', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    const events: unknown[] = [];
    TestBed.inject(EventsService).event.subscribe((event) => events.push(event));
    await signIn('005A');
    const contacts = TestBed.inject(ContactDataService);
    contacts.setContacts([{ Id: '1' }]);
    clearCookies.mockClear();
    dropDatabase.mockRejectedValueOnce(new Error('locked'));
    expect(await auth.logout()).toBe(false);
    expect(showToast).toHaveBeenCalledOnce();
    expect(auth.oAuthResponse).toBeDefined();
    expect(await secrets.get('password')).toBe('clave');

    request.mockReturnValue(new Promise(() => undefined));
    void TestBed.inject(HttpService).get('SELECT Id FROM Contact');
    expect(await auth.logout()).toBe(true);
    expect(request.mock.lastCall).toMatchObject([{ signal: { aborted: true } }]);
    expect(native.clear).toHaveBeenCalled();
    expect(await secrets.get('password')).toBeNull();
    expect(clearCookies).toHaveBeenCalledOnce();
    expect(contacts.getContacts()).toEqual([]);
    expect(auth.oAuthResponse).toBeUndefined();
    expect(events).toEqual(['hideMenu']);
    expect(navigateRoot).toHaveBeenCalledExactlyOnceWith('/login');
  });

  it('lets the user sign in again after an expired session even if the database cannot be deleted', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    await signIn('005A');
    dropDatabase.mockRejectedValueOnce(new Error('locked'));
    expect(await auth.signInAgain()).toBe(true);
    expect(navigateRoot).toHaveBeenCalledWith('/login');
  });
});
