import { createHash, randomBytes } from 'node:crypto';
import { demoClient } from '../src/environments/demo-client';
import { OrgError } from './errors';
import type { Records, Row } from './records';

/** Permission to get an access token, which the sign-in page gives to the application. */
interface Code {
  userId: string;
  /** Hash of a text that only the application knows. */
  challenge: string;
  /** Address to which the sign-in page has returned. */
  returnAddress: string;
  expiry: number;
}

/**
 * Passwords and access tokens of the users. The records of the users don't contain them, so that queries
 * never return them.
 */
export class Users {
  private readonly passwords = new Map<string, string>();
  private readonly tokens = new Map<string, string>();
  private readonly codes = new Map<string, Code>();

  constructor(private readonly records: Records) {}

  setPassword(userId: string, password: string): void {
    this.passwords.set(userId, password);
  }

  revokeTokens(): void {
    this.tokens.clear();
  }

  /** Creates a code for a user. Returns undefined if the name or the password is wrong. */
  createCode(
    name: string,
    password: string,
    request: Pick<Code, 'challenge' | 'returnAddress'>,
  ): string | undefined {
    const user = this.find(name, password);
    if (!user) return undefined;
    const code = `aPrx${randomBytes(24).toString('base64')}`;
    this.codes.set(code, {
      ...request,
      userId: user['Id'] as string,
      expiry: Date.now() + codeLifetime,
    });
    return code;
  }

  /**
   * Signs a user in. Returns the status and the body of the response, which has either the access token or an
   * error.
   */
  signIn(form: URLSearchParams): { status: number; body: object } {
    const refuse = (error: string, error_description: string) => ({
      status: 400,
      body: { error, error_description },
    });
    if (form.get('client_id') !== demoClient.id)
      return refuse('invalid_client_id', 'client identifier invalid');
    let userId: unknown;
    switch (form.get('grant_type')) {
      case 'password':
        if (form.get('client_secret') !== demoClient.secret)
          return refuse('invalid_client', 'invalid client credentials');
        userId = this.find(form.get('username') ?? '', form.get('password') ?? '')?.['Id'];
        if (!userId) return refuse('invalid_grant', 'authentication failure');
        break;
      case 'authorization_code': {
        const code = this.takeCode(form.get('code') ?? '');
        if (!code) return refuse('invalid_grant', 'expired authorization code');
        if (form.get('redirect_uri') !== code.returnAddress)
          return refuse('redirect_uri_mismatch', 'redirect_uri must match configuration');
        if (hash(form.get('code_verifier') ?? '') !== code.challenge)
          return refuse('invalid_grant', 'invalid code verifier');
        userId = code.userId;
        break;
      }
      default:
        return refuse('unsupported_grant_type', 'grant type not supported');
    }

    const token = `00D000000000001!${randomBytes(24).toString('base64url')}`;
    this.tokens.set(token, userId as string);
    return {
      status: 200,
      body: {
        access_token: token,
        instance_url: 'https://korvane.example',
        id: `https://login.korvane.example/id/00D000000000001AAA/${userId}`,
        token_type: 'Bearer',
        issued_at: String(Date.now()),
        signature: randomBytes(32).toString('base64'),
      },
    };
  }

  /** Returns a code unless it has expired. Each code works only once. */
  private takeCode(id: string): Code | undefined {
    const code = this.codes.get(id);
    this.codes.delete(id);
    return code && code.expiry > Date.now() ? code : undefined;
  }

  /** Returns the ID of the user whose access token is in the Authorization header. */
  userIdOfToken(authorization: string): string {
    const userId = this.tokens.get(authorization.replace(/^Bearer /, ''));
    if (!userId) throw new OrgError(401, 'INVALID_SESSION_ID', 'Session expired or invalid');
    return userId;
  }

  /** Whether the Authorization header contains the name and the password of a user. */
  isValidLogin(authorization: string): boolean {
    const [, encoded = ''] = /^Basic (.*)$/.exec(authorization) ?? [];
    const [name, ...password] = Buffer.from(encoded, 'base64').toString().split(':');
    return this.find(name, password.join(':')) !== undefined;
  }

  private find(name: string, password: string): Row | undefined {
    return this.records
      .rows(this.records.typeOrThrow('User'))
      .find(
        (user) =>
          String(user['Username']).toLowerCase() === name.toLowerCase() &&
          this.passwords.get(user['Id'] as string) === password,
      );
  }
}

/** Time in which a code has to be exchanged for an access token, in milliseconds. */
const codeLifetime = 5 * 60_000;

const hash = (verifier: string) => createHash('sha256').update(verifier).digest('base64url');
