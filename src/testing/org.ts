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

/** Ways in which a request can fail, as rules for the simulated org. */
export const failures = {
  'refused by status': { status: 400, body: [] },
  unreadable: { status: 200, body: '<html>' },
  'cut off': { drop: true },
};

/** Response of services that return a JSON string which itself contains JSON. */
export const asJsonText = (response: unknown) => ({
  status: 200,
  body: JSON.stringify(JSON.stringify(response)),
});

/** Rule for a lost response: the org processes the request, but then cuts the connection. */
export const lostResponse = { lose: true };

/**
 * Connects the services of a test file to a simulated org of its own. Before each test, the org has the demo
 * data, and its first user is signed in. The user accepts every question and closes every modal without a
 * result. To change that, a test sets a result in `dialogResults` or replaces a method of
 * `NotificationsService`. Other providers of the test file have to be configured before this call.
 */
export function useOrg() {
  let server: OrgServer;
  let client: OrgClient;
  const shownMessages: string[] = [];
  const loadingTexts: string[] = [];
  const dialogResults = new Map<unknown, unknown>();

  // Long enough for a busy machine, but shorter than the test's timeout, to show the expected value.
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
    shownMessages.length = loadingTexts.length = 0;
    openIndicatorSet = new Set();
    dialogResults.clear();
    await client.steer({ data: 'demo' });
    const recordMessage = (...texts: string[]) =>
      Promise.resolve(!!shownMessages.push(texts.join(': ')));
    TestBed.configureTestingModule({
      providers: [
        { provide: NativeHttp, useFactory: () => new RedirectingHttp(server.origin) },
        {
          provide: NotificationsService,
          useValue: {
            showAlertAceptar: recordMessage,
            showToast: recordMessage,
            showAlert: recordMessage,
            confirmLoss: recordMessage,
            openModal: async (dialog: unknown, inputs: unknown) => {
              const result = dialogResults.get(dialog);
              return typeof result === 'function' ? result(inputs) : result;
            },
          },
        },
        {
          provide: LoadingController,
          useValue: { create: (options: IndicatorOptions) => createIndicator(options) },
        },
      ],
    });
    await signIn(demoUsers[0]);
  });
  // On a busy machine, the loading indicator can close just after the test has seen its result.
  afterEach(() => vi.waitFor(() => expect(openIndicatorSet.size).toBe(0)));

  async function signIn({ username, password }: (typeof demoUsers)[number]): Promise<void> {
    const { body } = await client.signIn(username, password);
    TestBed.inject(HttpService).token = body['access_token'] as string;
    TestBed.inject(SalesforceService).setUserIdOnDataProfile(
      (body['id'] as string).split('/').at(-1)!,
    );
    await client.clearRequests();
  }

  /** Fills every store like a sign-in does. For picklists, call `PicklistsService.download`. */
  async function download(): Promise<void> {
    const database = TestBed.inject(DatabaseService);
    vi.spyOn(database, 'runTransaction').mockResolvedValue(undefined);
    vi.spyOn(database, 'runBulkOperation').mockResolvedValue(undefined);
    const salesforce = TestBed.inject(SalesforceService);
    await salesforce.getProfileAndUsers();
    await salesforce.initializeData();
    // Wait for all responses, because late requests would appear in the test's log.
    await (TestBed.inject(NativeHttp) as RedirectingHttp).allResponses;
    await client.clearRequests();
  }

  /**
   * Open loading indicators. Each test has its own set, because a failed test can leave some of them open.
   */
  let openIndicatorSet = new Set<object>();
  const createIndicator = ({ message }: IndicatorOptions) => {
    const indicators = openIndicatorSet;
    const indicator = {};
    loadingTexts.push(message);
    return {
      present: () => indicators.add(indicator),
      dismiss: () => indicators.delete(indicator),
      set message(text: string) {
        if (!loadingTexts.includes(text)) loadingTexts.push(text);
      },
    };
  };

  return {
    /** Alerts, questions and toasts, as "title: message". */
    shownMessages,
    /** Texts of the loading indicator, which has to be closed at the end of a test. */
    loadingTexts,
    /** Result with which the user closes each modal, by component, or a function of the modal's inputs. */
    dialogResults,
    /** Number of open loading indicators. */
    get openIndicators() {
      return openIndicatorSet.size;
    },
    get client() {
      return client;
    },
    signIn,
    download,
    /** Waits until the user has been shown exactly these messages, and has closed the last one. */
    async waitForMessages(...texts: string[]): Promise<void> {
      await vi.waitFor(() => expect(shownMessages).toEqual(texts));
      await new Promise((resolve) => setTimeout(resolve));
    },
    /** Returns the requests that change data, or only those of one method. */
    writes: async (method?: 'POST' | 'PATCH' | 'DELETE') =>
      (await client.requests()).filter((request) =>
        method ? request.method === method : request.method !== 'GET',
      ),
    record: async (object: string, id: unknown) =>
      (await client.records(object)).find(({ Id }) => Id === id),
    /** Waits until the org has answered every request, and the application has processed the responses. */
    async waitForResponses() {
      await vi.waitFor(async () => {
        const pendingRequests = (await client.requests()).filter(({ status }) => status === null);
        expect(pendingRequests).toEqual([]);
      });
      await new Promise((resolve) => setTimeout(resolve, 50));
    },
    /** Applies a rule to requests that contain this text, for example another response. */
    answer: (match: string, rule: Omit<Rule, 'match'>) =>
      client.steer({ answers: [{ match, ...rule }] }),
    /**
     * Loses the response to the next new record, and the query that would find out whether the org has it.
     */
    loseNextCreation: () =>
      client.steer({
        answers: [
          { match: 'POST', ...lostResponse, times: 1 },
          { match: 'CreatedById', drop: true, times: 1 },
        ],
      }),
    /**
     * Loses the response when a whole list is saved, and the query that would find out whether the org has
     * it. The first query, which reads the list before the save, succeeds.
     */
    loseNextList: (saveMatch: string, queryMatch: string) =>
      client.steer({
        answers: [
          { match: saveMatch, ...lostResponse },
          { match: queryMatch, delay: 1, times: 1 },
          { match: queryMatch, drop: true, times: 1 },
        ],
      }),
  };
}

interface IndicatorOptions {
  message: string;
}

/** HTTP client that redirects requests for the application's own address to the simulated org. */
class RedirectingHttp extends NativeHttp {
  /** Resolves when all requests so far have been answered. */
  allResponses: Promise<unknown> = Promise.resolve();

  constructor(private readonly origin: string) {
    super();
  }

  override request(request: HttpRequest) {
    const url = request.url.replace(location.origin, this.origin);
    const response = super.request({ ...request, url });
    this.allResponses = Promise.allSettled([this.allResponses, response]);
    return response;
  }
}
