import type { Page } from '@playwright/test';
import { agendaItems, openNextWeek } from './calendar';
import { expect, signIn, tapBack, test } from './fixtures';
import { chooseSheets } from './implementation-page';
import { editLine, openLumaro, openPolicy } from './lumaro-page';
import { openData } from './saves/account';
import { openSupport } from './saves/external-tickets';
import { ana, openOutlet } from './saves/save';

/**
 * Simulates the on-screen keyboard of a tablet. It is open while a text field has the focus, makes the page lower,
 * and needs a moment to open and close.
 */
async function useKeyboard(page: Page): Promise<void> {
  const { width, height } = page.viewportSize()!;
  await page.exposeFunction('resizeForKeyboard', (isOpen: boolean) =>
    page.setViewportSize({ width, height: isOpen ? 420 : height }),
  );
  await page.evaluate(() => {
    const { resizeForKeyboard } = window as unknown as {
      resizeForKeyboard: (isOpen: boolean) => Promise<void>;
    };
    let isOpen = false;
    setInterval(async () => {
      const isTyping = !!document.activeElement?.matches('input, textarea');
      if (isTyping === isOpen) return;
      isOpen = isTyping;
      await resizeForKeyboard(isOpen);
      dispatchEvent(new Event(isOpen ? 'keyboardDidShow' : 'keyboardDidHide'));
    }, 250);
  });
}

const waitForKeyboard = (page: Page) =>
  expect.poll(() => page.evaluate(() => window.innerHeight)).toBe(420);

test('Keyboard: a drop-down list opens at its field if the user has just typed in another field', async ({
  page,
}) => {
  await signIn(page, ana.username, ana.password);
  await openPolicy(page);
  await editLine(page, 'Bebidas del Sur', 'Korvane Clásica barril 50 L');
  await useKeyboard(page);
  await page.getByLabel('VOLUMEN ESTIMADO (L)').fill('100');
  await waitForKeyboard(page);
  const field = page.getByLabel('MES EFECTO RAPPEL');
  await field.tap();
  const list = page.locator('app-options-list');
  await expect(list).toBeVisible();
  await page.waitForTimeout(1000);
  const [fieldBox, listBox] = [(await field.boundingBox())!, (await list.boundingBox())!];
  const distance = Math.min(
    Math.abs(listBox.y - fieldBox.y - fieldBox.height),
    Math.abs(fieldBox.y - listBox.y - listBox.height),
  );
  expect(distance).toBeLessThan(2);
});

test('Keyboard: the buttons of a material request stay visible, and the user can scroll to its last field', async ({
  page,
}) => {
  await signIn(page, ana.username, ana.password);
  await openOutlet(page);
  await chooseSheets(page, ['Terraza de verano', 'Fiestas del barrio']);
  await useKeyboard(page);
  await page.getByLabel('OBSERVACIONES DE ENTREGA').fill('Llamar antes');
  await waitForKeyboard(page);
  const request = page.locator('page-multi-fichas-details');
  await expect(request.getByText('Enviar')).toBeInViewport({ ratio: 1 });
  const lastField = request.getByLabel('CUPO SOLICITADO').last();
  await lastField.scrollIntoViewIfNeeded();
  await expect(lastField).toBeInViewport({ ratio: 1 });
});

test('Keyboard: a message about the previous field does not cover the field in which the user is typing', async ({
  page,
}) => {
  await signIn(page, ana.username, ana.password);
  await openData(page);
  await useKeyboard(page);
  const hours = page.getByLabel('Horario');
  await hours.fill('Solo por la noche');
  await waitForKeyboard(page);
  await page.keyboard.press('Tab');
  const message = page.locator('ion-toast').getByText('Datos guardados correctamente');
  await expect(message).toBeVisible();
  await page.waitForTimeout(500);
  const [field, toast] = [
    (await page.locator('input:focus, textarea:focus').boundingBox())!,
    (await message.boundingBox())!,
  ];
  expect(toast.y + toast.height < field.y || toast.y > field.y + field.height).toBe(true);
});

const hold = async (page: Page, key: string) => {
  for (let event = 0; event < 5; event++) await page.keyboard.down(key);
  await page.keyboard.up(key);
};

test('Keyboard cover: the focus stays in a dialog with several steps, and returns to the button that has opened a side panel', async ({
  page,
}) => {
  await signIn(page, ana.username, ana.password);
  await openNextWeek(page);
  await page.getByRole('button', { name: 'Añadir actividad' }).click();
  const dialog = page.locator('ion-modal');
  await dialog.getByText('Visita PdV').click();
  await dialog.getByText('Bar Madroño').first().click();
  await expect(dialog.getByText('Datos de la actividad')).toBeVisible();
  for (let step = 0; step < 15; step++) {
    await page.keyboard.press('Tab');
    await expect(page.locator('ion-modal:focus-within')).toHaveCount(1);
  }
  await dialog.getByRole('button', { name: 'Cerrar' }).locator('visible=true').click();
  await expect(dialog).toHaveCount(0);

  await agendaItems(page, 'Visita PdV').first().click();
  const addButton = page.getByRole('button', { name: 'Añadir objetivo' });
  await addButton.press('Enter');
  const panel = page.locator('app-objectives-panel ion-menu');
  await expect(panel).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(panel).toBeHidden();
  await expect(addButton).toBeFocused();
});

test("Keyboard cover: arrow keys and Enter select an option, Escape and the tablet's back button close only dialogs without input, and a held key counts once", async ({
  page,
}) => {
  await signIn(page, ana.username, ana.password);
  const sortOrder = page.getByLabel('Ordenar por');
  const options = page.getByRole('option');
  await sortOrder.focus();
  for (const [lastKey, selected] of [
    ['Escape', 'Fecha'],
    ['Enter', 'Volumen'],
  ]) {
    await page.keyboard.press('Enter');
    await expect(options.filter({ hasText: 'Fecha' })).toBeFocused();
    await page.keyboard.press('ArrowDown');
    await page.keyboard.press(lastKey);
    await expect(options).toHaveCount(0);
    await expect(sortOrder).toHaveText(selected);
  }

  const search = page.getByRole('searchbox');
  await search.fill('Bar');
  await search.press('Escape');
  await expect(search).toHaveValue('');

  const dialogs = page.locator('ion-modal:not(.overlay-hidden)');
  await page.getByRole('button', { name: 'Información' }).first().click();
  await expect(dialogs).toHaveCount(1);
  await page.keyboard.press('Escape');
  await expect(dialogs).toHaveCount(0);

  await openSupport(page);
  await page.getByText('Nueva Solicitud de Soporte').click();
  await expect(dialogs).toHaveCount(1);
  await page.keyboard.press('Escape');
  await expect(dialogs).toHaveCount(0);
  await tapBack(page);

  await openOutlet(page);
  await page.getByText('Agendar visita').click();
  await dialogs.getByLabel('Fecha').click();
  await expect(dialogs).toHaveCount(2);
  await hold(page, 'Escape');
  await expect(dialogs).toHaveCount(1);
  for (const key of ['Escape', 'Shift+Escape', 'Control+Escape']) await page.keyboard.press(key);
  await tapBack(page);
  await page.waitForTimeout(500);
  await dialogs.getByRole('button', { name: 'Cerrar' }).click();
  await expect(dialogs).toHaveCount(0);

  await tapBack(page);
  await openLumaro(page, 'Resegmentar');
  const volume = page.getByLabel('Volumen estimado de').first();
  await volume.click();
  await expect(dialogs.locator('input')).toBeFocused();
  await page.keyboard.type('1234');
  await page.keyboard.press('Enter');
  await expect(dialogs).toHaveCount(0);
  await expect(volume).toHaveText('1.234');
});
