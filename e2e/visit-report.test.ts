import { demoUsers } from '../org/data/organisation';
import { findChromium } from '../tools/chromium.mjs';
import { openVisit } from './calendar';
import { accept, expect, saveForm, signIn, test } from './fixtures';

// Use the complete browser, because the reduced one that other tests use (the headless shell) can't show
// PDFs.
test.use({ launchOptions: { executablePath: findChromium() } });
const [, luis] = demoUsers;

test('Visit report: can be opened and e-mailed as soon as the checklist of the meeting is saved', async ({
  page,
  org,
}) => {
  await signIn(page, luis.username, luis.password);
  await openVisit(page, 'Reunión de Cierre');
  const reportButtons = page.locator('app-visit-report ion-button');
  await expect(page.locator('app-visit-report ion-button[aria-disabled=true]')).toHaveCount(3);
  for (const point of await page.getByRole('radio', { name: 'OK' }).all()) await point.click();
  await saveForm(page);

  const [popup] = await Promise.all([
    page.waitForEvent('popup'),
    reportButtons.getByText('Ver Informe').click(),
  ]);
  expect(popup.url()).toMatch(/\/servlet\/servlet\.FileDownload\?file=\w+$/);
  await popup.close();

  await reportButtons.getByText('Descargar PDF').click();
  await accept(page, 'El informe se ha enviado');
  await reportButtons.getByText('Enviar informe').click();
  await expect(page.getByLabel('Correo Manager:')).toHaveValue(luis.username);
  await page.getByLabel('Añadir otros correos:').fill('barra@sol.example');
  await page.getByText('Enviar correo', { exact: true }).click();
  await expect(page.locator('ion-alert')).toContainText('Mensaje enviado');
  expect((await org.records('EmailMessage')).map(({ ToAddress }) => ToAddress)).toEqual([
    luis.username,
    expect.stringMatching(`; ${luis.username}; barra@sol.example$`),
  ]);
});
