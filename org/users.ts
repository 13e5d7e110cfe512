import { randomBytes } from 'node:crypto';
import { demoClient } from '../src/environments/demo-client';
import { OrgError } from './errors';
import type { Records, Row } from './records';

/**
 * Passwords and access tokens of the users. The records of the users don't contain them, so that queries
 * never return them.
 */
export class Users {
  private readonly passwords = new Map<string, string>();
  private readonly tokens = new Map<string, string>();

  constructor(private readonly records: Records) {}

  setPassword(userId: string, password: string): void {
    this.passwords.set(userId, password);
  }

  revokeTokens(): void {
    this.tokens.clear();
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
    if (form.get('grant_type') !== 'password')
      return refuse('unsupported_grant_type', 'grant type not supported');
    if (form.get('client_id') !== demoClient.id)
      return refuse('invalid_client_id', 'client identifier invalid');
    if (form.get('client_secret') !== demoClient.secret)
      return refuse('invalid_client', 'invalid client credentials');

    const user = this.find(form.get('username') ?? '', form.get('password') ?? '');
    if (!user) return refuse('invalid_grant', 'authentication failure');

    const token = `00D000000000001!${randomBytes(24).toString('base64url')}`;
    this.tokens.set(token, user['Id'] as string);
    return {
      status: 200,
      body: {
        access_token: token,
        instance_url: 'https://korvane.example',
        id: `https://login.korvane.example/id/00D000000000001AAA/${user['Id']}`,
        token_type: 'Bearer',
        issued_at: String(Date.now()),
        signature: randomBytes(32).toString('base64'),
      },
    };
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
