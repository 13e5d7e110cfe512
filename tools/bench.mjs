/**
 * `npm run bench`: compares how long a sales manager waits on a tablet with many accounts and with few. Then
 * measures the waits on a slow line. To change the two numbers of accounts, add them to the command, the
 * larger one first. `--trial` only checks that the benchmark works: it uses few accounts, a browser at full
 * speed, and only one action on the slow line.
 */
import { app, build, checkNode, fail, install } from './project.mjs';
import { findChromium } from './chromium.mjs';

const isTrial = process.argv.includes('--trial');
const accountCounts = isTrial ? [150, 150] : process.argv.slice(2).map(Number);
const [large, small] = accountCounts.length ? accountCounts : [10_000, 1000];
if (!(small >= 150 && large >= 150)) fail('Usage: npm run bench [-- LARGE SMALL], from 150 on.');

checkNode();
await install();
if (!findChromium()) fail('Chromium is missing. Install it, or name one in CHROMIUM.');
const { code, output } = await build();
if (code) fail(`${output}\nVelmo could not be built.`);

const { tsImport } = await import('tsx/esm/api');
const { OrgServer } = await tsImport('../org/server.ts', import.meta.url);
const { OrgClient } = await tsImport('../org/client.ts', import.meta.url);
const { demoUsers } = await tsImport('../org/data/organisation.ts', import.meta.url);
const { prepare } = await tsImport('../e2e/fixtures.ts', import.meta.url);
const { actions, measureAction } = await tsImport('../e2e/slow-line.ts', import.meta.url);
const { signInCode } = await import('./bench/sign-in-code.mjs');
const { Tablet } = await import('./bench/tablet.mjs');
const workingDay = await import('./bench/working-day.mjs');

const [user] = demoUsers;
const server = await OrgServer.start({ app });
const org = new OrgClient(server);

/** Measures a sales manager's day with the given number of accounts. */
async function measureDay(accounts) {
  console.log(`Working with ${accounts} accounts…`);
  await org.steer({ data: accounts });
  const tablet = await Tablet.start(server.origin, isTrial);
  const { time, requests } = await workingDay.signIn(tablet, user);
  await tablet.page.waitForLoadState('networkidle');
  const memory = await tablet.memory();
  const accountTimes = await workingDay.findAccounts(tablet);
  const alerts = await workingDay.readAlerts(tablet);
  const agendaTimes = await workingDay.planWeek(tablet);
  await tablet.stop();

  const browser = await Tablet.start(server.origin, isTrial);
  const downloaded = await workingDay.download(browser, requests);
  await browser.stop();
  return { signIn: time, memory, ...accountTimes, alerts, ...agendaTimes, downloaded };
}

/**
 * Measures an action on a slow line. Uses a browser at full speed, so that only the requests take time.
 */
async function measureSlowLine(action) {
  await org.steer({ data: 'demo' });
  const tablet = await Tablet.start(server.origin, true);
  await prepare(tablet.page.context());
  const waits = await measureAction(tablet.page, org, action);
  await tablet.stop();
  return waits;
}

const smallResults = await measureDay(small);
const largeResults = isTrial ? smallResults : await measureDay(large);
console.log('Working on a slow line…');
const slowActions = [];
for (const action of Object.keys(actions).slice(0, isTrial ? 1 : undefined))
  slowActions.push([action, await measureSlowLine(action)]);
await server.stop();

const [ms, kB, MB] = [
  [1, 'ms'],
  [1000, 'kB'],
  [1_000_000, 'MB'],
];
const compareTimes = (name) => [largeResults[name], smallResults[name], ms];
const rows = [
  // Allow the sign-in twice the time of the downloads alone, because it has to fetch the user's profile
  // first, and then converts the downloaded rows to records.
  ['sign-in, against the bare download', 2, largeResults.signIn, largeResults.downloaded.time, ms],
  ['a letter in the search', 2, ...compareTimes('letter')],
  ['opening and applying the filter', 3, ...compareTimes('filter')],
  ['sorting by name', 3, ...compareTimes('sort')],
  ['opening an account', 1.3, ...compareTimes('account')],
  ['opening the alerts', 1.3, ...compareTimes('alerts')],
  ['moving the agenda by a week', 1.3, ...compareTimes('week')],
  ['opening a visit', 1.3, ...compareTimes('visit')],
  [
    'memory, against the downloaded texts',
    3,
    largeResults.memory,
    largeResults.downloaded.size,
    MB,
  ],
  ['code of the sign-in page, compressed', 1, signInCode(app), 300_000, kB],
];
console.log(`
On a tablet, ${large} accounts against ${small}:

${rows
  .map(([label, limit, value, baseline, [unit, name]]) => {
    const [figure, baselineFigure] = [value, baseline].map((size) =>
      `${Math.round(size / unit)}`.padStart(7),
    );
    const ratio = value / baseline;
    const verdict = ratio > limit ? `  over ${limit.toFixed(1)}` : '';
    return `  ${label.padEnd(38)}${figure} :${baselineFigure} ${name} = ${ratio.toFixed(2)}${verdict}`;
  })
  .join('\n')}`);

console.log(`
If every response of the org takes 1 second, the user can go on after:

${slowActions
  .map(([action, waits]) => {
    const seconds = waits.map((wait) => wait.seconds.toFixed(1)).join(' + ');
    const requests = waits.map((wait) => wait.requests).join(' + ');
    const { targets } = actions[action];
    // Compare the requests with the target, because the seconds also depend on this machine.
    const isOver = waits.some((wait, index) => wait.requests > targets[index]);
    const verdict = isOver ? `  over ${targets.join(' + ')}` : '';
    return `  ${action.padEnd(38)}${seconds.padStart(9)} s  (requests in a row: ${requests})${verdict}`;
  })
  .join('\n')}`);
