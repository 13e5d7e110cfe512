import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular';
import { OrgClient } from '../../org/client';
import { demoUsers } from '../../org/data/organisation';
import { OrgServer } from '../../org/server';
import type { Rule } from '../../org/steering';
import { NativeHttp, type HttpRequest } from '../app/device/native-http';
import { HttpService } from '../app/services/org/http.service';
import { NotificationsService } from '../app/services/screen/notifications.service';
import { DatabaseService } from '../app/services/session/database.service';
import { SalesforceService } from '../app/services/session/salesforce.service';
import { environment } from '../environments/environment';

/** What can go wrong with a request, as the org's rules put it. */
export const failures = {
  'refused by status': { status: 400, body: [] },
  unreadable: { status: 200, body: '<html>' },
  'cut off': { drop: true },
};

/** As some services answer: with a JSON text that holds another. */
export const inText = (answer: unknown) => ({
  status: 200,
  body: JSON.stringify(JSON.stringify(answer)),
});

/** The org does what it was asked, but nobody hears of it. */
export const lostAnswer = { lose: true };

/**
 * Lets the services of a test file work against a simulated org of their own: with the demonstration
 * data, and with its first user signed in, before each test. The user agrees to every question and closes
 * every modal, unless the test has him do something else in `dialogs`, or puts an answer of its own in
 * `NotificationsService`. Whatever else a test provides comes before this call.
 */
export function useOrg() {
  let server: OrgServer;
  let client: OrgClient;
  const told: string[] = [];
  const loading: string[] = [];
  const dialogs = new Map<unknown, unknown>();

  // Long enough for a busy machine, and short enough to fail with what was expected.
  const { waitFor } = vi;
  beforeAll(() => {
    vi.waitFor = (check, options = 15_000) => waitFor(check, options);
  });
  afterAll(() => {
    vi.waitFor = waitFor;
  });

  beforeAll(async () => {
    server = await OrgServer.start({ data: 'empty' });
    client = new OrgClient(server);
    environment.documentUrl = environment.fileDownloadUrl = server.origin;
  });
  afterAll(() => server.stop());

  beforeEach(async () => {
    vi.spyOn(console, 'error').mockReset().mockReturnValue();
    told.length = loading.length = 0;
    covers = new Set();
    dialogs.clear();
    await client.steer({ data: 'demo' });
    const note = (...texts: string[]) => Promise.resolve(!!told.push(texts.join(': ')));
    TestBed.configureTestingModule({
      providers: [
        { provide: NativeHttp, useFactory: () => new HttpTo(server.origin) },
        {
          provide: NotificationsService,
          useValue: {
            showAlertAceptar: note,
            showToast: note,
            showAlert: note,
            confirmLoss: note,
            openModal: async (dialog: unknown, inputs: unknown) => {
              const result = dialogs.get(dialog);
              return typeof result === 'function' ? result(inputs) : result;
            },
          },
        },
        { provide: LoadingController, useValue: { create: (shown: Shown) => cover(shown) } },
      ],
    });
    await signIn(demoUsers[0]);
  });
  // On a busy machine, an indicator can close just after the test has seen its result.
  afterEach(() => vi.waitFor(() => expect(covers.size).toBe(0)));

  async function signIn({ username, password }: (typeof demoUsers)[number]): Promise<void> {
    const { body } = await client.signIn(username, password);
    TestBed.inject(HttpService).token = body['access_token'] as string;
    TestBed.inject(SalesforceService).setUserIdOnDataProfile(
      (body['id'] as string).split('/').at(-1)!,
    );
    await client.forgetRequests();
  }

  /** Fills every store, as a sign-in does. There are no picklists before `PicklistsService.download`. */
  async function download(): Promise<void> {
    const database = TestBed.inject(DatabaseService);
    vi.spyOn(database, 'runTransaction').mockResolvedValue(undefined);
    vi.spyOn(database, 'runBulkOperation').mockResolvedValue(undefined);
    const salesforce = TestBed.inject(SalesforceService);
    await salesforce.getProfileAndUsers();
    await salesforce.initializeData();
    // Some answers nobody waits for: their requests would still come into the test.
    await (TestBed.inject(NativeHttp) as HttpTo).answered;
    await client.forgetRequests();
  }

  /** A new one for each test: what a failed one has left open belongs to nobody. */
  let covers = new Set<object>();
  const cover = ({ message }: Shown) => {
    const open = covers;
    const indicator = {};
    loading.push(message);
    return {
      present: () => open.add(indicator),
      dismiss: () => open.delete(indicator),
      set message(text: string) {
        if (!loading.includes(text)) loading.push(text);
      },
    };
  };

  return {
    /** Alerts, questions and toasts, as "title: message". */
    told,
    /** Texts of the loading indicator. It has to be closed at the end of a test. */
    loading,
    /** By its component, what the user closes a modal with, or a function that gives it for the inputs. */
    dialogs,
    /** How many indicators are on screen. */
    get covers() {
      return covers.size;
    },
    get client() {
      return client;
    },
    signIn,
    download,
    /** Until the user has been told this and nothing else, and has closed the last message. */
    async tells(...texts: string[]): Promise<void> {
      await vi.waitFor(() => expect(told).toEqual(texts));
      await new Promise((resolve) => setTimeout(resolve));
    },
    /** The requests that write, or those of one method alone. */
    writes: async (method?: 'POST' | 'PATCH' | 'DELETE') =>
      (await client.requests()).filter((request) =>
        method ? request.method === method : request.method !== 'GET',
      ),
    record: async (object: string, id: unknown) =>
      (await client.records(object)).find(({ Id }) => Id === id),
    /** Until every request has its answer, late ones too, and whoever waits for one has dealt with it. */
    async settled() {
      await vi.waitFor(async () => {
        const waiting = (await client.requests()).filter(({ status }) => status === null);
        expect(waiting).toEqual([]);
      });
      await new Promise((resolve) => setTimeout(resolve, 50));
    },
    /** Answers the requests that hold this text in another way. */
    answer: (match: string, rule: Omit<Rule, 'match'>) =>
      client.steer({ answers: [{ match, ...rule }] }),
    /** The next record is made, but nobody hears of it, nor can anybody ask at once. */
    loseNextCreation: () =>
      client.steer({
        answers: [
          { match: 'POST', ...lostAnswer, times: 1 },
          { match: 'CreatedById', drop: true, times: 1 },
        ],
      }),
    /** The same for a list that takes the place of the org's own, which is read before. */
    loseNextList: (saving: string, reading: string) =>
      client.steer({
        answers: [
          { match: saving, ...lostAnswer },
          { match: reading, delay: 1, times: 1 },
          { match: reading, drop: true, times: 1 },
        ],
      }),
  };
}

interface Shown {
  message: string;
}

/** Sends to the org what the application sends to its own address. */
class HttpTo extends NativeHttp {
  /** Once all that was asked so far has its answer. */
  answered: Promise<unknown> = Promise.resolve();

  constructor(private readonly origin: string) {
    super();
  }

  override request(request: HttpRequest) {
    const url = request.url.replace(location.origin, this.origin);
    const answer = super.request({ ...request, url });
    this.answered = Promise.allSettled([this.answered, answer]);
    return answer;
  }
}
