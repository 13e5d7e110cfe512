/** Runs before each file of unit tests. */
import { TestBed } from '@angular/core/testing';
import '../../tools/test-clock';

// Long timeouts, so that a busy machine doesn't fail a test. A test that hangs still fails.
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
