import { TestBed } from '@angular/core/testing';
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
  const login = vi.fn((signIn: () => Promise<void>) => signIn());
  const showError = vi.fn();

  beforeEach(() => {
    vi.clearAllMocks();
    const listen = async (onReturn: (address: string) => Promise<void>) => {
      answer = (parameters) => onReturn(`${returnAddress}?${new URLSearchParams(parameters)}`);
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: SignInReturn, useValue: { address: async () => returnAddress, listen } },
        { provide: WebviewService, useValue: { openSafari } },
        { provide: AuthService, useValue: { loginWithCode } },
      ],
    });
    signInPage = TestBed.inject(SignInPageService);
  });

  /** Opens the org's page, and returns the parameters of its address. */
  const open = async () => {
    await signInPage.open({ login, showError });
    const { searchParams } = new URL(openSafari.mock.lastCall![0] as string);
    return { state: searchParams.get('state')!, challenge: searchParams.get('code_challenge') };
  };

  it('opens the same address until the org answers, and accepts each answer only once', async () => {
    const { state, challenge } = await open();
    expect(await open()).toEqual({ state, challenge });
    await Promise.all([
      answer({ state, code: 'aPrx==' }),
      answer({ state, code: 'aPrx==' }),
      answer({ error: 'access_denied' }),
    ]);
    expect(showError).not.toHaveBeenCalled();
    expect(loginWithCode).toHaveBeenCalledExactlyOnceWith({
      code: 'aPrx==',
      code_verifier: expect.any(String),
      redirect_uri: returnAddress,
    });
    const [{ code_verifier }] = loginWithCode.mock.lastCall as [{ code_verifier: string }];
    const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(code_verifier));
    expect(challenge).toBe(Buffer.from(hash).toString('base64url'));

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
    expect(login).not.toHaveBeenCalled();
    await answer({ state, code: 'aPrx' });
    expect(login).toHaveBeenCalledOnce();
    await answer({ error: 'access_denied' });
    expect(showError).not.toHaveBeenCalled();
  });

  it('signs nobody in if the org refuses the sign-in, and reports its reason', async () => {
    const refusal = { error: 'access_denied', error_description: 'end-user denied authorization' };
    const { state } = await open();
    await answer(refusal);
    // The refusal has no state, so it may belong to another request. The answer to this one still counts.
    await answer({ ...refusal, state });
    const errors = showError.mock.calls.flat() as HttpFailure[];
    expect(errors.map(({ error }) => JSON.parse(error))).toEqual([refusal, { ...refusal, state }]);
    expect(login).not.toHaveBeenCalled();
    expect((await open()).state).not.toBe(state);
  });
});
