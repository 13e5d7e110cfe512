import type { Page } from '@playwright/test';
import type { OrgClient } from '../org/client';
import { expect, signIn, test, waitForRedraw } from './fixtures';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const tiles = (page: Page) => page.locator('page-catalogo .grid button');
const names = (page: Page) =>
  tiles(page).evaluateAll((all) => all.map((tile) => tile.getAttribute('aria-label')));
/**
 * Returns the requests for folders of the document catalogue, such as "Nordeste 3": the name of the folder,
 * and the level of its entries in the tree. Folders with many entries need several requests.
 */
const catalogueRequests = async (org: OrgClient) =>
  (await org.requests()).flatMap(
    ({ url }) =>
      url
        .match(/parent=(.*)&level=(\d)/)
        ?.slice(1)
        .join(' ') ?? [],
  );

const openScreen = async (page: Page, screen: string) => {
  await signIn(page, 'ana@korvane.example', 'bar-ana');
  await expect(page).toHaveURL('/mis-cuentas');
  await button(page, screen).click();
};
/** Opens nested folders of the catalogue, starting with the outermost. */
const openFolders = async (page: Page, ...folders: string[]) => {
  for (const name of folders) {
    await button(page, name).click();
    await expect(page.getByRole('heading', { name })).toBeVisible();
    await expect(page.locator('.reading')).toHaveCount(0);
  }
};
/** Calls `tap`, which opens a page of another system, and returns the end of that page's address. */
const urlOpenedBy = async (page: Page, tap: () => Promise<void>) => {
  const [popup] = await Promise.all([page.waitForEvent('popup'), tap()]);
  const address = decodeURIComponent(popup.url()).split('/links/')[1];
  await popup.close();
  return address;
};

test('Document catalogue: opens nested folders, and downloads each folder only once', async ({
  page,
  org,
}) => {
  await openScreen(page, 'Dodad Adezev');
  await openFolders(page, 'Cartas por zona', 'Nordeste');
  await expect(tiles(page)).toHaveText(['24/91', 'Resto de Cataluña']);
  await button(page, 'Resto de Cataluña').click();
  await openFolders(page, 'Costa Brava', 'Cadaqués y Roses', 'Verano + terrazas');
  await expect(tiles(page)).toHaveText(['Carta de barril', 'Carta 0,0 %']);
  expect(await urlOpenedBy(page, () => button(page, 'Carta 0,0 %').click())).toBe('Carta 0,0 %');
  const expectedRequests = [
    'info 0',
    'Cartas por zona 2',
    'Nordeste 3',
    'Resto de Cataluna 4',
    'Costa Brava 5',
    'Cadaqués y Roses 7',
    'Verano + terrazas 8',
  ];
  expect(await catalogueRequests(org)).toEqual(expectedRequests);

  for (const folder of ['Cadaqués y Roses', 'Costa Brava', 'Resto de Cataluna', 'Nordeste']) {
    await button(page, 'Volver').click();
    await expect(page.getByRole('heading')).toHaveText(folder);
    await expect(tiles(page)).not.toHaveCount(0);
  }
  await button(page, 'Volver').click();
  await button(page, 'Volver').click();
  await expect(button(page, 'Volver')).toHaveCount(0);
  await openFolders(page, 'Cartas por zona', 'Nordeste');
  expect(await catalogueRequests(org)).toEqual(expectedRequests);
  await page.getByRole('tab', { name: 'Reporting Horeca' }).click();
  await expect(tiles(page)).toHaveText(['Ventas del mes', 'Visitas']);

  // At first, the folder "Sistemas de frio" lists both of its documents. When the user returns to it from a
  // subfolder, the application hides all documents except "Ordenes Comerciales".
  await page.getByRole('tab', { name: 'Info Horeca' }).click();
  await openFolders(page, 'Sistemas de frio');
  await expect(tiles(page)).toHaveCount(3);
  await openFolders(page, 'Barriles');
  await button(page, 'Volver').click();
  await expect(tiles(page)).toHaveText(['Ordenes Comerciales', 'Barriles']);

  // The pictures in the folder "DT Centro" already contain the names of the documents, so the tiles have no
  // text.
  await button(page, 'Volver').click();
  await openFolders(page, 'Surtido y Visibilidad', 'DT Centro');
  expect(await names(page)).toEqual(['Bar', 'Cafetería', 'Restaurante']);
  await expect(tiles(page)).toHaveText(['', '', '']);
});

test('Document catalogue: only users with the profile GCA can open the table of discounts, "Matriz de descuentos"', async ({
  page,
  context,
}) => {
  await openScreen(page, 'Dodad Adezev');
  const matrixButton = button(page, 'VER DOCUMENTO');
  await matrixButton.click();
  await expect(page.getByText('Matriz de descuentos')).toBeVisible();
  await expect(page.locator('tbody tr')).toHaveCount(50);
  await button(page, 'Volver').click();
  await context.setOffline(true);
  await matrixButton.click();
  await expect(page.getByText('Para acceder necesitas estar conectado a internet')).toBeVisible();
  await context.setOffline(false);
  await button(page, 'Marcas & envases').click();
  await expect(matrixButton).toHaveCount(0);

  await page.reload();
  await signIn(page, 'luis@korvane.example', 'bar-luis');
  await button(page, 'Dodad Adezev').click();
  await expect(tiles(page)).not.toHaveCount(0);
  await expect(matrixButton).toHaveCount(0);
});

test('Document catalogue: offers a retry if the download of a folder fails, and ignores a late response if the user has opened another section', async ({
  page,
  org,
}) => {
  const brands = 'Marcas & envases';
  const reopenFolder = async () => {
    await button(page, 'Aceptar').click();
    await button(page, 'Volver').click();
    await button(page, brands).click();
  };
  await openScreen(page, 'Dodad Adezev');
  await org.steer({ answers: [{ match: brands, drop: true }] });
  await button(page, brands).click();
  await expect(page.getByText('obtener las imagenes de documentación')).toBeVisible();
  const retry = page.locator('page-catalogo').getByText('Volver a intentarlo');
  await expect(retry).toBeVisible();

  await org.steer({ answers: [{ match: 'lastId', drop: true }] });
  await reopenFolder();
  await expect(tiles(page)).toHaveCount(8);
  await org.steer({ answers: [] });
  // Use the last button with this name, because the previous message may still be closing.
  await button(page, 'Aceptar').last().click();
  await retry.click();
  await expect(tiles(page)).toHaveCount(20);
  await expect(retry).toHaveCount(0);

  await button(page, 'Volver').click();
  await org.steer({ answers: [{ match: 'Sistemas de frio', hold: true }] });
  await expect(button(page, 'Sistemas de frio')).toBeVisible();
  await page.evaluate(() => {
    document.querySelector<HTMLElement>('[aria-label="Sistemas de frio"]')!.click();
    document.querySelector<HTMLElement>('page-catalogo [aria-selected=false]')!.click();
  });
  await expect(page.locator('.reading')).toBeVisible();
  await org.release();
  await expect(page.locator('.reading')).toHaveCount(0);
  await expect(tiles(page)).toHaveText(['Ventas del mes', 'Visitas']);
  await expect(button(page, 'Volver')).toHaveCount(0);
});

test("Links: lists the active links to other systems, and sends the user's password to those that need it", async ({
  page,
  org,
  context,
}) => {
  await openScreen(page, 'Links');
  const cards = page.locator('page-external-links .card');
  await expect(cards).toHaveText([
    'SOPORTE',
    'SOPORTE SFDC',
    'WORKFLOW',
    'SOS MOVILIDAD',
    'ALTA PDV PROSPECCIÓN',
    'TAP FORGE',
    'APP TESSARO',
    'Salesforce Velmo',
  ]);
  const tap = (name: string) => () => button(page, name).click();
  await org.clearRequests();
  expect(await urlOpenedBy(page, tap('SOPORTE'))).toBe('sfdcInstance');
  expect(await urlOpenedBy(page, tap('TAP FORGE'))).toBe('tapforge');
  expect(await urlOpenedBy(page, tap('WORKFLOW'))).toBe('workflow');
  expect(await urlOpenedBy(page, tap('SOS MOVILIDAD'))).toBe('sosMovilidad?app=ZOLK');
  const authenticatedRequests = (await org.requests()).filter(
    ({ url, headers }) => url.startsWith('/links') && headers['authorization'],
  );
  expect(authenticatedRequests.map(({ url }) => url)).toEqual([
    '/links/workflow',
    '/links/sosMovilidad',
  ]);

  await tap('SOPORTE SFDC')();
  await expect(page.getByText('Seleccionar Pdv para Ticket')).toBeVisible();
  await button(page, 'Cerrar').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  const outlet = (await org.records('Account')).find((account) => account['KX_fld_nif__c'])!;
  await tap('SOPORTE SFDC')();
  const selectOutlet = () => page.locator('ion-modal').getByText(String(outlet['Name'])).click();
  expect(await urlOpenedBy(page, selectOutlet)).toBe(`sfdcCases?AccountId=${outlet['Id']}`);

  await context.setOffline(true);
  await tap('APP TESSARO')();
  await expect(page.getByText('No tiene conexión online')).toBeVisible();
  expect(context.pages()).toHaveLength(1);
});

test("Links: shows a loading indicator until a slow page opens, and doesn't open a link that contains a script, or whose page is ready after the user has left", async ({
  page,
  org,
  context,
}) => {
  const [workflow] = (await org.records('Enlaces__c')).filter(({ Name }) => Name === 'workflow');
  const scriptLink = {
    Name: 'tapforge',
    Activo__c: true,
    URL__c: 'javascript:document.title="run"',
  };
  await org.steer({ records: { Enlaces__c: [workflow, scriptLink] } });
  await openScreen(page, 'Links');
  await button(page, 'TAP FORGE').click();
  await expect(page.getByText('No se puede abrir el enlace')).toBeVisible();
  expect(context.pages()).toHaveLength(1);

  const slowPage = { match: '/links/workflow', hold: true };
  await org.steer({ answers: [slowPage] });
  const address = urlOpenedBy(page, () => button(page, 'WORKFLOW').click());
  const indicator = page.locator('.reading');
  await expect(indicator).toContainText('Abriendo enlace');
  await org.release();
  expect(await address).toBe('workflow');
  await expect(indicator).toHaveCount(0);

  await org.clearRequests();
  await org.steer({ answers: [slowPage] });
  await button(page, 'WORKFLOW').click();
  await expect(indicator).toBeVisible();
  await button(page, 'Agenda').click();
  await expect(indicator).toHaveCount(0);
  await org.release();
  await expect
    .poll(async () => (await org.requests()).find(({ url }) => url === '/links/workflow')?.status)
    .toBe(200);
  await waitForRedraw(page);
  expect(context.pages()).toHaveLength(1);
});
