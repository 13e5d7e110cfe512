import type { Page } from '@playwright/test';
import { ana, count, countWhere, openOutlet, type Save } from './save';

/**
 * Opens the first point of sale on the home page, and there one of the tabs with its data, such as its
 * comments.
 */
export async function openData(page: Page, name = 'Datos Generales'): Promise<void> {
  await openOutlet(page);
  for (const tab of ['Datos y Segmentación', name])
    await page.getByRole('tab', { name: tab, exact: true }).click();
}

export const openComments = (page: Page) => openData(page, 'Comentarios');

export const account: Save[] = [
  {
    title: 'Marking an account for removal',
    user: ana,
    open: (page) => openData(page, 'Contactos'),
    save: (page) => page.getByRole('switch', { name: 'Marcado para baja' }).click(),
    request: 'PATCH',
    errorMessage: 'Error en la peticion para guardar los datos de la cuenta',
    successText: 'Datos guardados correctamente',
    countRecords: countWhere('Account', 'KX_fld_bloqueado__c'),
    countChange: 1,
  },
  {
    title: 'Changing the opening hours of an account',
    user: ana,
    open: (page) => openData(page),
    save: async (page) => {
      await page.getByLabel('Horario').fill('Solo por la noche');
      await page.getByLabel('Horario').blur();
    },
    request: 'PATCH',
    errorMessage: 'Error en la peticion para guardar los datos de la cuenta',
    successText: 'Datos guardados correctamente',
    countRecords: countWhere('Account', 'KX_fld_horarioApertura__c', 'Solo por la noche'),
    countChange: 1,
  },
  {
    title: 'Changing the social networks of an account',
    user: ana,
    open: async (page) => {
      await openData(page);
      await page.getByRole('button', { name: 'Añadir web y redes sociales' }).click();
      await page.getByLabel('Twitter').fill('@bar');
    },
    save: (page) => page.getByRole('button', { name: 'Aceptar' }).click(),
    request: 'PATCH',
    errorMessage: 'Error al guardar las redes sociales',
    successText: 'Las redes sociales se han guardado correctamente',
    countRecords: countWhere('Account', 'Velmo_fld_twitter__c'),
    countChange: 1,
  },
  {
    title: 'Changing the front of a point of sale',
    user: ana,
    open: (page) => openData(page),
    save: async (page) => {
      await page.getByRole('button', { name: 'MODIFICAR' }).click();
      await page.getByRole('radio').last().click();
      await page.getByRole('button', { name: 'Aceptar' }).click();
    },
    request: 'PATCH',
    errorMessage: 'Algo ha salido mal durante la modificacion del frente',
    countRecords: countWhere('KX_obj_segmentacion__c', 'Velmo_fld_fechaModificacionFrente__c'),
    countChange: 1,
  },
  {
    title: 'Changing the segmentation of a point of sale',
    user: ana,
    open: (page) => openData(page, 'Segmentación'),
    save: async (page) => {
      await page.getByRole('button', { name: /^Ejecución/ }).click();
      await page.getByRole('option', { selected: false }).click();
    },
    request: 'PATCH',
    errorMessage: 'Error en la peticion para modificar la segmentación',
    countRecords: countWhere('KX_obj_segmentacion__c', 'Velmo_fld_fechaModificacionEjecucion__c'),
    countChange: 1,
  },
  {
    title: 'Changing the preferred distributor of an account',
    user: ana,
    prepare: async (org) => {
      const relations = await org.records('KX_obj_relPdvDis__c');
      const KX_obj_relPdvDis__c = relations.map((relation) => ({
        ...relation,
        KX_fld_preferente__c: false,
      }));
      await org.steer({ records: { KX_obj_relPdvDis__c } });
    },
    open: (page) => openData(page, 'Distribuidores'),
    save: (page) => page.getByRole('checkbox', { name: 'Preferente' }).first().click(),
    request: 'PATCH',
    errorMessage: 'No se ha podido completar lo siguiente: guardar el distribuidor preferente',
    countRecords: countWhere('KX_obj_relPdvDis__c', 'KX_fld_preferente__c'),
    countChange: 1,
  },
  {
    title: 'Deleting a contact',
    user: ana,
    open: (page) => openData(page, 'Contactos'),
    save: async (page) => {
      await page
        .locator('page-account-contacts')
        .getByLabel(/^Eliminar /)
        .first()
        .click();
      await page.locator('ion-alert').getByText('Borrar').click();
    },
    request: 'DELETE /services/data/v53.0/sobjects/Contact',
    errorMessage: 'Error en la peticion para eliminar el contacto',
    countRecords: count('Contact'),
    countChange: -1,
  },
  {
    // Adding a comment isn't tested, because it can create duplicates: the browser repeats the request if the
    // connection is cut, and the org can't recognise the second one as a duplicate.
    title: 'Changing a comment on an account',
    user: ana,
    prepare: async (org) => {
      const accounts = await org.records('Account');
      const comments = accounts.map(({ Id }) => ({ Velmo_fld_cuenta__c: Id }));
      await org.steer({ records: { Velmo_obj_comentarioCuenta__c: comments } });
    },
    open: async (page) => {
      await openComments(page);
      await page.getByLabel('editar comentario 1').click();
      await page.getByLabel('Descripción').fill('Lunes');
    },
    save: (page) => page.locator('crear-comentario-modal ion-button').dblclick(),
    request: 'textoComentario=Lunes',
    errorMessage: 'Algo ha fallado en el servicio para modificar el comentario',
    countRecords: countWhere('Velmo_obj_comentarioCuenta__c', 'Velmo_fld_texto__c', 'Lunes'),
    countChange: 1,
  },
];
