/** `npm test`: runs all checks and tests, and prints how many have passed and failed. */
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { stripVTControlCharacters } from 'node:util';
import { findChromium } from './chromium.mjs';
import { build, checkNode, fail, install, root, run, runPackage } from './project.mjs';

checkNode();
await install();
if (!findChromium()) await installChromium();

const reports = join(root, 'dist/tests');
rmSync(reports, { recursive: true, force: true });
mkdirSync(reports, { recursive: true });

let hasFailedStep = false;
async function step(name, work) {
  const start = Date.now();
  const { code, output } = await work();
  console.log(`${code ? '✗' : '✓'} ${name} (${((Date.now() - start) / 1000).toFixed(1)} s)`);
  if (code) {
    hasFailedStep = true;
    console.log(output);
  }
}
// The variable OTHER_FORMS is only for browser tests. Some of the other tests compare whole responses of the org.
const runQuietly =
  (name, ...args) =>
  () =>
    runPackage(name, args, { quiet: true, env: { OTHER_FORMS: '' } });

// Run the steps in two groups, one after the other. Each group keeps all cores busy. If all steps ran at the
// same time, the tests would have to wait too long for each other.
await Promise.all([
  step('unit tests', runQuietly('@angular/cli', 'test', '--watch=false')),
  step('application', build),
  step('types of the org and the tests', runQuietly('typescript', '-p', 'tsconfig.node.json')),
  step(
    'types of the unit tests',
    runQuietly('typescript', '-p', 'src/tsconfig.test.json', '--noEmit'),
  ),
  step('lint', runQuietly('eslint', '.')),
  step('format', runQuietly('prettier', '--check', '.')),
]);
await Promise.all([
  step('browser tests', () =>
    runPackage('@playwright/test', ['test'], { quiet: true, onProgress: countBrowserTests }),
  ),
  step('org tests', runQuietly('vitest', 'run')),
]);

const { stats: { expected = 0, flaky = 0, unexpected = 0 } = {}, suites = [] } = report('browser');
const counts = [
  ...['unit', 'org'].map((name) => {
    const { numPassedTests = 0, numFailedTests = 0 } = report(name);
    return [numPassedTests, numFailedTests];
  }),
  [expected + flaky, unexpected],
];
if (flaky) console.log(`\nOnly passed the second time:\n${flakyTests(suites).join('\n')}`);
const [passed, failed] = counts.reduce(([a, b], [c, d]) => [a + c, b + d]);
console.log(`\n${passed} passed, ${failed} failed`);
if (hasFailedStep || failed || !passed) process.exit(1);

/** Prints how many browser tests have passed so far. `output` has a line for each of them. */
function countBrowserTests(output) {
  const lines = stripVTControlCharacters(output);
  const [total = '?'] = /(?<=^Running )\d+/m.exec(lines) ?? [];
  const passed = lines.match(/^ *(✓|ok) /gm)?.length ?? 0;
  console.log(`  ${passed} of ${total} browser tests have passed`);
}

/** Returns the titles of the browser tests that have failed once, and then passed. */
function flakyTests(suites) {
  return suites.flatMap(({ specs, suites: children = [] }) => [
    ...specs.filter(({ tests }) => tests[0].status === 'flaky').map(({ title }) => title),
    ...flakyTests(children),
  ]);
}

function report(name) {
  try {
    return JSON.parse(readFileSync(join(reports, `${name}.json`), 'utf8'));
  } catch {
    return {};
  }
}

/**
 * Installs the system's package if there is one and the user may install it. Otherwise, downloads the browser
 * that Playwright provides.
 */
async function installChromium() {
  const { CHROMIUM } = process.env;
  if (CHROMIUM) fail(`There is no browser at ${CHROMIUM}. Correct the variable CHROMIUM.`);
  console.log('Installing Chromium…');
  let output = '';
  if (process.getuid?.() === 0) {
    const installCommand = 'apt-get install -y --no-install-recommends chromium';
    const command = `apt-get update && (${installCommand} chromium-headless-shell || ${installCommand})`;
    ({ output } = await run('sh', ['-c', command], { quiet: true }));
  }
  if (!findChromium()) await runPackage('@playwright/test', ['install', 'chromium']);
  if (!findChromium())
    fail(`${output}\nChromium is missing. Install it, or name one in the variable CHROMIUM.`);
}
