/** Runs before each file of unit tests. */
import { Blob } from 'node:buffer';
import { setMaxListeners } from 'node:events';
import { TestBed } from '@angular/core/testing';
import '../../tools/test-clock';

// Long timeouts, because tests are slow on a busy machine. A test that hangs still fails in the end.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

// Use the Blob of Node.js, because the one of jsdom has no method that reads its content.
globalThis.Blob = Blob as typeof globalThis.Blob;

// Prevent warnings of Node.js about more than ten simultaneous requests, which all listen for the sign-out.
setMaxListeners(0);

// Clean up after each test, because test files share a process and its global variables. `onTestFinished`
// also runs if an `afterEach` has failed.
beforeEach(({ onTestFinished }) =>
  onTestFinished(() => {
    TestBed.resetTestingModule();
    vi.clearAllMocks();
    vi.useRealTimers();
    vi.unstubAllEnvs();
    vi.unstubAllGlobals();
  }),
);

// Unit tests have no layout, so long lists can't find out whether their end is visible. See `scrollToEnd`.
beforeEach(() => {
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe = () => undefined;
      disconnect = () => undefined;
    },
  );
});
