import { authorizationOf, decode, type Answer, type Request } from './exchange';
import type { Users } from './users';

/**
 * Simulates a page of another system to which the application links. The page shows the name and the
 * parameters of the link. The user has to be identified by name and password, because other systems don't
 * accept the org's access tokens.
 */
export function linkPage(users: Users, request: Request): Answer {
  const isAuthorized = users.isValidLogin(authorizationOf(request));
  const title = escape(decode(request.path.split('/').at(-1) ?? ''));
  const parameters = [...new URLSearchParams(request.queryText)].map(
    ([name, value]) => `<li>${escape(name)}: <b>${escape(value)}</b></li>`,
  );
  return {
    status: isAuthorized ? 200 : 401,
    type: 'text/html; charset=utf-8',
    body: `<!doctype html><html lang="es"><meta charset="utf-8"><title>${title}</title>
<style>body{font:16px/1.5 sans-serif;margin:15vh auto;max-width:32rem;color:#1d2420}h1{color:#024f17}</style>
<h1>${title}</h1><p>Página de demostración de un enlace de Velmo.</p><ul>${parameters.join('')}</ul></html>`,
  };
}

export const escape = (text: string) =>
  text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);
