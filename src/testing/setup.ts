/** Before each file of unit tests. */
import '../../tools/test-clock';

// A busy machine must not fail a test: what hangs is found all the same.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

// The files share what is global: a test that breaks off leaves the clock and the environment to nobody.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
  vi.unstubAllGlobals();
});
