import { inject, Injectable } from '@angular/core';
import { environment } from '../../../environments/environment';
import { HttpFailure } from '../../device/native-http';
import { SignInReturn } from '../../device/sign-in-return';
import { PagesService } from '../screen/pages.service';
import { WebviewService } from '../screen/webview.service';
import { AuthService } from './auth.service';

/** Page of the application that waits for the org's answer. */
interface WaitingPage {
  /** Signs the user in with the given function. */
  login(signIn: () => Promise<void>): unknown;
  /** Tells the user that the org has refused the sign-in. */
  showError(error: HttpFailure): void;
}

/**
 * Lets users sign in on the org's own page, with the OAuth 2.0 web server flow and PKCE (RFC 7636). Builds
 * without a client secret use it.
 */
@Injectable({ providedIn: 'root' })
export class SignInPageService {
  private readonly auth = inject(AuthService);
  private readonly pages = inject(PagesService);
  private readonly webview = inject(WebviewService);
  private readonly signInReturn = inject(SignInReturn);

  /** Undefined while nobody waits for an answer. */
  private waitingPage?: WaitingPage;
  private request = createRequest();

  constructor() {
    void this.signInReturn.listen((address, pageClosed) => this.receive(address, pageClosed));
  }

  /**
   * Opens the org's page, and passes the org's answer on to `waitingPage`. Until then, each call opens the same
   * address again, because the user may have closed the page.
   */
  async open(waitingPage: WaitingPage): Promise<void> {
    this.waitingPage = waitingPage;
    const { state, challenge } = this.request;
    const url = new URL('authorize', environment.sfUrl);
    url.search = new URLSearchParams({
      response_type: 'code',
      client_id: environment.sfClientId,
      redirect_uri: await this.signInReturn.address(),
      state,
      code_challenge: await challenge,
      code_challenge_method: 'S256',
      // Ask for the password even if the previous user of the tablet is still signed in to the org's pages.
      prompt: 'login',
    }).toString();
    await this.pages.startSignIn(() => this.webview.openSafari(url.href));
  }

  /**
   * Handles the org's answer after the org's page has closed. Ignores answers to earlier requests, and those that
   * nobody has asked for.
   */
  private async receive(address: string, pageClosed?: Promise<void>): Promise<void> {
    const { waitingPage } = this;
    const { state, verifier } = this.request;
    const answer = new URL(address).searchParams;
    const isRefusal = answer.has('error');
    if (answer.get('state') === state) {
      this.waitingPage = undefined;
      this.request = createRequest();
    } else if (answer.get('state') || !isRefusal) {
      return;
    }
    // The org leaves out the state in some refusals. Go on waiting then, because the refusal may belong to another
    // request.
    await pageClosed;
    if (isRefusal)
      waitingPage?.showError(new HttpFailure(400, JSON.stringify(Object.fromEntries(answer))));
    else
      await waitingPage?.login(async () =>
        this.auth.loginWithCode({
          code: answer.get('code') ?? '',
          code_verifier: verifier,
          redirect_uri: await this.signInReturn.address(),
        }),
      );
  }
}

/** Creates the random texts by which the application and the org recognize each other's messages. */
function createRequest() {
  const verifier = randomText();
  // Calculate the hash before the user's tap, because browsers may block a window that opens later than the tap.
  return { state: randomText(), verifier, challenge: challengeFor(verifier) };
}

async function challengeFor(verifier: string): Promise<string> {
  const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier));
  return base64Url(new Uint8Array(hash));
}

const randomText = () => base64Url(crypto.getRandomValues(new Uint8Array(32)));

const base64Url = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '');
