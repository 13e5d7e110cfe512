import { expect, go, signIn, test } from './fixtures';
import { ana } from './saves/save';

test('Messages: the user can read a message and open its account, and the wall of an account lists all messages about it', async ({
  page,
  org,
}) => {
  await signIn(page, ana.username, ana.password);
  await page.getByRole('button', { name: 'Mensajes', exact: true }).click();
  const rows = page.locator('page-alertas tbody tr');
  await expect(rows).toHaveCount(6);
  await expect(rows.last()).toContainText('Nueva carta de verano');

  await rows.last().click();
  const message = page.locator('wall-modal');
  await expect(message).toContainText(/Mensaje del \d\d\/\d\d\/\d{4}/);
  await expect(message.locator('dd')).toHaveText([
    'Irene Campos',
    'Ana Ruiz; Luis Soto; Marta Gil;',
    'Nueva carta de verano',
    'Ya podéis llevar la carta de verano a vuestros locales.',
  ]);
  await message.getByRole('button', { name: 'Cerrar' }).click();
  await expect(message).toHaveCount(0);

  const account = (await org.records('Muro__c')).at(-1)!['Velmo_fld_cuenta__c'];
  await rows.first().getByText('IR AL PDV').click();
  await expect(page).toHaveURL(`/account-detail/${account}`);

  // Open the wall by its address, because no page links to it. The fields for new messages are disabled,
  // because users can't write on the wall.
  await go(page, `/account-muro;accountId=${account}`);
  const wall = page.locator('page-account-muro');
  await expect(wall.locator('wall-card')).toContainText([
    'Fiestas del barrio',
    'Visita de la dirección comercial',
  ]);
  await go(page, '/select-data-wall');
  const step = page.locator('page-select-data-wall');
  for (const field of ['Asunto', 'Descripción'])
    await expect(step.getByLabel(field)).toBeDisabled();
  await expect(step.getByRole('button', { name: 'Añadir mensaje' })).toBeDisabled();
});
