import { TestBed } from '@angular/core/testing';
import { failures, lostResponse, useOrg } from '../../../../../testing/org';
import { unsavedInput } from '../../../../../testing/pending';
import { button, render, tap } from '../../../../../testing/screen';
import { Account } from '../../../../models/account';
import { SegmentacionDataService } from '../../../../services/data/segmentacion-data.service';
import { failedRequestMessage } from '../../../../services/utils/messages';
import { VisibilidadPicosPage } from './visibilidad-picos.page';

const errorMessageOf = (task: string) => `Error: ${failedRequestMessage(`${task} la visibilidad`)}`;
const saveButton = 'Guardar';
const successMessage =
  'Grabación realizada: La visibilidad se ha grabado correctamente. Puede seguir haciendo modificaciones hasta que finalice la visita';

describe('Brand elements section of the PICOS tab', () => {
  const org = useOrg();
  let page: HTMLElement;
  let close: () => void;

  const element = (Velmo_fld_parametros__c: string, more = {}) => ({
    Velmo_fld_parametros__c,
    ...more,
  });
  /** Lists with two brand elements: the first is present, and nobody has checked the second one yet. */
  const mapaVisibilidad = {
    CALIDAD: [element('Vaso', { Id: 'a0V1', Name: 'V-1', Velmo_fld_activado__c: true })],
    EXPERIENCIA: [element('Copa', { Velmo_fld_obligatorio__c: true })],
    VISIBILIDAD: null,
  };
  const answerWith = (body: object) =>
    org.answer('getVisibilidad', {
      status: 200,
      body: { resp: { codigoRespuesta: '200' }, ...body },
    });

  async function show(Id = 'bar'): Promise<void> {
    const fixture = render(VisibilidadPicosPage, { account: new Account({ Id }) });
    page = fixture.nativeElement as HTMLElement;
    close = () => fixture.destroy();
    await fixture.whenStable();
  }
  const switches = () =>
    [...page.querySelectorAll('button[role=switch]')].map(
      (node) => `${node.textContent.trim()} ${node.ariaChecked}`,
    );
  const canSave = () => !button(page, saveButton)!.disabled;
  const waitForSwitches = (...expected: string[]) =>
    vi.waitFor(() => expect(switches()).toEqual(expected));
  const savedBody = async () => (await org.writes('POST')).at(-1)!.body;

  it('saves all elements, including unchanged ones, and the number of elements that are present', async () => {
    await answerWith({ mapaVisibilidad });
    await show();
    await waitForSwitches('Vaso true', 'Copa false');
    tap(page, saveButton);
    await org.waitForMessages(expect.any(String) as string);
    const { CALIDAD, EXPERIENCIA } = mapaVisibilidad;
    expect(await savedBody()).toEqual({
      listVisibilidad: [...EXPERIENCIA, ...CALIDAD],
      cumplimiento: '1/2',
    });
    tap(page, 'Copa');
    tap(page, 'Vaso');
    await waitForSwitches('Vaso false', 'Copa true');
    tap(page, 'Vaso');
    await waitForSwitches('Vaso true', 'Copa true');
    tap(page, saveButton);
    await vi.waitFor(async () =>
      expect(await savedBody()).toEqual({
        listVisibilidad: [{ ...EXPERIENCIA[0], Velmo_fld_activado__c: true }, ...CALIDAD],
        cumplimiento: '2/2',
      }),
    );
    await vi.waitFor(() => expect(org.shownMessages).toHaveLength(2));
  });

  it('keeps elements marked as present after the org has given them IDs, even if two elements have the same label', async () => {
    /**
     * Returns the lists of brand elements as the org sends them. The elements have no IDs until they were
     * saved for the first time.
     */
    const lists = (isSaved: boolean, ...active: string[]) => {
      const withId = (group: string, label: string) =>
        element(label, {
          ...(isSaved && { Id: `${group} ${label}` }),
          Velmo_fld_activado__c: active.includes(`${group} ${label}`),
        });
      return {
        CALIDAD: [withId('CALIDAD', 'Carta'), withId('CALIDAD', 'Copa')],
        VISIBILIDAD: [withId('VISIBILIDAD', 'Carta')],
      };
    };
    const steer = (mapaVisibilidad: object) =>
      org.client.steer({
        answers: [
          {
            match: 'getVisibilidad',
            status: 200,
            body: { resp: { codigoRespuesta: '200' }, mapaVisibilidad },
          },
          { match: 'postVisibilidad', status: 200, body: { codigoRespuesta: '200' } },
        ],
      });
    await steer(lists(false));
    await show();
    await waitForSwitches('Carta false', 'Copa false', 'Carta false');
    tap(page, 'Carta');
    await waitForSwitches('Carta true', 'Copa false', 'Carta false');
    tap(page, saveButton);
    await org.waitForMessages(successMessage);

    await steer(lists(true, 'CALIDAD Carta'));
    tap(page, 'Copa');
    tap(page, saveButton);
    await org.waitForMessages(successMessage, successMessage);
    await waitForSwitches('Carta true', 'Copa true', 'Carta false');
    const { CALIDAD, VISIBILIDAD } = lists(true, 'CALIDAD Carta', 'CALIDAD Copa');
    expect(await savedBody()).toEqual({
      listVisibilidad: [...CALIDAD, ...VISIBILIDAD],
      cumplimiento: '2/3',
    });
    expect(unsavedInput()).toEqual([]);
  });

  it('does not overwrite the changes of a colleague to elements that the user has not changed', async () => {
    const object = 'Velmo_obj_visibilidad__c';
    const outlets = await org.client.records('Account');
    const { Id } = outlets.find((outlet) => outlet['KX_fld_id__c'] === '500001')!;
    await show(Id as string);
    await vi.waitFor(() => expect(switches()).toContain('Toldo false'));
    tap(page, 'Toldo');
    const rows = await org.client.records(object);
    const isPresent = (row: Record<string, unknown>) =>
      row['Velmo_fld_parametros__c'] === 'Posavasos' || row['Velmo_fld_activado__c'];
    await org.client.steer({
      records: { [object]: rows.map((row) => ({ ...row, Velmo_fld_activado__c: isPresent(row) })) },
    });
    tap(page, saveButton);
    await org.waitForMessages(successMessage);
    expect(switches()).toEqual(expect.arrayContaining(['Toldo true', 'Posavasos true']));
    const active = (await org.client.records(object)).filter((row) => row['Velmo_fld_activado__c']);
    expect(active).toHaveLength(rows.filter(isPresent).length + 1);
  });

  it('keeps unsaved changes until the org has them, even if the user leaves the page', async () => {
    const outlets = await org.client.records('Account');
    const { Id } = outlets.find((outlet) => outlet['KX_fld_id__c'] === '500001')!;
    const isDirty = () => !!unsavedInput().length;
    const isMarked = () => page.textContent.includes('Sin guardar');
    await show(Id as string);
    await vi.waitFor(() => expect(switches()).toHaveLength(14));
    const initialSwitches = switches();
    tap(page, 'Toldo');
    const changedSwitches = initialSwitches.map((text) =>
      text.replace('Toldo false', 'Toldo true'),
    );
    await waitForSwitches(...changedSwitches);
    expect([isDirty(), isMarked()]).toEqual([true, true]);
    tap(page, 'Toldo');
    await waitForSwitches(...initialSwitches);
    expect([isDirty(), isMarked()]).toEqual([false, false]);
    tap(page, 'Toldo');
    await waitForSwitches(...changedSwitches);

    await org.answer('postVisibilidad', failures['cut off']);
    tap(page, saveButton);
    await org.waitForMessages(errorMessageOf('grabar'));
    close();
    await org.client.steer({ answers: [] });
    await show(Id as string);
    await waitForSwitches(...changedSwitches);
    expect([isDirty(), isMarked()]).toEqual([true, true]);

    // The org saves the change, but the response is lost. The next download contains the change, so it no
    // longer counts as unsaved.
    await org.answer('postVisibilidad', lostResponse);
    tap(page, saveButton);
    await org.waitForMessages(errorMessageOf('grabar'), errorMessageOf('grabar'));
    close();
    await org.client.steer({ answers: [] });
    await show(Id as string);
    await waitForSwitches(...changedSwitches);
    expect([isDirty(), isMarked()]).toEqual([false, false]);

    tap(page, 'Toldo');
    await waitForSwitches(...initialSwitches);
    tap(page, saveButton);
    await org.waitForMessages(errorMessageOf('grabar'), errorMessageOf('grabar'), successMessage);
    expect([isDirty(), isMarked()]).toEqual([false, false]);
  });

  it.each([
    [{ resp: { codigoRespuesta: '404', mensajeRespuesta: 'No' } }, 'Error en servicio: No'],
    [{ resp: { codigoRespuesta: '500', mensajeRespuesta: 'No' } }, 'Aviso: No'],
    [{ resp: null, mapaVisibilidad }, errorMessageOf('obtener')],
    [{}, errorMessageOf('obtener')],
  ])('disables the save button until the elements were downloaded: %o', async (body, text) => {
    await answerWith(body);
    await show();
    await org.waitForMessages(text);
    expect(canSave()).toBe(false);

    await answerWith({ mapaVisibilidad: {} });
    tap(page, 'Volver a intentarlo');
    await vi.waitFor(() => expect(canSave()).toBe(true));
  });

  it.each([
    [
      { KX_fld_canal__c: 'CH5', KX_fld_perfil__c: 'MIXTO' },
      ['Perfil Hostelero: MIXTO', 'Canal: Bar'],
    ],
    [{ KX_fld_canal__c: 'CH9' }, ['Canal:']],
    [{}, []],
  ])(
    'shows the profile and the channel of the point of sale, if it has them: %o',
    async (segmentation, expected) => {
      const segmentations = TestBed.inject(SegmentacionDataService);
      segmentations.set([{ KX_fld_pdv__c: 'bar', ...segmentation }]);
      await answerWith({ mapaVisibilidad });
      await show();
      await waitForSwitches('Vaso true', 'Copa false');
      const buttons = [...page.querySelectorAll('header button')];
      expect(buttons.map((node) => node.textContent.trim().split(/\s+/).join(' '))).toEqual(
        expected,
      );
    },
  );
});
