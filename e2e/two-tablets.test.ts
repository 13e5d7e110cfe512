import type { Page } from '@playwright/test';
import type { LoggedRequest } from '../org/client';
import { expect, signIn, test } from './fixtures';
import { actionPlans, openPlan } from './saves/action-plans';
import { openVisibility } from './saves/picos';
import { ana, countWhere } from './saves/save';
import { openComments } from './saves/account';
import { openConditions, tradeConditions } from './saves/trade-conditions';
import { volumes } from './saves/volumes';

/**
 * Signs the same user in on two tablets. Two colleagues who look after the same point of sale would have the
 * same problems.
 */
async function signInOnTwo(takeTablet: () => Promise<Page>): Promise<Page[]> {
  const tablets = [await takeTablet(), await takeTablet()];
  for (const page of tablets) {
    await signIn(page, ana.username, ana.password);
    await expect(page.locator('app-account-card').first()).toBeVisible();
  }
  return tablets;
}

test('Two tablets: if each of them adds a different visibility element to the same point of sale, such as an awning, both elements are saved', async ({
  takeTablet,
  org,
}) => {
  const tablets = await signInOnTwo(takeTablet);
  for (const page of tablets) await openVisibility(page);
  const countActive = countWhere('Velmo_obj_visibilidad__c', 'Velmo_fld_activado__c');
  const previousCount = await countActive(org);
  for (const [index, name] of ['Toldo', 'Pizarra'].entries()) {
    const page = tablets[index];
    await page.getByRole('switch', { name }).click();
    await page.locator('#grabarVisibilidad').click();
    await expect(page.getByText('La visibilidad se ha grabado correctamente')).toBeVisible();
  }
  expect(await countActive(org)).toBe(previousCount + 2);
  await tablets[1].getByRole('button', { name: 'Aceptar' }).click();
  for (const name of ['Toldo', 'Pizarra'])
    await expect(tablets[1].getByRole('switch', { name })).toBeChecked();
});

test('Two tablets: changing a comment updates the right comment, even if a comment was added on the other tablet', async ({
  takeTablet,
  org,
}) => {
  const tablets = await signInOnTwo(takeTablet);
  const [first, second] = tablets;
  const saveComment = async (page: Page, button: string, text: string) => {
    await page.getByRole('button', { name: button }).click();
    await page.getByLabel('Descripción').fill(text);
    await page.locator('crear-comentario-modal ion-button').click();
    await expect(page.locator('crear-comentario-modal')).toHaveCount(0);
  };
  await openComments(first);
  await saveComment(first, 'Añadir Comentario', 'Llamar antes');
  await openComments(second);
  const comments = second.locator('page-account-comentarios');
  await expect(comments).toContainText('Llamar antes');
  await saveComment(first, 'Añadir Comentario', 'Cierra los lunes');
  await saveComment(second, 'editar comentario 1', 'Llamar el martes');
  for (const text of ['Cierra los lunes', 'Llamar el martes'])
    await expect(comments).toContainText(text);
  const texts = (await org.records('Velmo_obj_comentarioCuenta__c')).map(
    (comment) => comment['Velmo_fld_texto__c'],
  );
  expect(texts.slice(-2)).toEqual(['Llamar%20el%20martes', 'Cierra%20los%20lunes']);
});

for (const { title, open, save, countRecords } of [
  ...actionPlans,
  ...tradeConditions,
  ...volumes,
].filter(({ request }) => request.startsWith('POST')))
  test(`${title} on two tablets creates two records, even if they are identical`, async ({
    takeTablet,
    org,
  }) => {
    const previousCount = await countRecords(org);
    const tablets = await signInOnTwo(takeTablet);
    for (const page of tablets) await open(page);
    for (const [savedCount, page] of tablets.entries()) {
      await save(page);
      await expect.poll(() => countRecords(org)).toBe(previousCount + savedCount + 1);
      // After creating a record, the application looks for duplicates of it and deletes them. Wait until it
      // has done so, because two users would never save as quickly one after the other as this test.
      await page.waitForTimeout(3000);
    }
    expect(await countRecords(org)).toBe(previousCount + 2);
  });

for (const { form, object, name, open, field } of [
  {
    form: 'action plan',
    object: 'Velmo_obj_planDeAccion__c',
    name: 'Velmo_fld_descripcion__c',
    open: openPlan,
    field: 'Descripción',
  },
  {
    form: 'trade condition',
    object: 'Condiciones_comerciales__c',
    name: 'Promocion__c',
    open: async (page: Page) => {
      await openConditions(page);
      await page.getByLabel('Abrir Barril Korvane').click();
    },
    field: 'Promoción',
  },
])
  test(`If a colleague changes a text of the open ${form} while the user is in the agenda, the form shows the new text when the user returns`, async ({
    page,
    org,
  }) => {
    await signIn(page, ana.username, ana.password);
    await open(page);
    // Wait for the first refresh of the form. Otherwise, it could already bring the new text.
    const isRefreshed = ({ url, end }: LoggedRequest) =>
      !!end && url.includes(`FROM ${object} WHERE Id`);
    await expect.poll(async () => (await org.requests()).some(isRefreshed)).toBe(true);
    const input = page.getByLabel(field, { exact: true });
    await page.getByRole('button', { name: 'Agenda', exact: true }).click();
    await expect(input).toBeHidden();
    await org.steer({ changes: { [object]: { [name]: 'Texto nuevo' } } });
    await page.goBack();
    await expect(input).toHaveValue('Texto nuevo');
  });
