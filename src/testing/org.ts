import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular';
import type { MockInstance } from 'vitest';
import { OrgClient } from '../../org/client';
import { demoUsers } from '../../org/data/organisation';
import { OrgServer } from '../../org/server';
import type { Rule } from '../../org/steering';
import { NativeHttp, type HttpRequest } from '../app/device/native-http';
import { HttpService } from '../app/services/org/http.service';
import { FollowUpService } from '../app/services/saving/follow-up.service';
import { LoadingService } from '../app/services/screen/loading.service';
import { NotificationsService } from '../app/services/screen/notifications.service';
import { Stores } from '../app/services/screen/stores';
import { DatabaseService } from '../app/services/session/database.service';
import { SalesforceService } from '../app/services/session/salesforce.service';
import { environment } from '../environments/environment';

/** Ways in which a request can fail: responses of the simulated org, by their names in tests. */
export const failures = {
  'refused by status': { status: 400, body: [] },
  unreadable: { status: 200, body: '<html>' },
  'cut off': { drop: true },
};

/** Creates a response of those services in the org that encode their data as JSON twice. */
export const asJsonText = (response: unknown) => ({
  status: 200,
  body: JSON.stringify(JSON.stringify(response)),
});

/** Simulates a lost response: the org processes the request, but the connection breaks before it responds. */
export const lostResponse = { lose: true };

/**
 * Starts a simulated org for the tests of a file, and connects the application's services to it. Before each
 * test, the org has the demo data, and its first user is signed in. The simulated user accepts every question
 * and closes every modal without a result. To change that, a test sets a result in `dialogResults` or
 * replaces a method of `NotificationsService`. Call `useOrg` after the test file has configured its other
 * providers.
 */
export function useOrg() {
  let server: OrgServer;
  let client: OrgClient;
  const shownMessages: string[] = [];
  const failedRequests: string[] = [];
  const loadingTexts: string[] = [];
  const dialogResults = new Map<unknown, unknown>();
  let saveInBackground: MockInstance<FollowUpService['saveInBackground']>;

  // Timeout for `vi.waitFor`: long enough for a busy machine, but shorter than the test's own timeout. The
  // report of a failed test then contains the expected value.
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
  afterAll(async () => {
    await server.stop();
    // Release the simulated org and its data, because spies keep the variables of this function.
    server = client = undefined!;
  });

  beforeEach(async () => {
    // The latest messages and failed requests often say why a test has failed.
    onTestFailed(() => {
      console.warn('The user was told:', shownMessages);
      console.warn('These requests have failed:', failedRequests);
    });
    vi.spyOn(console, 'error').mockReset().mockReturnValue();
    shownMessages.length = loadingTexts.length = failedRequests.length = 0;
    openIndicatorSet = new Set();
    dialogResults.clear();
    await client.steer({ data: 'demo' });
    const recordMessage = (...texts: string[]) =>
      Promise.resolve(!!shownMessages.push(texts.join(': ')));
    TestBed.configureTestingModule({
      providers: [
        {
          provide: NativeHttp,
          useFactory: () => new RedirectingHttp(server.origin, failedRequests),
        },
        {
          provide: NotificationsService,
          useValue: {
            showAlertAceptar: recordMessage,
            showToast: (message: string) => recordMessage(message),
            showAlert: recordMessage,
            askForRetry: (message: string) => recordMessage('Aviso', message),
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
    saveInBackground = vi.spyOn(TestBed.inject(FollowUpService), 'saveInBackground');
    const { readingIndicator } = TestBed.inject(LoadingService);
    const showReading = readingIndicator.set;
    readingIndicator.set = (indicator) => {
      if (indicator && indicator.message !== readingIndicator()?.message)
        loadingTexts.push(indicator.message);
      showReading(indicator);
    };
    await signIn(demoUsers[0]);
  });
  afterEach(async () => {
    // Wait for the loading indicator to close. On a busy machine, the test can end before the indicator closes.
    await vi.waitFor(() => expect(openIndicatorSet.size).toBe(0));
    // Release the downloaded records. Otherwise, they would stay in memory until the process ends, because Vitest
    // keeps every spy, and each spy keeps its service.
    TestBed.inject(Stores).clearAll();
  });

  async function signIn({ username, password }: (typeof demoUsers)[number]): Promise<void> {
    const { body } = await client.signIn(username, password);
    TestBed.inject(HttpService).token = body['access_token'] as string;
    TestBed.inject(SalesforceService).setUserIdOnDataProfile(
      (body['id'] as string).split('/').at(-1)!,
    );
    await client.clearRequests();
  }

  /** Ends the work of the user and discards their data, as the sign-out does. */
  async function signOut(): Promise<void> {
    const stores = TestBed.inject(Stores);
    await stores.waitForSaves();
    stores.signOutCount++;
    stores.isSignedOut = true;
    TestBed.inject(HttpService).cancelReading();
    // Let the callers react to the cancelled requests first.
    await new Promise((resolve) => setTimeout(resolve));
    stores.clearAll();
    stores.isSignedOut = false;
  }

  /** Fills every in-memory store, as the sign-in does. For picklists, call `PicklistsService.download`. */
  async function download(): Promise<void> {
    const database = TestBed.inject(DatabaseService);
    vi.spyOn(database, 'runTransaction').mockResolvedValue(undefined);
    vi.spyOn(database, 'runBulkOperation').mockResolvedValue(undefined);
    const salesforce = TestBed.inject(SalesforceService);
    await salesforce.getProfileAndUsers();
    await salesforce.initializeData();
    // Wait for all responses. Otherwise, late requests of the download would appear among those of the test.
    await (TestBed.inject(NativeHttp) as RedirectingHttp).allResponses;
    await client.clearRequests();
  }

  /**
   * Loading indicators that are currently open. Each test has its own set, so that indicators that a failed
   * test has left open don't affect the next test.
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
    /** Titles and texts of the alerts, questions and toasts that the user has seen, as "title: message". */
    shownMessages,
    /** Texts of the loading indicators that were shown. */
    loadingTexts,
    /**
     * Results with which the simulated user closes modals. The key is the component of the modal. A result
     * can also be a function of the modal's inputs.
     */
    dialogResults,
    /** Number of loading indicators that are currently open. */
    get openIndicators() {
      const { readingIndicator } = TestBed.inject(LoadingService);
      return openIndicatorSet.size + (readingIndicator() ? 1 : 0);
    },
    get client() {
      return client;
    },
    signIn,
    signOut,
    download,
    /** Waits until exactly these messages were shown, and the user has closed the latest one. */
    async waitForMessages(...texts: string[]): Promise<void> {
      await vi.waitFor(() => expect(shownMessages).toEqual(texts));
      await new Promise((resolve) => setTimeout(resolve));
    },
    /** Waits for an action, and for the steps that it has started in the background. */
    async completed<T>(action: Promise<T>): Promise<T> {
      const result = await action;
      await Promise.all(saveInBackground.mock.results.map(({ value }) => value));
      return result;
    },
    /** Returns the requests that change data. With an argument, returns only those with this HTTP method. */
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
    /**
     * Changes the simulated org's response to requests that contain this text in their method, address or
     * body.
     */
    answer: (match: string, rule: Omit<Rule, 'match'>) =>
      client.steer({ answers: [{ match, ...rule }] }),
    /**
     * Makes an Apex service return each record of a list twice, as services that join tables can do. `route` is
     * the name of the service with its path and query string.
     */
    async repeatRecords(route: string, listName: string): Promise<void> {
      const { body } = await client.send('GET', `/services/apexrest/${route}`);
      const response = body as Record<string, unknown[]>;
      const repeated = { ...response, [listName]: response[listName].flatMap((row) => [row, row]) };
      await client.steer({ answers: [{ match: route, body: repeated }] });
    },
    /**
     * Loses the response to the next request that creates a record. Also fails the query with which the
     * application then checks whether the record exists.
     */
    loseNextCreation: () =>
      client.steer({
        answers: [
          { match: 'POST', ...lostResponse, times: 1 },
          { match: 'CreatedById', drop: true, times: 1 },
        ],
      }),
    /**
     * Loses the response to a request that saves a whole list. Also fails the query with which the
     * application then checks whether the org has saved the list. The earlier query, which reads the list
     * before the save, succeeds.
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

/** HTTP client that sends requests for the application's own address to the simulated org instead. */
class RedirectingHttp extends NativeHttp {
  /** Resolves when the org has answered all requests that were sent until now. */
  allResponses: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly origin: string,
    private readonly failedRequests: string[],
  ) {
    super();
  }

  override request(request: HttpRequest) {
    const url = request.url.replace(location.origin, this.origin);
    const response = super.request({ ...request, url });
    // Resolve without a value, because it would contain all responses and keep them in memory.
    this.allResponses = Promise.allSettled([this.allResponses, response]).then(() => undefined);
    response.catch((error: Error) =>
      this.failedRequests.push(`${request.method} ${url}: ${error.message}`),
    );
    return response;
  }
}
