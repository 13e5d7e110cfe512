/** Before each file of unit tests. */
import { TestBed } from '@angular/core/testing';
import '../../tools/test-clock';

// A busy machine must not fail a test: what hangs is found all the same.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

// Test files share a process and its globals. Unlike `afterEach`, this also runs after a failed `afterEach`.
beforeEach(({ onTestFinished }) =>
  onTestFinished(() => {
    TestBed.resetTestingModule();
    vi.useRealTimers();
    vi.unstubAllEnvs();
    vi.unstubAllGlobals();
  }),
);
