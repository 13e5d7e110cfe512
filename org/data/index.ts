import type { Org } from '../org';
import { makeAlerts } from './alerts';
import { makeCampaigns } from './campaigns';
import { makeCatalogue } from './catalogue';
import { makeOrganisation, makePeople } from './organisation';
import { makeOutlets } from './outlets';
import { makeProgramme } from './programme';
import { makeRoutes } from './routes';
import { Seed } from './seed';
import { makeSupport } from './support';
import { makeRequestedMaterials, makeTrade } from './trade';
import { makeVisits } from './visits';

/** Number of records of each kind in a sales territory. */
export interface Territory {
  outlets: number;
  distributors: number;
  visits: number;
  objectives: number;
  results: number;
  alerts: number;
}

/**
 * Initial data of the simulated org: the usual demo data, almost no data, or demo data with the given number
 * of accounts.
 */
export type Data = 'demo' | 'empty' | number;

const demo: Territory = {
  outlets: 300,
  distributors: 12,
  visits: 480,
  objectives: 500,
  results: 260,
  alerts: 60,
};

/** Returns how many records of each kind a sales territory with this number of accounts has. */
const territoryOf = (accounts: number): Territory => ({
  outlets: accounts - Math.ceil(accounts / 100),
  distributors: Math.ceil(accounts / 100),
  visits: accounts,
  objectives: accounts,
  results: accounts,
  alerts: Math.floor(accounts / 2),
});

/**
 * Fills the simulated org with the demo data of one sales territory. The data is the same at every start,
 * except that its dates are relative to the current day. An empty org only gets the records that the
 * application can't work without: profiles, roles, record types and metadata.
 */
export function fill(org: Org, data: Data, origin: string): void {
  const seed = new Seed(org.records);
  makeOrganisation(seed);
  if (data === 'empty') return;

  const size = data === 'demo' ? demo : territoryOf(data);
  const people = makePeople(seed, org.users, origin);
  const places = makeOutlets(seed, people, size);
  makeVisits(seed, people, places, size);
  makeCampaigns(seed);
  makeRoutes(seed, people, places);
  makeAlerts(seed, people, places, size);
  const products = makeProgramme(seed, people, places);
  const implementations = makeTrade(seed, people, places, products);
  makeSupport(seed, people, places);
  makeCatalogue(seed, origin);
  makeRequestedMaterials(seed, implementations);
}
