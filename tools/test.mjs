/** `npm test`: runs all checks and tests, and prints how many have passed and failed. */
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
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
const runQuietly =
  (name, ...args) =>
  () =>
    runPackage(name, args, { quiet: true });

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
  step('browser tests', runQuietly('@playwright/test', 'test')),
  step('org tests', runQuietly('vitest', 'run')),
]);

const counts = [
  ...['unit', 'org'].map((name) => {
    const { numPassedTests = 0, numFailedTests = 0 } = report(name);
    return [numPassedTests, numFailedTests];
  }),
  [report('browser').stats?.expected ?? 0, report('browser').stats?.unexpected ?? 0],
];
const [passed, failed] = counts.reduce(([a, b], [c, d]) => [a + c, b + d]);
console.log(`\n${passed} passed, ${failed} failed`);
if (hasFailedStep || failed || !passed) process.exit(1);

function report(name) {
  try {
    return JSON.parse(readFileSync(join(reports, `${name}.json`), 'utf8'));
  } catch {
    return {};
  }
}

async function installChromium() {
  const message =
    'Chromium is missing. Install it (sudo apt-get install chromium), or name one in CHROMIUM.';
  if (process.env.CHROMIUM || process.getuid?.() !== 0) fail(message);
  console.log('Installing Chromium…');
  const installCommand = 'apt-get install -y --no-install-recommends chromium';
  // Install the headless shell, a faster browser for tests, only if the system has a package for it.
  const install = `apt-get update && (${installCommand} chromium-headless-shell || ${installCommand})`;
  const { code, output } = await run('sh', ['-c', install], { quiet: true });
  if (code || !findChromium()) fail(`${output}\n${message}`);
}
