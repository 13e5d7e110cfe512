import { createHash } from 'node:crypto';
import { describe, expect, it, onTestFinished, vi } from 'vitest';
import { demoClient } from '../src/environments/demo-client';
import { startOrg } from './testing';

const { org, server } = await startOrg();

describe('Sign-in to the org', () => {
  it('returns a token and the user ID for a correct name and password', async () => {
    const { status, body } = await org.signIn('ana@korvane.example', 'clave&1 ñ');
    expect(status).toBe(200);
    expect(String(body['id']).split('/').at(-1)).toBe('005A');
  });

  it('rejects a wrong password, a missing client secret, and a query without a token', async () => {
    const form = {
      grant_type: 'password',
      client_id: demoClient.id,
      username: 'ana@korvane.example',
      password: 'clave&1 ñ',
    };
    expect(await org.send('POST', '/services/oauth2/token', { form })).toMatchObject({
      status: 400,
      body: { error: 'invalid_client' },
    });
    expect(await org.signIn('ana@korvane.example', 'clave')).toEqual({
      status: 400,
      body: { error: 'invalid_grant', error_description: 'authentication failure' },
    });
    expect(await org.query('SELECT Id FROM Account')).toEqual({
      status: 401,
      body: [{ message: 'Session expired or invalid', errorCode: 'INVALID_SESSION_ID' }],
    });
  });
});

it('Links to other systems open only with a correct user name and password', async () => {
  const openLink = async (user?: string) =>
    (
      await fetch(`${server.origin}/links/workflow?pdv=500001`, {
        headers: user ? { Authorization: `Basic ${Buffer.from(user).toString('base64')}` } : {},
      })
    ).status;
  expect(await openLink('ana@korvane.example:clave&1 ñ')).toBe(200);
  expect(await openLink('ana@korvane.example:clave')).toBe(401);
  expect(await openLink()).toBe(401);
});

describe('Sign-in page of the org', () => {
  const returnAddress = `${server.origin}/assets/sign-in-return.html`;
  const verifier = 'v'.repeat(43);
  const query = {
    response_type: 'code',
    client_id: demoClient.id,
    redirect_uri: returnAddress,
    state: 'S&1',
    code_challenge: createHash('sha256').update(verifier).digest('base64url'),
    code_challenge_method: 'S256',
  };
  const submit = (password: string, changes = {}) =>
    fetch(
      `${server.origin}/services/oauth2/authorize?${new URLSearchParams({ ...query, ...changes })}`,
      {
        method: 'POST',
        body: new URLSearchParams({ username: 'ana@korvane.example', password }),
        redirect: 'manual',
      },
    );
  const getCode = async () => {
    const { headers } = await submit('clave&1 ñ');
    const { searchParams } = new URL(headers.get('Location')!);
    expect(searchParams.get('state')).toBe('S&1');
    return searchParams.get('code')!;
  };
  const exchange = async (code: string, changes = {}) => {
    const form = {
      grant_type: 'authorization_code',
      client_id: demoClient.id,
      redirect_uri: returnAddress,
      code_verifier: verifier,
      code,
    };
    const { body } = await org.send('POST', '/services/oauth2/token', {
      form: { ...form, ...changes },
    });
    const { id, error_description } = body as Record<string, string>;
    return id?.split('/').at(-1) ?? error_description;
  };

  it('returns a code that can be exchanged for an access token once, for a few minutes, and only by the application that has asked for it', async () => {
    const code = await getCode();
    expect(await exchange(code)).toBe('005A');
    expect(await exchange(code)).toBe('expired authorization code');
    expect(await exchange(await getCode(), { code_verifier: 'x' })).toBe('invalid code verifier');
    const lateCode = await getCode();
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 6 * 60_000 });
    onTestFinished(() => void vi.useRealTimers());
    expect(await exchange(lateCode)).toBe('expired authorization code');
  });

  it.each([
    ['a wrong password', 'clave', {}, 'Compruebe su nombre de usuario'],
    ['an unknown client', 'clave&1 ñ', { client_id: 'x' }, 'client identifier invalid'],
    ['a foreign return address', 'clave&1 ñ', { redirect_uri: 'https://x.example' }, 'must match'],
    ['a missing code challenge', 'clave&1 ñ', { code_challenge: '' }, 'code challenge'],
  ])('shows an error instead of returning a code for %s', async (_, password, changes, message) => {
    const response = await submit(password, changes);
    expect(response.headers.get('Location')).toBeNull();
    expect(await response.text()).toContain(message);
  });
});
