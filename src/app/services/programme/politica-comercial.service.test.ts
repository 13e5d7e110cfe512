/*
 * Checks how policy lines are saved to and read back from the org. Each test reads the policy of
 * one point of sale, sends lines through the service or directly through the test client, and then
 * looks at a second read, the shown messages or the recorded requests. One save method reports
 * failure as `false` plus a message, while the other throws and stays silent. Reading also has a
 * side effect: it removes surplus copies of lines that the service has sent, so the order of saves
 * and reads matters.
 */
import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import { failures, useOrg } from '../../../testing/org';
import { PoliticaComercialSF } from '../../models/policy';
import { Stores } from '../screen/stores';
import { failedRequestMessage } from '../utils/messages';
import { PoliticaComercialService } from './politica-comercial.service';

describe('Commercial policy of a point of sale', () => {
  const org = useOrg();
  let service: PoliticaComercialService;
  let outlet: string;
  const readPolicy = async () => (await service.getPoliticaComercial(outlet))!;

  beforeEach(async () => {
    service = TestBed.inject(PoliticaComercialService);
    const [policy] = await org.client.records('Lum_obj_politicacomercial__c');
    outlet = policy['Lum_fld_pdv__c'] as string;
  });

  it('is saved: new lines get an ID, changed lines are updated, deleted lines are removed', async () => {
    const { lines: previousLines, distribuidores } = await readPolicy();
    // The lines are picked by position: the first must be approved, and the policy must have
    // exactly four lines for the checks at the end to hold.
    const [approved, pending, deleted, changed] = previousLines;
    expect(distribuidores.map(({ value }) => value)).toContain(approved.idDistribuidor);
    const { idProducto, idDistribuidor } = deleted;
    // The new line borrows the product and distributor of the deleted one, because the org rejects
    // lines without a valid product or distributor.
    const added = Object.assign(new PoliticaComercialSF(), { idProducto, idDistribuidor });
    added.bonificacion = 2.5;
    // This changes the objects in `previousLines` themselves, so `changed` can later be compared
    // directly with what the org returns.
    added.estado = changed.estado = '3';
    deleted.estado = '4';

    const lines = [changed, deleted, added];
    expect(await service.guardarListadoPoliticas(outlet, lines, 'Urgente', '1')).toBe(true);
    expect(org.loadingTexts).toEqual(['Descargando Surtido', 'Guardando...']);
    expect(org.shownMessages).toEqual([]);
    // The save must still be the latest request here, so this comes before the policy is read
    // again.
    const [{ body }] = (await org.client.requests()).slice(-1);
    expect(body).toMatchObject({ comentario: 'Urgente', tipo: '1' });

    const { lines: currentLines } = await readPolicy();
    // Without the deleted line, `changed` moves up to third place, and the added line follows as
    // the fourth.
    expect(currentLines.slice(0, 3)).toEqual([approved, pending, changed]);
    expect(currentLines.slice(3)).toEqual([
      expect.objectContaining({ Id: expect.any(String), bonificacion: 2.5, estado: '3' }),
    ]);
  });

  it('has no duplicate lines after the browser has sent a request with new lines twice', async () => {
    const { lines: previousLines } = await readPolicy();
    const { idProducto, idDistribuidor } = previousLines[0];
    const added = Object.assign(new PoliticaComercialSF(), { idProducto, idDistribuidor });
    await service.guardarPoliticasxPdv(outlet, [added]);
    const [{ url, body }] = (await org.client.requests()).slice(-1);
    await org.client.signIn(demoUsers[0].username, demoUsers[0].password);
    await org.client.send('POST', url, { body });
    await org.client.send('POST', url, { body });
    // While this request fails, reading can't remove the surplus copies, so the line saved by the
    // service and the two sent directly all show up: 1 + 2 = 3.
    await org.answer('postPolitica', failures['cut off']);
    expect((await readPolicy()).lines).toHaveLength(previousLines.length + 3);
    await org.client.steer({ answers: [] });
    // Read the policy twice. The first time also deletes the duplicate lines in the org, and the second time
    // shows that they are gone.
    for (let attempt = 0; attempt < 2; attempt++)
      expect((await readPolicy()).lines).toHaveLength(previousLines.length + 1);
    // If somebody adds an equal line later, that line is not a duplicate.
    await org.client.send('POST', url, { body });
    // The earlier cleanup left one copy, and the line sent just now stays as well: 1 + 1 = 2.
    expect((await readPolicy()).lines).toHaveLength(previousLines.length + 2);
  });

  it('keeps a new line if the org lists it twice', async () => {
    const { lines: previousLines } = await readPolicy();
    const { idProducto, idDistribuidor } = previousLines[0];
    const added = Object.assign(new PoliticaComercialSF(), { idProducto, idDistribuidor });
    await service.guardarPoliticasxPdv(outlet, [added]);
    // Both entries are the same record with the same ID. Deleting one as a duplicate would remove
    // the line itself.
    await org.repeatRecords(`getPoliticaComercial/${outlet}`, 'politicasComerciales');
    expect((await readPolicy()).lines).toHaveLength(previousLines.length + 1);
    // With normal answers again, this read shows that the line still exists in the org.
    await org.client.steer({ answers: [] });
    expect((await readPolicy()).lines).toHaveLength(previousLines.length + 1);
  });

  it('keeps equal lines that already existed when the user signed in', async () => {
    const { lines: previousLines } = await readPolicy();
    const { idProducto, idDistribuidor } = previousLines[0];
    const added = Object.assign(new PoliticaComercialSF(), { idProducto, idDistribuidor });
    await service.guardarPoliticasxPdv(outlet, [added]);
    await service.guardarPoliticasxPdv(outlet, [added]);
    // Clearing the stores stands for a new sign-in. The service then no longer knows that it sent
    // these lines, so both stay.
    TestBed.inject(Stores).clearAll();
    expect((await readPolicy()).lines).toHaveLength(previousLines.length + 2);
  });

  it('is saved without a message or a loading indicator if the caller shows its own', async () => {
    const { lines } = await readPolicy();
    // Reading the policy has already added a loading text, which would hide whether the saves add
    // one.
    org.loadingTexts.length = 0;
    await service.guardarPoliticasxPdv(outlet, lines.slice(-1));
    await expect(service.guardarPoliticasxPdv(outlet, lines.slice(0, 1))).rejects.toThrow(
      'La política no se puede cambiar',
    );
    expect([org.shownMessages, org.loadingTexts]).toEqual([[], []]);
  });

  it('is not saved if the org rejects it or cannot be reached, and the user sees why', async () => {
    const { lines } = await readPolicy();
    const lineWithoutProduct = new PoliticaComercialSF();
    const lineWithoutDistributor = Object.assign(new PoliticaComercialSF(), {
      idProducto: lines[0].idProducto,
    });
    // The first line is already approved, so it can't be changed.
    expect(await service.guardarListadoPoliticas(outlet, lines.slice(0, 1), '', '0')).toBe(false);
    expect(await service.guardarListadoPoliticas(outlet, lines.slice(1, 2), '', '1')).toBe(false);
    expect(await service.guardarListadoPoliticas(outlet, [lineWithoutProduct], '', '0')).toBe(
      false,
    );
    expect(await service.guardarListadoPoliticas(outlet, [lineWithoutDistributor], '', '0')).toBe(
      false,
    );
    expect(await service.guardarListadoPoliticas('other', [], '', '0')).toBe(false);
    // This has to come last, because the org's own reasons for rejecting a line can't arrive once
    // the answer is cut off.
    await org.answer('postPoliticaComercial', failures['cut off']);
    expect(await service.guardarListadoPoliticas(outlet, [lineWithoutProduct], '', '0')).toBe(
      false,
    );
    // One message for each of the six failed saves, in the order of the calls.
    expect(org.shownMessages).toEqual([
      'Error en servicio: La política no se puede cambiar',
      'Error en servicio: Falta el comentario',
      'Error en servicio: El producto no existe',
      'Aviso: Falta el distribuidor',
      'Error en servicio: El punto de venta no existe',
      `Error: ${failedRequestMessage('grabar las politicas')}`,
    ]);
  });
});
