import { defineConfig } from 'vitest/config';

/** Tests of the simulated org and the tools. Those of the application run through `ng test`. */
export default defineConfig({
  test: {
    include: ['org/**/*.test.ts', 'tools/**/*.test.ts'],
    reporters: ['default', ['json', { outputFile: 'dist/tests/org.json' }]],
  },
});
