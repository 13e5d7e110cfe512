import { TestBed } from '@angular/core/testing';
import { useOrg } from '../../testing/org';
import { Stores } from './data/stores';
import { WeeklyRoutesService } from './weekly-routes.service';

describe('the weekly routes', () => {
  const org = useOrg();

  it('that arrive for a user who has left are not there for the next', async () => {
    const routes = TestBed.inject(WeeklyRoutesService);
    const [{ idRuta }] = await routes.read();
    expect(routes.find(idRuta)?.idRuta).toBe(idRuta);

    await org.answer('getRutasPdv', { delay: 200 });
    const reading = routes.read();
    TestBed.inject(Stores).clearAll();
    await reading;
    expect(routes.find(idRuta)).toBeUndefined();
  });
});
