import { TestBed } from '@angular/core/testing';
import { NativeStore } from '../../device/key-value';
import type { HttpFailure } from '../../device/native-http';
import { SignInReturn } from '../../device/sign-in-return';
import { WebviewService } from '../screen/webview.service';
import { AuthService } from './auth.service';
import { SignInPageService } from './sign-in-page.service';

describe('SignInPageService', () => {
  const returnAddress = 'example.korvane.velmo://login';
  const openSafari = vi.fn();
  const loginWithCode = vi.fn();
  let signInPage: SignInPageService;
  let answer: (parameters: Record<string, string>) => Promise<void>;
  let errors: HttpFailure[];
  const login = vi.fn((signIn: () => Promise<void>) =>
    signIn().catch((error) => errors.push(error as HttpFailure)),
  );
  let storedTexts: Map<string, string>;
  const tabletStore = {
    get: async (key: string) => storedTexts.get(key) ?? null,
    set: async (key: string, text: string) => void storedTexts.set(key, text),
    delete: async (key: string) => void storedTexts.delete(key),
  };

  /** Starts the application, and waits until it listens to answers. */
  const start = async (store = tabletStore, reachesAllTabs = false) => {
    TestBed.resetTestingModule();
    await new Promise<void>((resolve) => {
      const listen = async (onReturn: (address: string) => Promise<void>) => {
        answer = (parameters) => onReturn(`${returnAddress}?${new URLSearchParams(parameters)}`);
        resolve();
      };
      const signInReturn = { reachesAllTabs, address: async () => returnAddress, listen };
      TestBed.configureTestingModule({
        providers: [
          { provide: SignInReturn, useValue: signInReturn },
          { provide: NativeStore, useValue: store },
          { provide: WebviewService, useValue: { openSafari } },
          { provide: AuthService, useValue: { loginWithCode } },
        ],
      });
      signInPage = TestBed.inject(SignInPageService);
      signInPage.passAnswersTo(login);
    });
  };

  beforeEach(async () => {
    errors = [];
    storedTexts = new Map();
    await start();
  });

  /** Opens the org's page, and returns the parameters of its address. */
  const open = async () => {
    await signInPage.open();
    const { searchParams } = new URL(openSafari.mock.lastCall![0] as string);
    return { state: searchParams.get('state')!, challenge: searchParams.get('code_challenge') };
  };
  /** Expects a single sign-in, with the text from which the given challenge was calculated. */
  const expectSignIn = async (challenge: string | null) => {
    expect(loginWithCode).toHaveBeenCalledExactlyOnceWith({
      code: 'aPrx==',
      code_verifier: expect.any(String),
      redirect_uri: returnAddress,
    });
    const [{ code_verifier }] = loginWithCode.mock.lastCall as [{ code_verifier: string }];
    const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(code_verifier));
    expect(challenge).toBe(Buffer.from(hash).toString('base64url'));
  };

  it('opens the same address until the org answers, and accepts each answer only once', async () => {
    const { state, challenge } = await open();
    expect(await open()).toEqual({ state, challenge });
    const answers = [
      answer({ state, code: 'aPrx==' }),
      answer({ state, code: 'aPrx==' }),
      answer({ error: 'access_denied' }),
    ];
    // The sign-in starts at once. Otherwise, a tap could open the org's page for another user meanwhile.
    expect(login).toHaveBeenCalledOnce();
    await Promise.all(answers);
    expect(errors).toEqual([]);
    await expectSignIn(challenge);

    const next = await open();
    expect(next.state).not.toBe(state);
    expect(next.challenge).not.toBe(challenge);
  });

  it.each([
    ['with another state', { state: 'other', code: 'aPrx' }],
    ['without a state', { code: 'aPrx' }],
    ['that refuses an earlier request', { state: 'other', error: 'access_denied' }],
  ])('ignores an answer %s, and goes on waiting for the right one', async (_, otherAnswer) => {
    const { state } = await open();
    await answer(otherAnswer);
    expect(loginWithCode).not.toHaveBeenCalled();
    await answer({ state, code: 'aPrx' });
    expect(loginWithCode).toHaveBeenCalledOnce();
    await answer({ error: 'access_denied' });
    expect(errors).toEqual([]);
  });

  it('signs nobody in if the org refuses the sign-in, and reports its reason', async () => {
    const refusal = { error: 'access_denied', error_description: 'end-user denied authorization' };
    const { state } = await open();
    await answer(refusal);
    // The refusal has no state, so it may belong to another request. The answer to this one still counts.
    await answer({ ...refusal, state });
    expect(errors.map(({ error }) => JSON.parse(error))).toEqual([refusal, { ...refusal, state }]);
    expect(loginWithCode).not.toHaveBeenCalled();
    expect((await open()).state).not.toBe(state);
  });

  it('accepts an answer after a restart, and ignores it if the tablet delivers it again at the next start', async () => {
    const { state, challenge } = await open();
    await start();
    await answer({ error: 'access_denied' });
    // The stored request is deleted before the sign-in, so it isn't there any more if the tablet closes the
    // application meanwhile.
    loginWithCode.mockImplementationOnce(async () => expect(storedTexts).toEqual(new Map()));
    await answer({ state, code: 'aPrx==' });
    await start();
    await answer({ state, code: 'aPrx==' });
    expect(errors).toEqual([]);
    await expectSignIn(challenge);
  });

  it('ignores the answer to the request of another browser tab', async () => {
    await start(tabletStore, true);
    const { state } = await open();
    await start(tabletStore, true);
    await answer({ state, code: 'aPrx==' });
    expect(loginWithCode).not.toHaveBeenCalled();
  });

  it('works without the tablet’s store', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    const fail = async () => Promise.reject(new Error('No store'));
    await start({ get: fail, set: fail, delete: fail });
    const { state, challenge } = await open();
    await answer({ state, code: 'aPrx==' });
    await expectSignIn(challenge);
  });
});
