import { inject, Injectable } from '@angular/core';
import { environment } from '../../../environments/environment';
import { NativeStore } from '../../device/key-value';
import { HttpFailure } from '../../device/native-http';
import { SignInReturn } from '../../device/sign-in-return';
import { PagesService } from '../screen/pages.service';
import { WebviewService } from '../screen/webview.service';
import { AuthService } from './auth.service';

/** Signs the user in with the given function, and shows its error if it fails. */
type Login = (signIn: () => Promise<void>) => unknown;

const storageKey = 'signInRequest';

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

  /**
   * Store that keeps the request if the tablet closes the application before the org answers. Undefined in browsers,
   * because all tabs would share the request, and an answer would sign the user in to each of them.
   */
  private readonly store = this.signInReturn.reachesAllTabs ? undefined : inject(NativeStore);
  private request = createRequest();
  private readonly whenRestored = this.restoreRequest().catch(console.error);
  /** Whether the user has opened the org's page since the start, and the org hasn't answered yet. */
  private isWaiting = false;
  private login?: Login;

  constructor() {
    // Read the stored request before listening, because an answer to it may already be waiting.
    void this.whenRestored.then(() => this.signInReturn.listen((address) => this.receive(address)));
  }

  /** Sets the function that signs the user in when the org answers. */
  passAnswersTo(login: Login): void {
    this.login = login;
  }

  /**
   * Opens the org's page. Until the org answers, each call opens the same address again, because the user may have
   * closed the page.
   */
  async open(): Promise<void> {
    await this.whenRestored;
    this.isWaiting = true;
    const { state, verifier, challenge } = this.request;
    await this.store?.set(storageKey, JSON.stringify({ state, verifier })).catch(console.error);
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

  private async restoreRequest(): Promise<void> {
    const text = await this.store?.get(storageKey);
    if (!text) return;
    const { state, verifier } = JSON.parse(text) as { state: string; verifier: string };
    this.request = createRequest(state, verifier);
  }

  /** Handles the org's answer. Ignores answers to earlier requests, and those that nobody has asked for. */
  private async receive(address: string): Promise<void> {
    const { state, verifier } = this.request;
    const answer = new URL(address).searchParams;
    const isRefusal = answer.has('error');
    if (answer.get('state') === state) {
      this.isWaiting = false;
      this.request = createRequest();
      // Delete the request before the sign-in, because Android can deliver the same answer again at a later start.
      // Don't wait for the store, because the user could tap "Login" again meanwhile.
      this.store?.delete(storageKey).catch(console.error);
    } else if (answer.get('state') || !isRefusal || !this.isWaiting) {
      return;
    }
    // The org leaves out the state in some refusals. Go on waiting then, because the refusal may belong to another
    // request.
    await this.login?.(async () => {
      if (isRefusal) throw new HttpFailure(400, JSON.stringify(Object.fromEntries(answer)));
      await this.auth.loginWithCode({
        code: answer.get('code') ?? '',
        code_verifier: verifier,
        redirect_uri: await this.signInReturn.address(),
      });
    });
  }
}

/** Creates the random texts by which the application and the org recognize each other's messages. */
function createRequest(state = randomText(), verifier = randomText()) {
  // Calculate the hash before the user's tap, because browsers may block a window that opens later than the tap.
  return { state, verifier, challenge: challengeFor(verifier) };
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
