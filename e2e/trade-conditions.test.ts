import { expect, signIn, test } from './fixtures';
import { ana } from './saves/save';
import { openConditions, typeCondition } from './saves/trade-conditions';

test('a trade condition entered today is there after the next sign-in', async ({ page }) => {
  const condition = page.getByRole('row', { name: 'Latas Vedra Mayor Lata 33 cl 0.55' });
  await signIn(page, ana.username, ana.password);
  await openConditions(page);
  await typeCondition(page);
  await expect(condition).toHaveCount(0);
  await page.getByText('Guardar', { exact: true }).click();
  await expect(condition).toBeVisible();

  await page.goto('/');
  await signIn(page, ana.username, ana.password);
  await openConditions(page);
  await condition.click();
  await expect(page.getByLabel('Descuento total (€/L)')).toHaveValue('0,55');
});
