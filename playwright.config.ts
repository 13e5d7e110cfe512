import { availableParallelism } from 'node:os';
import { defineConfig } from '@playwright/test';
import { findHeadlessShell } from './tools/chromium.mjs';
import './tools/test-clock';

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './tools/build-for-tests.mjs',
  testMatch: '**/*.test.ts',
  outputDir: 'dist/tests/browser',
  fullyParallel: true,
  // Use fewer workers than there are cores, because each worker runs a browser and a simulated org. Don't pass
  // Playwright a percentage, because it would also count cores that it may not use, for example in a container.
  workers: Math.max(1, Math.floor(availableParallelism() * 0.75)),
  // Allow each test three minutes, because the sign-in takes long on a busy machine.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  // On a busy machine, a test can fail by chance. `npm test` names the tests that only passed the second time.
  retries: 1,
  forbidOnly: !!process.env['CI'],
  reporter: [['list'], ['json', { outputFile: 'dist/tests/browser.json' }]],
  use: {
    viewport: { width: 1280, height: 800 },
    locale: 'es-ES',
    timezoneId: 'Europe/Madrid',
    hasTouch: true,
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: findHeadlessShell() },
  },
});
