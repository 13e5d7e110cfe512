import { demoClient } from '../src/environments/demo-client';
import type { Answer, Request } from './exchange';
import { escape } from './links';
import type { Users } from './users';

/**
 * Simulates the org's page on which users sign in. After the right password, the page returns to the
 * application with a code, which the application exchanges for an access token.
 */
export function signInPage(users: Users, origin: string, request: Request): Answer {
  const query = new URLSearchParams(request.queryText);
  const returnAddress = query.get('redirect_uri') ?? '';
  const challenge = query.get('code_challenge');
  if (query.get('client_id') !== demoClient.id) return page('client identifier invalid');
  if (![appAddress, `${origin}/assets/sign-in-return.html`].includes(returnAddress))
    return page('redirect_uri must match configuration');
  if (query.get('response_type') !== 'code') return page('response type not supported');
  if (!challenge || query.get('code_challenge_method') !== 'S256')
    return page('missing required code challenge');
  if (request.method === 'GET') return page('', signInForm);

  const form = new URLSearchParams(request.bodyText);
  const code = users.createCode(form.get('username') ?? '', form.get('password') ?? '', {
    challenge,
    returnAddress,
  });
  if (!code) return page('Compruebe su nombre de usuario y su contraseña.', signInForm);
  const answer = new URLSearchParams({ code, state: query.get('state') ?? '' });
  return { status: 302, location: `${returnAddress}?${answer}` };
}

/** Address that opens the application on tablets. */
const appAddress = 'example.korvane.velmo://login';

const signInForm = `<form method="post">
<label>Nombre de usuario <input name="username" autocapitalize="none" autofocus></label>
<label>Contraseña <input name="password" type="password"></label>
<button>Iniciar sesión</button></form>`;

const page = (message: string, form = ''): Answer => ({
  status: form ? 200 : 400,
  type: 'text/html; charset=utf-8',
  body: `<!doctype html><html lang="es"><meta charset="utf-8"><title>Salesforce</title>
<meta name="viewport" content="width=device-width">
<style>body{font:16px/1.5 sans-serif;margin:15vh auto;max-width:20rem;color:#1d2420}
label,input,button{display:block;box-sizing:border-box;width:100%;font:inherit}
label{margin-bottom:1rem}input,button{padding:.5rem}</style>
<h1>Salesforce</h1><p role="alert">${escape(message)}</p>${form}</html>`,
});
