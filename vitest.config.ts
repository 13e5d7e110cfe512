import { defineConfig } from 'vitest/config';

/**
 * Settings for the tests of the simulated org and the tools. The application's unit tests run with `ng test`.
 */
export default defineConfig({
  test: {
    include: ['org/**/*.test.ts', 'tools/**/*.test.ts'],
    setupFiles: ['tools/test-clock.ts'],
    // Use long timeouts, so that tests don't fail on a busy machine. A test that never ends still fails.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 30_000 } },
    reporters: ['default', ['json', { outputFile: 'dist/tests/org.json' }]],
  },
});
