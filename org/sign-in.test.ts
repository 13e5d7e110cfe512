import { describe, expect, it } from 'vitest';
import { startOrg } from './testing';

const { org, server } = await startOrg();

describe('sign-in', () => {
  it('gives a token to the right pair and says whose it is', async () => {
    const { status, body } = await org.signIn('ana@korvane.example', 'clave&1 ñ');
    expect(status).toBe(200);
    expect(String(body['id']).split('/').at(-1)).toBe('005A');
  });

  it('refuses a wrong password with an object, and everything else without a token', async () => {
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

it('opens a link to those who give name and password', async () => {
  const open = async (user?: string) =>
    (
      await fetch(`${server.origin}/links/workflow?pdv=500001`, {
        headers: user ? { Authorization: `Basic ${Buffer.from(user).toString('base64')}` } : {},
      })
    ).status;
  expect(await open('ana@korvane.example:clave&1 ñ')).toBe(200);
  expect(await open('ana@korvane.example:clave')).toBe(401);
  expect(await open()).toBe(401);
});
