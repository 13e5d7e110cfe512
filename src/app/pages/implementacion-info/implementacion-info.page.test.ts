import { TestBed } from '@angular/core/testing';
import { failures, useOrg } from '../../../testing/org';
import { button, provideAddress, render, waitForText, tap } from '../../../testing/screen';
import { HttpService } from '../../services/org/http.service';
import { PicklistsService } from '../../services/org/picklists.service';
import { ConnectionStatusEnum, NetworkService } from '../../services/screen/network.service';
import { ImplementacionInfoPage } from './implementacion-info.page';

const implementations = 'Velmo_obj_implementacion__c';
const materials = 'Velmo_obj_cupoSolicitadoEnImplementacion__c';

describe('Page of an installation', () => {
  let id = '';
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideAddress(() => ({ id }))] }));
  const org = useOrg();

  /**
   * Opens the page of the installation with the order number `order`. Before that, saves `changes` to the
   * installation in the org. The connection breaks during each request that contains the text `cutOff`.
   */
  async function open(order: string, changes = {}, cutOff?: string) {
    await org.download();
    await TestBed.inject(PicklistsService).download(implementations);
    const all = await org.client.records(implementations);
    const implementation = all.find(
      ({ Velmo_fld_codigoPedido__c }) => Velmo_fld_codigoPedido__c === order,
    );
    id = implementation ? String(implementation['Id']) : order;
    if (implementation)
      await TestBed.inject(HttpService).updateRecord(`${implementations}/${id}`, changes);
    if (cutOff) await org.answer(cutOff, failures['cut off']);
    const fixture = render(ImplementacionInfoPage);
    const screen = fixture.nativeElement as HTMLElement;
    return {
      screen,
      fields: () =>
        Object.fromEntries(
          [...screen.querySelectorAll('dl')].map((field) =>
            [...field.children].map(({ textContent }) => textContent),
          ),
        ) as Record<string, string>,
      /** Returns the lines of both tables: the requested stickers and the requested bottles. */
      requested: () =>
        [...screen.querySelectorAll('.table :is(header, tr)')].map((line) =>
          [...line.children].map(({ textContent }) => textContent).join(' '),
        ),
    };
  }

  it('shows the current data from the org, with the amount that will be sent of each sticker, and the requested amount of each bottle', async () => {
    const rows = await org.client.records(materials);
    const differing = rows.map((row) => ({ ...row, Velmo_fld_cupoAEnviar__c: 9 }));
    const other = { ...differing[0], Id: 'other', Velmo_fld_tipoDeMaterial__c: 'Nevera' };
    await org.client.steer({ records: { [materials]: [...differing, other] } });
    const page = await open('P-102', { Velmo_fld_cupoSolicitado__c: 7, Velmo_fld_estado__c: '2' });
    await vi.waitFor(() => expect(page.fields()['CUPO SOLICITADO']).toBe('7'));
    expect(page.requested()).toEqual([
      'Pegatinas solicitadas Unidades: 3',
      'Pegatina Lumbre 9',
      // The heading of the table with the bottles shows how many bottles come with each requested unit of the
      // promotional sheet.
      'Complementos solicitados Unidades: 2',
      'Botella Vedra Mayor 3',
      'Copa Korvane 3',
    ]);
    expect(page.fields()).toMatchObject({
      'PLAN DE ACTIVACIÓN': 'Terraza de verano',
      'TELÉFONO DE CONTACTO': expect.stringMatching(/^6/),
      ESTADO: 'En curso',
      'ESTADO DE ENTREGA': 'Entregada',
      'FECHA REAL DE ENTREGA': expect.stringMatching(/^\d\d\/\d\d\/\d{4}$/),
    });
    expect(org.loadingTexts).toEqual(['Cargando datos adicionales']);
  });

  it('hides the contact and the delivery data if the promotional sheet needs no service order', async () => {
    const page = await open('P-108');
    await waitForText(page.screen, 'Complementos solicitados');
    expect(Object.keys(page.fields())).toEqual([
      'PLAN DE ACTIVACIÓN',
      'CUPO SOLICITADO',
      'ESTADO',
      'OBSERVACIONES',
    ]);
  });

  it.each([
    [materials, 0],
    ['VELMO_obj_implementacion__c', 5],
  ])(
    'shows the data that is already on the tablet, and a button to try again, if the query for %s fails',
    async (query, lines) => {
      const page = await open('P-101', { Velmo_fld_cupoSolicitado__c: 7 }, query);
      await waitForText(page.screen, 'No se han podido descargar todos los datos');
      expect([page.fields()['CUPO SOLICITADO'], page.requested().length]).toEqual(['2', lines]);
      expect(org.shownMessages).toEqual([expect.stringContaining('consultar la implementación')]);
      await org.client.steer({ answers: [] });
      tap(page.screen, 'Volver a intentarlo');
      await vi.waitFor(() => expect(page.fields()['CUPO SOLICITADO']).toBe('7'));
      expect([page.requested().length, button(page.screen, 'Volver a intentarlo')]).toEqual([
        5,
        undefined,
      ]);
    },
  );

  it('shows the data that is already on the tablet if there is no connection', async () => {
    TestBed.inject(NetworkService).networkStatus = ConnectionStatusEnum.Offline;
    const page = await open('P-101');
    await waitForText(page.screen, 'No se han podido descargar todos los datos');
    expect(page.fields()['CUPO SOLICITADO']).toBe('2');
    expect(org.shownMessages).toEqual([expect.stringContaining('necesita conexión a Internet')]);
    expect(org.loadingTexts).toEqual([]);
  });

  it('shows a notice if the org does not have the installation', async () => {
    const page = await open('nowhere');
    await waitForText(page.screen, 'No se encuentra la implementación');
    expect(button(page.screen, 'Volver a intentarlo')).toBeUndefined();
  });
});
