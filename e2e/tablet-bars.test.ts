import type { Page } from '@playwright/test';
import { demoUsers } from '../org/data/organisation';
import { openVisit } from './calendar';
import { expect, signIn, test } from './fixtures';

const bars = { top: 32, right: 48, bottom: 56, left: 24 };

/** Returns the names of all controls that lie under the tablet's system bars, such as the status bar. */
const controlsUnderBars = (page: Page) =>
  page.evaluate(({ top, right, bottom, left }) => {
    const controls =
      'a, button, input, textarea, ion-button, ion-checkbox, ion-toggle, .agenda-item';
    const coveredControls = new Set<string>();
    for (let x = 2; x < innerWidth; x += 8)
      for (let y = 2; y < innerHeight; y += 8)
        if (x < left || x > innerWidth - right || y < top || y > innerHeight - bottom) {
          const control = document.elementFromPoint(x, y)?.closest(controls);
          if (control)
            coveredControls.add(
              control.ariaLabel || control.textContent!.trim() || control.tagName,
            );
        }
    return [...coveredControls];
  }, bars);

test("Layout: no button or field lies under the tablet's system bars, such as the status bar", async ({
  page,
}) => {
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setSafeAreaInsetsOverride', { insets: bars });
  const expectNoneCovered = () => expect.poll(() => controlsUnderBars(page)).toEqual([]);
  const tap = (text: string) => page.getByText(text, { exact: true }).first().click();

  const [{ username, password }] = demoUsers;
  await signIn(page, username, password);
  await expect(page.locator('app-account-card')).toHaveCount(10);
  await expectNoneCovered();

  await page.getByRole('button', { name: 'Menú', exact: true }).click();
  await expect(page.getByText('Ana Ruiz')).toBeVisible();
  await expectNoneCovered();
  await tap('Mis cuentas');

  await page.getByLabel('Filtrar').first().click();
  await expect(page.getByText('Limpiar filtros')).toBeVisible();
  await expectNoneCovered();
  await page.getByLabel('Cerrar', { exact: true }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);

  await page.locator('app-account-card').first().click();
  await expect(page.getByText('Agendar visita')).toBeVisible();
  await expectNoneCovered();

  // Check the footers of a page and of a side panel too.
  await openVisit(page);
  await expectNoneCovered();
  await tap('VER DETALLE');
  await tap('Añadir Resultado');
  await expect(page.locator('app-result-form')).toBeVisible();
  await expectNoneCovered();
});
