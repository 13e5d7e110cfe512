import { inject, Injectable } from '@angular/core';
import { environment } from '../../../environments/environment';
import { HttpFailure } from '../../device/native-http';
import { SignInReturn } from '../../device/sign-in-return';
import { PagesService } from '../screen/pages.service';
import { WebviewService } from '../screen/webview.service';
import { AuthService } from './auth.service';

/** Random texts that connect the org's answer with this tablet, and the address to which the org returns. */
interface Request {
  state: string;
  verifier: string;
  /** Hash of the verifier. The org only accepts the verifier from the application that has sent the hash. */
  challenge: string;
  returnAddress: string;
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

  /** Handles the org's answer. Undefined while nobody waits for one. */
  private onAnswer?: (login: () => Promise<void>) => unknown;
  /**
   * Request for the next sign-in. Created before the user's tap, because browsers may block a window that
   * opens later than the tap.
   */
  private request = this.createRequest();

  constructor() {
    void this.signInReturn.listen((address) => this.receive(address));
  }

  /**
   * Opens the org's page. When the org answers, calls `onAnswer` with a function that completes the sign-in, or
   * rejects if the org has refused it. Until then, each call opens the same address again, because the user may
   * have closed the page.
   */
  async open(onAnswer: (login: () => Promise<void>) => unknown): Promise<void> {
    this.onAnswer = onAnswer;
    const { state, challenge, returnAddress } = await this.request;
    const url = new URL('authorize', environment.sfUrl);
    url.search = new URLSearchParams({
      response_type: 'code',
      client_id: environment.sfClientId,
      redirect_uri: returnAddress,
      state,
      code_challenge: challenge,
      code_challenge_method: 'S256',
      // Ask for the password even if the previous user of the tablet is still signed in to the org's pages.
      prompt: 'login',
    }).toString();
    await this.pages.startSignIn(() => this.webview.openSafari(url.href));
  }

  /** Handles the org's answer. Ignores answers to earlier requests, and those that nobody has asked for. */
  private async receive(address: string): Promise<void> {
    const request = await this.request;
    const { onAnswer } = this;
    const answer = new URL(address).searchParams;
    const state = answer.get('state');
    if (state === request.state) {
      this.onAnswer = undefined;
      this.request = this.createRequest();
    } else if (state || !answer.has('error')) {
      return;
    }
    // The org leaves out the state in some refusals. Go on waiting then, because the refusal may belong to another
    // request.
    onAnswer?.(() => this.login(answer, request));
  }

  private async login(answer: URLSearchParams, request: Request): Promise<void> {
    if (answer.has('error')) throw new HttpFailure(400, JSON.stringify(Object.fromEntries(answer)));
    await this.auth.loginWithCode({
      code: answer.get('code') ?? '',
      code_verifier: request.verifier,
      redirect_uri: request.returnAddress,
    });
  }

  private async createRequest(): Promise<Request> {
    const verifier = randomText();
    const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier));
    return {
      state: randomText(),
      verifier,
      challenge: base64Url(new Uint8Array(hash)),
      returnAddress: await this.signInReturn.address(),
    };
  }
}

const randomText = () => base64Url(crypto.getRandomValues(new Uint8Array(32)));

const base64Url = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '');
