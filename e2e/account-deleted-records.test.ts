import type { Page } from '@playwright/test';
import { openVisit } from './calendar';
import { expect, go, signIn, test } from './fixtures';
import { openComments, openData } from './saves/account';
import { openPlan, openPlans } from './saves/action-plans';
import { ana } from './saves/save';
import { openConditions } from './saves/trade-conditions';
import { openPotentials } from './saves/volumes';

const fill = (field: string, value: string) => (page: Page) =>
  page.getByLabel(field, { exact: true }).fill(value);

const records = [
  {
    label: 'contact',
    object: 'Contact',
    openList: (page: Page) => openData(page, 'Contactos'),
    /** Label of the button that opens a record's form. Each row of the list has such a button. */
    button: /^Editar /,
    form: 'crear-contacto-modal',
    change: fill('Teléfono 5', '600'),
  },
  {
    label: 'action plan',
    object: 'Velmo_obj_planDeAccion__c',
    openList: openPlans,
    button: /^Abrir /,
    form: 'page-account-action-plan-details',
    change: fill('Descripción', 'Terraza nueva'),
  },
  {
    label: 'follow-up',
    object: 'Seguimiento__c',
    openList: openPlan,
    button: /^Editar seguimiento/,
    form: 'app-modal',
    change: (page: Page) => page.locator('app-modal ion-checkbox').click(),
  },
  {
    label: 'trade condition',
    object: 'Condiciones_comerciales__c',
    openList: openConditions,
    button: /^Abrir /,
    form: 'page-account-trade-conditions-details',
    change: fill('Promoción', 'Seis y una'),
    /**
     * The test taps the last button of the form, unless this text names another one. In the form for trade
     * conditions, the last button also sends an e-mail.
     */
    saveButton: 'Guardar',
  },
  {
    label: 'potential volume',
    object: 'KX_obj_volPotencial__c',
    openList: openPotentials,
    button: /^Editar /,
    form: 'add-potencial-modal',
    change: fill('Volumen Litros/Año', '77,5'),
  },
  {
    label: 'comment',
    object: 'Velmo_obj_comentarioCuenta__c',
    openList: openComments,
    button: /^editar comentario/,
    form: 'crear-comentario-modal',
    change: fill('Descripción', 'Lunes'),
  },
];

for (const { label, object, openList, button, form, change, saveButton } of records)
  test(`If a colleague has deleted the ${label} that the user is editing, the save closes the form, removes the ${label} from the list and leaves no unsaved changes`, async ({
    page,
    org,
  }) => {
    const accounts = await org.records('Account');
    const comments = accounts.map(({ Id }) => ({ Velmo_fld_cuenta__c: Id }));
    await org.steer({ records: { Velmo_obj_comentarioCuenta__c: comments } });
    await signIn(page, ana.username, ana.password);
    await openList(page);
    const rows = page.getByLabel(button);
    await expect(rows.first()).toBeVisible();
    const count = await rows.count();
    await rows.first().click();
    await change(page);

    await org.steer({ records: { [object]: [] } });
    const buttons = page.locator(form).locator('ion-button');
    await (saveButton ? buttons.getByText(saveButton, { exact: true }) : buttons.last()).click();
    await expect(page.getByText('Ya no existe: alguien lo ha eliminado.')).toBeVisible();
    const alert = page.locator('ion-alert').getByText('Aceptar');
    if (await alert.count()) await alert.click();
    await expect(page.locator(form)).toHaveCount(0);
    await expect(rows).toHaveCount(count - 1);
    await go(page, '/sincro');
    await expect(page.getByText('NO HAY REGISTROS PENDIENTES DE SINCRONIZAR')).toBeVisible();
  });

test('If the org has merged the account of a visit into another one, its page closes after a change, and the user is asked to sign in again before they can finish the visit', async ({
  page,
  org,
}) => {
  await org.steer({ records: { Velmo_obj_objetivos__c: [] } });
  await signIn(page, ana.username, ana.password);
  await openVisit(page);
  await page.getByText('Ver Cliente').click();
  await page.getByRole('tab', { name: 'Datos y Segmentación', exact: true }).click();
  await org.steer({ records: { Account: [] } });
  await page.getByLabel('Horario').fill('Solo por la noche');
  await page.getByLabel('Horario').blur();
  await expect(page.getByText('Ya no existe: alguien lo ha eliminado.')).toBeVisible();
  await expect(page.locator('page-account-details')).toHaveCount(0);

  await page.getByRole('button', { name: 'Finalizar' }).click();
  await expect(page.locator('ion-alert')).toContainText('Cierre la sesión y vuelva a entrar.');
});
