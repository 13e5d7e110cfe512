import { defineConfig } from 'vitest/config';

/** Tests of the simulated org and the tools. Those of the application run through `ng test`. */
export default defineConfig({
  test: {
    include: ['org/**/*.test.ts', 'tools/**/*.test.ts'],
    setupFiles: ['tools/test-clock.ts'],
    // A busy machine must not fail a test: what hangs is found all the same.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    reporters: ['default', ['json', { outputFile: 'dist/tests/org.json' }]],
  },
});
