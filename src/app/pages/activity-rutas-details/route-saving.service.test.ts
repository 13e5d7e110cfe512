/*
 * Runs the saving of routes against a simulated org whose answers can be delayed, dropped or lost.
 * The tests edit the route object that `open` returns, call `save`, and then compare that object
 * with what the org has stored. They cover conflicting hours, new routes whose response never
 * arrived, unsaved changes shared between editor pages, and three ways in which the org can treat
 * stored lines. A second tablet is imitated by changing the org's data without going through
 * `RouteSavingService`.
 */
import { TestBed } from '@angular/core/testing';
import { demoUsers } from '../../../../org/data/organisation';
import type { Rule } from '../../../../org/steering';
import { useOrg } from '../../../testing/org';
import { unsavedInput } from '../../../testing/pending';
import { lineOf, type Ruta, type RutaPdv } from '../../models/route';
import { UserDataService } from '../../services/data/user-data.service';
import { Stores } from '../../services/screen/stores';
import { WeeklyRoutesService } from '../../services/visits/weekly-routes.service';
import { hasAllIds } from './route-rules';
import { RouteSavingService } from './route-saving.service';

/**
 * Lets the read before the request succeed and then expires, so that the rules after it apply to
 * the read that follows the request. In the interrupted save, `RutasPdv` with an "s" matches
 * `getRutasPdv` and `deleteRutasPdv` but not `gestionRutaPdv`, so the save itself still reaches
 * the org.
 */
const firstReadSucceeds = { match: 'getRutasPdv', delay: 1, times: 1 };
/** Responses of the org during a save, which reads the routes before and after its request. */
const answersDuringSave: Record<string, Rule[]> = {
  save: [],
  'unsent save': [{ match: 'gestionRutaPdv', drop: true, times: 1 }],
  // The org saves the route, but Velmo can't find that out.
  'lost save': [
    firstReadSucceeds,
    { match: 'gestionRutaPdv', lose: true, times: 1 },
    { match: 'getRutasPdv', drop: true, times: 1 },
  ],
  // The connection breaks after the org has accepted the save.
  'interrupted save': [firstReadSucceeds, { match: 'RutasPdv', drop: true }],
};

describe('Route line whose hours were changed on two tablets', () => {
  beforeEach(() => void TestBed.configureTestingModule({ providers: [RouteSavingService] }));
  const org = useOrg();
  const readStoredLine = async () =>
    (await TestBed.inject(WeeklyRoutesService).read())[0].rutasPdv[0];

  // A conflict needs exactly one hour field that the user left alone and that has changed in the
  // org. In the third case the user changed the end, and the start is the same in the org, so the
  // user's end simply wins. In the fourth the user set both hours, and in the last one neither, so
  // no start and end of different people are mixed.
  it.each([
    ['horaInicio', { horaFin: '13:00' }, true],
    ['horaFin', { horaInicio: '08:00' }, true],
    ['horaFin', { horaFin: '13:00' }, false],
    ['horaFin', { horaInicio: '12:00', horaFin: '13:00' }, false],
    ['horaFin', { dia: '5' }, false],
  ] as const)(
    'asks the user to check the hours only if one tablet changed the start and the other the end (changed on the other tablet: %s, changed by the user: %j, asks: %s)',
    async (remoteField, changes, isRejected) => {
      const service = TestBed.inject(RouteSavingService);
      const [{ idRuta }] = await TestBed.inject(WeeklyRoutesService).read();
      const ruta = service.open(idRuta);
      const [line] = ruta.rutasPdv;
      // A copy is needed because the test and the service both write into `line`.
      const previousLine = { ...line };
      const remoteTime = remoteField === 'horaInicio' ? '12:30' : '09:10';
      const change = { [`Velmo_fld_${remoteField}__c`]: `${remoteTime}:00.000Z` };
      await org.client.steer({ changes: { Velmo_obj_rutaPdv__c: change } });
      // Forgets the requests made so far, so that `org.writes()` below lists only what the save
      // sends.
      await org.client.clearRequests();

      Object.assign(line, changes);
      const saveResult = service.save(ruta);
      if (!isRejected) {
        await saveResult;
        // `changes` is spread last: if both tablets changed the same field, the user's value is
        // expected.
        expect(await readStoredLine()).toEqual({
          ...previousLine,
          [remoteField]: remoteTime,
          ...changes,
        });
        return;
      }
      await expect(saveResult).rejects.toThrow('Otra persona ha cambiado las horas');
      // The conflict must be found before anything is sent, or the org would already have the
      // mixed hours.
      expect(await org.writes()).toEqual([]);
      // The line now has the hours that are stored in the org. The user can save these hours, or repeat their
      // own change.
      expect(line).toEqual({ ...previousLine, [remoteField]: remoteTime });
      // The same change is accepted now, because the rejected save has also put the org's hours
      // into the original route. The field that the user leaves alone no longer differs from the
      // org.
      Object.assign(line, changes);
      await service.save(ruta);
      expect(await readStoredLine()).toMatchObject({ [remoteField]: remoteTime, ...changes });
    },
  );
});

describe('New route whose response was lost', () => {
  beforeEach(() => void TestBed.configureTestingModule({ providers: [RouteSavingService] }));
  const org = useOrg();
  let ruta: Ruta;

  // Also waits for the IDs, since a save can finish before they are known.
  const save = async () => {
    const service = TestBed.inject(RouteSavingService);
    await service.save(ruta);
    await service.waitForIds();
  };
  // Searches by name because the route may not have an ID yet. Returning a list also reveals a
  // route that was created twice.
  const routesWithSameName = async () =>
    (await TestBed.inject(WeeklyRoutesService).read()).filter(
      ({ nombreRuta }) => nombreRuta === ruta.nombreRuta,
    );
  /**
   * Makes the org save the route, but lose the response. The request that checks whether the route was saved
   * fails as well.
   */
  const loseResponse = () => org.client.steer({ answers: answersDuringSave['lost save'] });

  // Leaves every test with a route that the org has stored while the editor only saw an error. The
  // lines take over content but no IDs from an existing route, so they count as new.
  beforeEach(async () => {
    const [{ rutasPdv }] = await TestBed.inject(WeeklyRoutesService).read();
    ruta = Object.assign(TestBed.inject(RouteSavingService).open(''), {
      nombreRuta: 'Feria',
      rutasPdv: rutasPdv.map(({ pdv, dia, horaInicio, horaFin }) => ({
        ...lineOf(),
        ...{ pdv, dia, horaInicio, horaFin },
      })),
    });
    await loseResponse();
    await expect(save()).rejects.toThrow();
  });

  it('is not created again, but updated with the changes that the user has made since', async () => {
    ruta.rutasPdv[0].dia = '5';
    ruta.rutasPdv.splice(1, 1);
    await save();
    // Comparing with the whole `ruta` proves two things: there is one such route in the org, and
    // its IDs have been copied into the editor's object.
    expect(await routesWithSameName()).toEqual([ruta]);

    // The route now has an ID, and the user adds a line. The response to this is lost as well. The next save
    // must change the added line and not add it again.
    ruta.rutasPdv.push({ ...ruta.rutasPdv[0], idRutaPdv: '', dia: '4' });
    await loseResponse();
    await expect(save()).rejects.toThrow();
    // The org has stored this line with day 4. Looking for its current content among the stored
    // lines would therefore not find it.
    ruta.rutasPdv.at(-1)!.dia = '3';
    ruta.rutasPdv.shift();
    await save();
    expect(await routesWithSameName()).toEqual([ruta]);
  });

  it('gets its previous hours back if the user undoes a change of the hours, even if the response to this change was lost as well', async () => {
    await save();
    const [line] = ruta.rutasPdv;
    const { horaFin } = line;
    line.horaFin = '23:50';
    await loseResponse();
    await expect(save()).rejects.toThrow();
    // The line is now the same as after the last confirmed save, although the org has 23:50. A
    // comparison with that older version alone would find nothing to send.
    line.horaFin = horaFin;
    await save();
    expect(await routesWithSameName()).toEqual([ruta]);
    expect(ruta.rutasPdv[0].horaFin).toBe(horaFin);
  });

  it('does not replace an equal route that was created on another tablet', async () => {
    const [{ username, password }] = demoUsers;
    await org.client.signIn(username, password);
    const { userId } = TestBed.inject(UserDataService);
    // Sends the same content directly to the org, which then has two equal routes: this one and
    // the one from the lost response. Both must still be there after the save.
    await org.client.send('POST', `/services/apexrest/gestionRutaPdv/${userId}`, { body: ruta });
    await save();
    expect(await routesWithSameName()).toHaveLength(2);
  });
});

describe('Unsaved changes to a route', () => {
  const org = useOrg();
  /** Opens a route in a new editor page. Each editor page has its own service. */
  const openPage = (id: string) => {
    // `TestBed.inject` would return the same instance every time. Calling the constructor gives
    // each page its own, and the context is what permits `inject` during construction.
    const service = TestBed.runInInjectionContext(() => new RouteSavingService());
    return { service, ruta: service.open(id) };
  };

  it('are kept until the user saves or discards them, or until the route is deleted', async () => {
    const routes = TestBed.inject(WeeklyRoutesService);
    const [{ idRuta, descrip, nombreRuta }] = await routes.read();
    // Merely opening a route must not count as a change.
    openPage(idRuta);
    expect(unsavedInput()).toEqual([]);
    openPage(idRuta).ruta.descrip = 'Solo en abril';
    openPage('').ruta.nombreRuta = 'Feria';
    expect(unsavedInput()).toMatchObject([
      { object: 'Ruta', name: nombreRuta, operation: 'Modificar' },
      { object: 'Ruta', name: 'Feria', operation: 'Crear' },
    ]);

    // This page is opened before another page discards the new route. Its `reopen` must then
    // return an empty route and not bring back the discarded name.
    const hidden = openPage('');
    openPage('').service.discard();
    expect(openPage('').ruta.nombreRuta).toBe('');
    expect(hidden.service.reopen().nombreRuta).toBe('');
    const { service, ruta } = openPage(idRuta);
    expect(ruta.descrip).toBe('Solo en abril');
    await service.save(ruta);
    expect(unsavedInput()).toEqual([]);
    // The saved text is now the basis for comparison, so returning to the first description is a
    // change again.
    ruta.descrip = descrip;
    expect(unsavedInput()).toHaveLength(1);
    await routes.deleteRoute(idRuta);
    expect(unsavedInput()).toEqual([]);
  });

  it('are saved before the IDs of a new route are known', async () => {
    const [{ rutasPdv }] = await TestBed.inject(WeeklyRoutesService).read();
    const { service, ruta } = openPage('');
    const lines = rutasPdv.map((line) => ({ ...line, idRutaPdv: '' }));
    Object.assign(ruta, { nombreRuta: 'Feria', rutasPdv: lines });
    // The read before the request is quick, but later ones take longer. This leaves a period in
    // which the save has finished and the IDs are still unknown.
    await org.client.steer({
      answers: [
        { match: 'getRutasPdv', delay: 1, times: 1 },
        { match: 'getRutasPdv', delay: 300 },
      ],
    });
    await service.save(ruta);
    expect([ruta.idRuta, unsavedInput()]).toEqual(['', []]);
    await service.waitForIds();
    expect(hasAllIds(ruta)).toBe(true);
    expect(unsavedInput()).toEqual([]);
  });

  it('become a new route if the user makes them after the route was deleted', async () => {
    const routes = TestBed.inject(WeeklyRoutesService);
    const [{ idRuta }] = await routes.read();
    const { service } = openPage(idRuta);
    await routes.deleteRoute(idRuta);
    // The page still belongs to the deleted route. What the user types after `reopen` is kept as a
    // new route, which the next page opened without an ID shows.
    service.reopen().nombreRuta = 'Feria';
    expect(openPage('').ruta.nombreRuta).toBe('Feria');
  });

  it('create a new route only once if the user leaves the editor during the save and reopens it', async () => {
    const routes = TestBed.inject(WeeklyRoutesService);
    const [{ rutasPdv }, ...others] = await routes.read();
    const first = openPage('');
    const lines = rutasPdv.map((line) => ({ ...line, idRutaPdv: '' }));
    Object.assign(first.ruta, { nombreRuta: 'Feria', rutasPdv: lines });
    // The delay keeps the first save running while the second page is opened and changed.
    await org.answer('gestionRutaPdv', { delay: 300 });
    const saving = first.service.save(first.ruta);
    const second = openPage('');
    second.ruta.descrip = 'Solo en abril';
    await Promise.all([saving, second.service.save(second.ruta)]);
    // `others` leaves out the first route, so there were `others.length + 1` routes before, and
    // exactly one may be added.
    expect(await routes.read()).toHaveLength(others.length + 2);
    expect(openPage('').ruta.nombreRuta).toBe('');
  });
});

// Runs the same scenarios for each way in which the org can treat stored lines. Lines missing in
// the request may survive, and all lines may come back with new IDs, so the tests must not rely on
// an ID staying the same.
describe.each(['delete', 'keep', 'recreate'] as const)(
  'Route whose stored lines the org treats in this way when it is saved: %s',
  (routeLines) => {
    beforeEach(() => void TestBed.configureTestingModule({ providers: [RouteSavingService] }));
    const org = useOrg();
    let service: RouteSavingService;
    let ruta: Ruta;

    const readStoredRoute = async () => {
      const routes = await TestBed.inject(WeeklyRoutesService).read();
      return routes.find(({ idRuta }) => idRuta === ruta.idRuta)!;
    };
    // Leaves out IDs and sorts the result, because the org may assign new IDs and return the lines
    // in another order.
    const linesOf = ({ rutasPdv }: Ruta) =>
      rutasPdv.map(({ pdv, dia, horaInicio }) => [pdv, dia, horaInicio].join()).sort();
    const save = async () => {
      await service.save(ruta);
      await TestBed.inject(Stores).waitForSaves();
    };
    // Checks the org, the editor and the unsaved changes together: a save is complete only if both
    // sides have the same lines and nothing is left to save.
    const expectLines = async (expectedLines: string[]) => {
      expect(linesOf(await readStoredRoute())).toEqual(expectedLines);
      expect(linesOf(ruta)).toEqual(expectedLines);
      expect(unsavedInput()).toEqual([]);
    };
    /** Saves the route. Expects that the org and the editor then have the lines that the user has seen. */
    const saveAndCheck = async () => {
      // Must be read before saving, because the save can change the lines of `ruta` itself.
      const expectedLines = linesOf(ruta);
      await save();
      await expectLines(expectedLines);
    };
    /** Saves the org's current version of the route on another tablet, after `change` has changed it. */
    const saveOnOtherTablet = async (change: (lines: Ruta['rutasPdv']) => void) => {
      const { username, password } = demoUsers[0];
      await org.client.signIn(username, password);
      // Starts from the org's current version, since the request replaces the whole route. The
      // editor's `ruta` learns nothing of this until its next save.
      const route = await readStoredRoute();
      change(route.rutasPdv);
      const { userId } = TestBed.inject(UserDataService);
      await org.client.send('POST', `/services/apexrest/gestionRutaPdv/${userId}`, { body: route });
    };

    beforeEach(async () => {
      await org.client.steer({ routeLines });
      service = TestBed.inject(RouteSavingService);
      const [{ idRuta }] = await TestBed.inject(WeeklyRoutesService).read();
      ruta = service.open(idRuta);
    });

    it('has exactly the lines of the editor after each save', async () => {
      const [removedLine] = ruta.rutasPdv.splice(1, 1);
      ruta.rutasPdv[0].dia = '5';
      ruta.rutasPdv.push({ ...removedLine, idRutaPdv: '', dia: '4' });
      await saveAndCheck();
      // Changes a line that the first save has just added. This works only if that save has given
      // it the right ID; otherwise the org could end up with both versions.
      ruta.rutasPdv[0].dia = '3';
      ruta.rutasPdv.at(-1)!.dia = '2';
      await saveAndCheck();
    });

    it('has exactly the lines of the editor if the response was lost, even if Velmo can only check this at the next save', async () => {
      ruta.rutasPdv[0].dia = '5';
      ruta.rutasPdv.splice(1, 1);
      // Only the response to the save is lost. The read after it still works and shows that the
      // route was stored, so this save succeeds.
      await org.client.steer({ answers: [{ match: 'gestionRutaPdv', lose: true, times: 1 }] });
      await saveAndCheck();

      ruta.rutasPdv[0].dia = '4';
      ruta.rutasPdv.splice(1, 1);
      await org.client.steer({ answers: answersDuringSave['lost save'] });
      await expect(save()).rejects.toThrow();
      // Day 4 is already stored, but the editor could not confirm it. The next save has to find
      // that out and still replace it with day 3.
      ruta.rutasPdv[0].dia = '3';
      await saveAndCheck();
    });

    it('combines the changes of two tablets', async () => {
      // Cloned because the save changes the lines in place. The third line is skipped, as the user
      // removes it below.
      const [first, second, , fourth] = structuredClone(ruta.rutasPdv);
      const addedLine = { ...second, idRutaPdv: '', dia: '5', horaInicio: '07:00' };
      await saveOnOtherTablet((lines) => {
        lines[1].dia = '5';
        lines.push(addedLine);
      });
      ruta.rutasPdv[0].dia = '3';
      ruta.rutasPdv.splice(2, 1);
      await save();
      const lines = [{ ...first, dia: '3' }, { ...second, dia: '5' }, fourth, addedLine];
      await expectLines(linesOf({ ...ruta, rutasPdv: lines }));
    });

    // Only registered for `keep`, where a line missing in the request stays in the org and its
    // removal depends on the `deleteRutasPdv` request that is refused here.
    if (routeLines === 'keep')
      it('loses a removed line at the next save if the org has first refused to delete it, and the user is told', async () => {
        const body = { codigoRespuesta: 'KO', mensajeRespuesta: 'Ruta en uso' };
        await org.answer('deleteRutasPdv', { body });
        ruta.rutasPdv.splice(1, 1);
        await save();
        expect(org.shownMessages).toEqual([
          expect.stringMatching(/guárdela de nuevo\.\nRuta en uso$/),
        ]);
        expect(unsavedInput()).toMatchObject([{ object: 'Ruta', operation: 'Modificar' }]);
        await org.client.steer({ answers: [] });
        await saveAndCheck();
      });

    it('loses a line that was deleted on the other tablet, even if the org had rejected an earlier save', async () => {
      await saveOnOtherTablet((lines) => (lines[1].dia = '5'));
      ruta.rutasPdv[0].dia = '3';
      await org.answer('gestionRutaPdv', { body: { codigoRespuesta: 'KO' }, times: 1 });
      await expect(save()).rejects.toThrow();
      const isOnFriday = ({ dia }: RutaPdv) => dia === '5';
      // Relies on the rejected save having already merged the other tablet's day 5 into `ruta`,
      // which makes the line recognisable by its day.
      const otherLines = ruta.rutasPdv.filter((line) => !isOnFriday(line));
      const expectedLines = linesOf({ ...ruta, rutasPdv: otherLines });
      // Reads the ID from the org again, because an earlier save may have replaced it.
      const { idRutaPdv } = (await readStoredRoute()).rutasPdv.find(isOnFriday)!;
      await TestBed.inject(WeeklyRoutesService).deleteLine(idRutaPdv);
      await save();
      await expectLines(expectedLines);
    });

    // The numbers say which line a step is about: 1 to 4 belong to the route, and 5 to another one. "move"
    // changes the start time of the line, and "elsewhere" means on the other tablet.
    it.each([
      'remove 1, save, move 2 elsewhere, move 3, save',
      'remove 1, lost save, save',
      'remove 1, interrupted save, save',
      'remove 1, add 1, lost save, move 2 elsewhere, save',
      'add 5, lost save, remove 5, move 2 elsewhere, save',
      'add 5, save, move 5, save',
      'move 1, unsent save, move 2 elsewhere, save',
    ])('has the lines that the users of two tablets want after these steps: %s', async (steps) => {
      const routes = await TestBed.inject(WeeklyRoutesService).read();
      // Flattens the lines of all routes, so number 5 is the first line of the next route. The
      // clone keeps the content of lines that a later step removes.
      const originalLines = structuredClone(routes.flatMap(({ rutasPdv }) => rutasPdv));
      const expectedLines = structuredClone(ruta.rutasPdv);
      for (const [index, step] of steps.split(', ').entries()) {
        if (step in answersDuringSave) {
          // Replaces the rules of the previous step. A plain `save` has an empty list and so
          // restores normal answers.
          await org.client.steer({ answers: answersDuringSave[step] });
          // Some of these saves are meant to fail. An unexpected failure of the last one still
          // shows in the comparison at the end.
          await save().catch(() => undefined);
          continue;
        }
        const [action, number, isElsewhere] = step.split(' ');
        const line = originalLines[Number(number) - 1];
        const change = (lines: RutaPdv[]) => {
          const position = lines.findIndex(({ pdv }) => pdv === line.pdv);
          if (action === 'add') lines.push({ ...line, idRutaPdv: '' });
          else if (action === 'remove') lines.splice(position, 1);
          else lines[position].horaInicio = `08:0${index}`;
        };
        // Applies each step to the expected lines as well, no matter which tablet makes it. The
        // result is what both users want together.
        change(expectedLines);
        if (isElsewhere) await saveOnOtherTablet(change);
        else change(ruta.rutasPdv);
      }
      await expectLines(linesOf({ ...ruta, rutasPdv: expectedLines }));
    });

    it('loses a line that the user deletes, even after it was saved on another tablet', async () => {
      const [, line] = ruta.rutasPdv;
      // Saves the route unchanged. If the org recreates lines, the ID that the editor holds for
      // `line` is outdated afterwards, and the deletion must still reach the right line.
      await saveOnOtherTablet(() => undefined);
      await service.deleteLine(line);
      ruta.rutasPdv.splice(1, 1);
      await expectLines(linesOf(ruta));
    });
  },
);
