import type { Page } from '@playwright/test';
import { demoUsers } from '../org/data/organisation';
import { expect, signIn, test } from './fixtures';

const [ana] = demoUsers;
const total = (page: Page) => page.getByText('Total:');

const blockedNetworkError = { error: 'invalid_grant', error_description: 'ip restricted' };

/** Waits for the browser's own alert, closes it and returns its message. */
const waitForAlert = (page: Page) =>
  new Promise<string>((resolve) =>
    page.once('dialog', async (dialog) => {
      resolve(dialog.message());
      await dialog.accept();
    }),
  );

test('Sign-in: downloads all users and accounts, even if the org sends them in several pages', async ({
  page,
  org,
}) => {
  await org.steer({ pageSize: { User: 1, Account: 50, KX_obj_segmentacion__c: 70 } });
  await signIn(page, 'MARTA@korvane.example', 'bar-marta');
  await page.getByRole('tab', { name: 'Mis Clientes' }).click();
  await expect(total(page)).toHaveText('Total: 97');
});

test('Sign-in: sends the password as an encoded form, and the access token with every later request', async ({
  page,
  org,
}) => {
  const alert = waitForAlert(page);
  await signIn(page, ana.username, 'a&b=ñ +%');
  expect(await alert).toBe('Usuario o contraseña incorrectos');
  // The tablet's keyboard adds a space after a suggested word.
  await signIn(page, `${ana.username} `, ana.password);
  await expect(page).toHaveURL('/mis-cuentas');

  // Wait for the last requests, because the home page opens before they have ended.
  await expect
    .poll(async () => (await org.requests()).filter(({ status }) => status).length)
    .toBe(93);
  const [rejectedSignIn, acceptedSignIn, ...laterRequests] = await org.requests();
  expect(rejectedSignIn.body).toMatch(
    /^grant_type=password&client_id=.{85}&client_secret=[0-9A-F]{64}&username=ana%40korvane.example&password=a%26b%3D%C3%B1\+%2B%25$/,
  );
  expect(rejectedSignIn.headers).not.toHaveProperty('authorization');
  expect(acceptedSignIn.status).toBe(200);
  // After the sign-in, the application sends 91 requests: one each for the profiles, the users, the
  // questionnaire "BARómetro" and the sales figures of the week, 40 for other downloads, 11 for further pages
  // of long downloads, and 36 for the descriptions of objects.
  expect(laterRequests).toHaveLength(91);
  expect(
    laterRequests.every(({ headers, status }) => headers['authorization'] && status === 200),
  ).toBe(true);
});

test('Sign-in: shows the reason for a failure, and keeps the password in its field', async ({
  page,
  org,
}) => {
  const failures: [prepare: object, username: string, password: string, told: string][] = [
    [{}, ana.username, 'clave', 'Usuario o contraseña incorrectos'],
    [{}, 'pablo@korvane.example', 'bar-pablo', 'Su perfil no tiene acceso a Velmo'],
    ...(
      [
        [{ match: 'oauth2', drop: true }, 'No se ha podido conectar con Salesforce'],
        [{ match: 'oauth2', status: 503 }, 'Salesforce no está disponible'],
        [{ match: 'oauth2', status: 400, body: { error: 'inactive_org' } }, '(inactive_org)'],
        [{ match: 'oauth2', status: 400, body: blockedNetworkError }, 'desde esta red'],
        [{ match: 'oauth2', status: 200, body: '<html>' }, 'La red no deja llegar a Salesforce'],
        [{ match: 'FROM User', status: 200, body: '<html>' }, 'La red no deja llegar a Salesforce'],
        [{ match: 'FROM User', status: 400, body: [{ message: 'Sin permiso' }] }, 'Sin permiso'],
        [{ match: 'FROM User', status: 400, body: '' }, 'No se ha podido iniciar la sesión'],
      ] as const
    ).map(([answer, message]): [object, string, string, string] => [
      { answers: [answer] },
      ana.username,
      ana.password,
      message,
    ]),
  ];
  for (const [prepare, username, password, message] of failures) {
    await org.steer(prepare);
    const alert = waitForAlert(page);
    await signIn(page, username, password);
    expect(await alert).toContain(message);
    await expect(page.getByLabel('Contraseña')).toHaveValue(password);
    await expect(page.getByRole('button', { name: 'Login' })).toBeEnabled();
  }
});

test('Sign-in: succeeds even if some downloads fail', async ({ page, org }) => {
  await org.steer({
    answers: [
      { match: 'FROM Contact', status: 500 },
      { match: 'FROM Event', drop: true },
      { match: 'verTodo', status: 500 },
    ],
  });
  await signIn(page, 'luis@korvane.example', 'bar-luis');
  await page.getByRole('tab', { name: 'Mis Clientes' }).click();
  await expect(total(page)).not.toHaveText('Total: 0');
});

test('Sign-in page: opens instead of any other page if nobody is signed in', async ({ page }) => {
  await page.goto('/mis-cuentas');
  await expect(page).toHaveURL('/login');
  await signIn(page, ana.username, ana.password);
  await expect(page).toHaveURL('/mis-cuentas');
  await page.reload();
  await expect(page).toHaveURL('/login');
  await expect(page.getByLabel('Contraseña')).toHaveValue('');
});

test('Sign-in and sign-out: work in a browser that denies access to its storage', async ({
  page,
}) => {
  await page.addInitScript(() => {
    const deny = () => {
      throw new DOMException('Denied', 'SecurityError');
    };
    Object.defineProperty(window, 'localStorage', { get: deny });
    indexedDB.open = deny;
  });
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Filtrar' }).click();
  await page.getByLabel('Frente').click();
  await expect(page.getByRole('option', { name: 'Km Cero' })).toBeVisible();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Cerrar', exact: true }).click();
  await page.getByRole('button', { name: 'Cerrar sesión', exact: true }).click();
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page).toHaveURL('/login');
});
