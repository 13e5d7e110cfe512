import { describe, expect, it } from 'vitest';
import { startOrg } from './testing';

const { org, server } = await startOrg();

describe('Sign-in to the org', () => {
  it('returns a token and the user ID for a correct name and password', async () => {
    const { status, body } = await org.signIn('ana@korvane.example', 'clave&1 ñ');
    expect(status).toBe(200);
    expect(String(body['id']).split('/').at(-1)).toBe('005A');
  });

  it('rejects a wrong password, and a query without a token', async () => {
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
