import { expect, signIn, test } from './fixtures';
import { openFreeUnits } from './saves/free-units';
import { ana } from './saves/save';

test('choices at the edge of an upright tablet stay on its screen', async ({ page }) => {
  await page.setViewportSize({ width: 800, height: 1280 });
  await signIn(page, ana.username, ana.password);
  await expect(page.locator('app-account-card').first()).toBeVisible();
  await openFreeUnits(page);
  await page.getByLabel('Concepto').first().click();
  await expect(page.getByRole('option').first()).toBeInViewport({ ratio: 1 });
});
