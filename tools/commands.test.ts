/*
 * Runs the npm commands as child processes, and judges them by their exit code, their output and
 * the files or servers they leave. Tests that could damage a project work in a temporary copy,
 * which `copyCommands` makes and removes. The tests that really compile the application run in the
 * developer's folder, but write to `dist/tests`. For the sign-in, one such build is served by a
 * local org and opened in Chromium, also with a simulated tablet around it. Paths are relative, so
 * the tests have to be started in the root folder of the project.
 */
import { spawn } from 'node:child_process';
import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { createServer, type AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { chromium, type Browser, type Page } from '@playwright/test';
import { afterAll, beforeAll, describe, expect, it, onTestFinished } from 'vitest';
import { openVisit } from '../e2e/calendar';
import { OrgClient } from '../org/client';
import { demoUsers } from '../org/data/organisation';
import { OrgServer } from '../org/server';
import { demoClient } from '../src/environments/demo-client';
import { findChromium } from './chromium.mjs';
import { shiftClock } from './test-clock';

/**
 * The child gets PATH and the given variables, but nothing else from the developer's environment.
 * Otherwise, a `VELMO_` variable set on this machine could hide a missing setting. A command that
 * needs more, such as HOME for npm, has to be given it.
 */
function start(program: string, args: string[], env: NodeJS.ProcessEnv = {}) {
  const child = spawn(program, args, { env: { PATH: process.env['PATH'], ...env } });
  let output = '';
  child.stdout.on('data', (text) => (output += text));
  child.stderr.on('data', (text) => (output += text));
  // Waits for `close` instead of `exit`, because `close` comes after both output streams have
  // ended. So the output is complete once `ended` resolves. The value is null if a signal has
  // ended the process.
  const ended = new Promise<number | null>((resolve) => child.on('close', resolve));
  // `output` is a function, because the text still grows while the process runs. Tests can poll
  // it.
  return { child, ended, output: () => output };
}

/** Starts a server on a port that is not in use. */
async function listenOnFreePort() {
  // Port 0 lets the system choose. The server is still listening when this function returns, so
  // the caller has to close it: at once to use the port, or later to keep the port occupied.
  const server = createServer();
  await new Promise<void>((resolve) => server.listen(0, resolve));
  return { server, port: (server.address() as AddressInfo).port };
}

/**
 * Copies the npm commands to another folder, so that a test doesn't change the developer's own project. Adds the
 * given files, and returns the folder.
 */
function copyCommands(files: Record<string, string> = {}): string {
  const folder = mkdtempSync(join(tmpdir(), 'velmo-'));
  // Has to be registered while a test runs. Where a test has linked `node_modules` into the
  // folder, this removes the link, and not the packages behind it.
  onTestFinished(() => rmSync(folder, { recursive: true }));
  for (const name of ['tools', 'package.json', 'package-lock.json', 'capacitor.config.json'])
    cpSync(name, join(folder, name), { recursive: true });
  // Written after the copying, so a given file replaces a copied one with the same name, for
  // example `capacitor.config.json`.
  for (const [name, text] of Object.entries(files)) {
    mkdirSync(dirname(join(folder, name)), { recursive: true });
    writeFileSync(join(folder, name), text);
  }
  return folder;
}

/**
 * Runs `npm run build` with all required settings, and returns the folder of the built application. Never run it
 * twice at the same time, because the second build would replace the settings of the first.
 */
async function buildApplication(
  output: string,
  defaultValue: (variable: string) => string,
  settings: Record<string, string>,
): Promise<string> {
  // The pattern wants the colon directly after the name, so optional fields, written with `?:`,
  // don't match. A field `sfUrl` becomes `VELMO_SF_URL`, by the same rule as in `tools/build.mjs`.
  const source = readFileSync('src/environments/settings.ts', 'utf8');
  const requiredVariables = [...source.matchAll(/^ {2}(\w+): /gm)].map(
    ([, name]) => `VELMO_${name.replace(/[A-Z]/g, '_$&').toUpperCase()}`,
  );
  // The given settings come last, so they win over the default values. With `--output-path`, the
  // build script also leaves `dist/tablet` alone.
  const command = start(
    'node',
    // Write to another folder, so that the test doesn't replace the developer's own build.
    ['tools/build.mjs', '--output-path', output],
    {
      ...Object.fromEntries(requiredVariables.map((name) => [name, defaultValue(name)])),
      ...settings,
    },
  );
  expect(await command.ended, command.output()).toBe(0);
  return join(output, 'browser');
}

// The copy needs no packages, because the build script checks the settings before it installs
// anything. The blank client ID counts as missing, since values are trimmed first.
it('npm run build: says which settings are missing or wrong, and removes the previous build', async () => {
  const settings = 'src/environments/settings.ts';
  const folder = copyCommands({
    [settings]: readFileSync(settings, 'utf8'),
    'dist/tablet/index.html': 'sandbox',
  });
  const build = start('node', [join(folder, 'tools/build.mjs')], {
    VELMO_PRODUCTION: 'yes',
    VELMO_SF_URL: 'https://login.example',
    VELMO_SF_CLIENT_ID: ' ',
    VELMO_API_URL: 'http://localhost.example/services/',
    VELMO_FILE_DOWNLOAD_URL: 'htps://files.example/',
    VELMO_DOCUMENT_URL: 'https://documents.example/services',
    VELMO_SELL_IN_URL: 'reports/1',
    VELMO_SELL_OUT_URL: 'http://reports.example/2',
    VELMO_MAP_PICTURE_URL: './assets/map.png',
  });
  expect(await build.ended).toBe(1);
  const [missing, ...errors] = build.output().trim().split('\n');
  expect(missing).toMatch(
    /^Missing in the environment: VELMO_SF_CLIENT_ID, VELMO_RECORD_PAGE_URL, /,
  );
  expect(errors).toEqual([
    'VELMO_PRODUCTION has to be true or false.',
    'VELMO_SF_URL has to end in /services/oauth2/token.',
    'VELMO_API_URL has to start with https://.',
    'VELMO_FILE_DOWNLOAD_URL has to start with https://.',
    'VELMO_DOCUMENT_URL must not have a path after the host.',
    'VELMO_SELL_IN_URL has to be a complete address, starting with https://.',
  ]);
  // The script deletes the old build before it looks at the settings, so the folder is gone
  // although this build never started.
  expect(existsSync(join(folder, 'dist/tablet'))).toBe(false);
});

// The default value ends in a slash and a blank. The blank goes everywhere, but the slash stays in
// settings without a rule about their last character, such as `VELMO_SELL_IN_URL`. The record page
// gains a slash, and the API address loses its own.
it('npm run build: works without the optional settings, and corrects blanks and slashes at the end of the others', async () => {
  const folder = await buildApplication(
    'dist/tests/tablet',
    (name) => `https://${name}.example/ `,
    {
      VELMO_PRODUCTION: 'TRUE',
      VELMO_SF_URL: 'https://login.example/services/oauth2/token/',
      VELMO_API_URL: 'https://api.example/services/ ',
      VELMO_RECORD_PAGE_URL: 'https://records.example',
      VELMO_MAP_PICTURE_URL: './assets/icon/powerBI.png',
    },
  );
  // Joins all scripts, because the test can't know into which of them the bundler puts the
  // settings.
  const code = readdirSync(folder)
    .filter((name) => name.endsWith('.js'))
    .map((name) => readFileSync(join(folder, name), 'utf8'))
    .join('');
  // The quotes on both sides matter: without them, an address with a superfluous slash or blank at
  // its end would be found too.
  for (const address of [
    'https://login.example/services/oauth2/token',
    'https://api.example/services',
    'https://records.example/',
    'https://VELMO_SELL_IN_URL.example/',
    './assets/icon/powerBI.png',
  ])
    expect(code).toMatch(new RegExp(`["'\`]${address}["'\`]`));
}, 120_000);

describe('npm run build without a client secret', () => {
  const [ana] = demoUsers;
  const app = 'dist/tests/sign-in-page';
  let server: OrgServer;
  let org: OrgClient;
  let browser: Browser;

  beforeAll(async () => {
    // The server has to start before the build, because its origin, including the port, becomes
    // part of the built code. The folder it is given is filled by the build afterwards.
    server = await OrgServer.start({ app: join(app, 'browser') });
    org = new OrgClient(server);
    await buildApplication(app, () => server.origin, {
      VELMO_PRODUCTION: 'false',
      VELMO_SF_URL: `${server.origin}/services/oauth2/token`,
      VELMO_SF_CLIENT_ID: demoClient.id,
      VELMO_API_URL: `${server.origin}/services`,
    });
    browser = await chromium.launch({ executablePath: findChromium() });
  }, 120_000);
  afterAll(async () => {
    // The browser is undefined if the build has failed. The server still has to be stopped then.
    await browser?.close();
    await server.stop();
  });

  // Each call makes a new context with its own storage, so no test finds the session or the notes
  // of another. The clock is shifted before the application's own scripts run.
  const openVelmo = async () => {
    const context = await browser.newContext({ baseURL: server.origin, locale: 'es-ES' });
    await context.addInitScript(shiftClock, clockOffset ?? 0);
    return context.newPage();
  };
  const fillIn = async (signInPage: Page, password: string) => {
    await signInPage.getByLabel('Nombre de usuario').fill(ana.username);
    await signInPage.getByLabel('Contraseña').fill(password);
    await signInPage.getByRole('button').click();
  };
  const loginButton = (page: Page) => page.getByRole('button', { name: 'Login' });
  const openSignInPage = async (page: Page) => {
    // Starts to wait for the popup before the click. The other way round, the event could pass
    // unnoticed.
    const [signInPage] = await Promise.all([page.waitForEvent('popup'), loginButton(page).click()]);
    return signInPage;
  };

  it('lets users sign in on the org’s own page, and keeps unsaved text if their session expires', async () => {
    const page = await openVelmo();
    const noteForm = page.locator('add-notas-modal');
    const openNote = async () => {
      await openVisit(page);
      await page.getByText('Notas de la visita', { exact: true }).click();
      await page.getByRole('button', { name: 'Añadir Nota' }).click();
    };
    await page.goto('/');
    const firstPage = await openSignInPage(page);
    // The wrong password leaves the org's page open, so the second attempt uses the same popup.
    await fillIn(firstPage, 'wrong');
    await firstPage.getByText('Compruebe su nombre de usuario y su contraseña').waitFor();
    await fillIn(firstPage, ana.password);
    await openNote();
    expect(firstPage.isClosed()).toBe(true);

    // From here on, the org refuses the token that the application still holds. Saving the note
    // therefore fails, and its text must survive until the next sign-in.
    await org.steer({ revokeTokens: true });
    await noteForm.getByLabel('Descripción').fill('Rotura de grifo');
    await noteForm.getByText('Añadir Nota').last().click();
    await page.getByText('Lo que está pendiente de sincronizar se conserva').waitFor();
    // Trigger the click without a tap, because the error message can cover the button.
    await page.getByRole('button', { name: 'Iniciar sesión' }).dispatchEvent('click');

    await loginButton(page).waitFor();
    // Without a connection, the button has to show a message instead of opening the org's page.
    // `openSignInPage` is therefore used only after the connection is back.
    await page.context().setOffline(true);
    await loginButton(page).click();
    await page.getByText('No tiene conexión online').waitFor();
    await page.context().setOffline(false);
    await fillIn(await openSignInPage(page), ana.password);
    await openNote();
    // The form was opened anew after the second sign-in, so the text can only come from what the
    // application has kept.
    expect(await noteForm.getByLabel('Descripción').inputValue()).toBe('Rotura de grifo');
  });

  it.each([
    { tablet: 'Android', system: 'android', steps: ['sign-in'] },
    { tablet: 'Android after a restart', system: 'android', isClosed: true, steps: ['sign-in'] },
    { tablet: 'iPadOS', system: 'ios', steps: ['Browser.close', 'sign-in'] },
  ])('lets the org’s page return to Velmo on $tablet', async ({ system, isClosed, steps }) => {
    const page = await openVelmo();
    // Records the order of the steps, and not just their presence, because on iPadOS the browser
    // has to be closed before the token is requested.
    const actualSteps: string[] = [];
    page.on('request', (request) => {
      if (request.url().endsWith('/token')) actualSteps.push('sign-in');
    });
    const errorMessages: string[] = [];
    // A dialog blocks the page until it is answered. The messages are collected, so that the test
    // can demand at the end that there were none.
    page.on('dialog', (dialog) => {
      errorMessages.push(dialog.message());
      void dialog.dismiss();
    });
    let openedAddress = '';
    // Tablets keep the address with which another application has opened Velmo for the first listener. At the
    // first start, it is the refusal of an earlier sign-in.
    let keptAddress = 'example.korvane.velmo://login?error=access_denied';
    // Plays the native side. It runs in the test's process, so it can change the variables above,
    // and it stays available to the page after a reload.
    await page.exposeFunction('callPlugin', async (method: string, options?: { url: string }) => {
      if (method === 'Browser.open') openedAddress = options!.url;
      if (method === 'Browser.close') {
        if (!openedAddress) throw new Error('No active window to close!');
        // The page takes a moment to close.
        await new Promise((resolve) => setTimeout(resolve, 500));
        // Recorded only after the delay. If the application didn't wait for the page to close,
        // `sign-in` would come first in the list, and the comparison would fail.
        actualSteps.push(method);
      }
      // One answer serves all methods: `getInfo` needs the ID, and the listener needs the address.
      return { id: 'example.korvane.velmo', url: keptAddress };
    });
    // Runs again at every navigation, so the application also finds a tablet after the simulated
    // restart.
    await page.addInitScript(simulateTablet, system);
    await page.goto('/');
    // Wait until Velmo has ignored the old address. After a tap, it would show that refusal.
    await expect.poll(() => page.evaluate(`'returnToVelmo' in globalThis`)).toBe(true);
    await loginButton(page).click();
    await expect.poll(() => openedAddress).toContain('&prompt=login');
    // Leaving the page drops all variables of the application, as when the system ends it in the
    // background. What it has put in the browser's storage remains.
    if (isClosed) await page.goto('about:blank');

    const signInPage = await page.context().newPage();
    await signInPage.goto(openedAddress);
    // The browser can't follow a redirect to the application's own scheme, so the test reads the
    // address from the response and delivers it itself.
    const [redirect] = await Promise.all([
      signInPage.waitForResponse((response) => response.status() === 302),
      fillIn(signInPage, ana.password),
    ]);
    const returnAddress = (await redirect.headerValue('Location'))!;
    expect(returnAddress).toMatch(/^example\.korvane\.velmo:\/\/login\?/);
    // Forgets what happened before the return, so that only the steps after it are compared.
    actualSteps.length = 0;
    keptAddress = returnAddress;
    // A restarted application gets the address from its first listener, through `keptAddress`. A
    // running one gets it as an event.
    if (isClosed) await page.goto('/');
    else await page.evaluate(`returnToVelmo({ url: ${JSON.stringify(returnAddress)} })`);
    await page.locator('app-account-card').first().waitFor();
    expect(actualSteps).toEqual(steps);
    expect(errorMessages).toEqual([]);
  });
});

/**
 * Simulates the native part of the application on a tablet, as far as the sign-in needs it. All other plug-ins
 * work as in a browser.
 */
function simulateTablet(system: string): void {
  // Playwright sends the text of this function to the browser, so it can't use imports or
  // variables of this module. It finds `callPlugin` among the page's globals.
  const { callPlugin } = globalThis as unknown as {
    callPlugin: (method: string, options?: unknown) => Promise<{ url: string }>;
  };
  // Capacitor passes methods of the type `promise` to `nativePromise`. `addListener` is declared
  // without a type, so that it goes to `nativeCallback`.
  const methods = (...names: string[]) => names.map((name) => ({ name, rtype: 'promise' }));
  // Has to exist before Capacitor loads, because Capacitor extends an existing global object and
  // reads the plug-ins from its headers.
  Object.assign(globalThis, {
    CapacitorCustomPlatform: { name: system },
    Capacitor: {
      PluginHeaders: [
        { name: 'App', methods: [...methods('getInfo'), { name: 'addListener' }] },
        { name: 'Browser', methods: methods('open', 'close') },
        {
          name: 'SecureStorage',
          methods: methods('internalClearItemsWithPrefix', 'internalSetItem', 'internalGetItem'),
        },
      ],
      // Joins both names, so that the test sees a call such as `Browser.close`.
      nativePromise: (plugin: string, method: string, options: unknown) =>
        callPlugin(`${plugin}.${method}`, options),
      nativeCallback: async (
        _plugin: string,
        _method: string,
        { eventName }: { eventName: string },
        listener: (event: { url: string }) => Promise<void>,
      ) => {
        if (eventName !== 'appUrlOpen') return;
        // Delivers the kept address first, and publishes `returnToVelmo` only when the listener
        // has dealt with it. The test relies on this order: once the global exists, the old
        // address is done with.
        await listener(await callPlugin('App.addListener'));
        Object.assign(globalThis, { returnToVelmo: listener });
      },
    },
  });
}

it.each([
  {
    system: 'android',
    page: 'app/src/main/assets/public/index.html',
    expectedTexts: {
      'app/src/main/AndroidManifest.xml': [
        'android:dataExtractionRules="@xml/data_extraction_rules"',
        'android:scheme="${applicationId}"',
      ],
      'app/src/main/res/xml/data_extraction_rules.xml': '<device-transfer>',
      'app/src/main/res/values/styles.xml': '@drawable/splash',
      'app/src/main/java/es/cervezas/velmo/MainActivity.java': 'EdgeToEdge.enable(this)',
    },
    settings: 'app/build.gradle',
  },
  {
    system: 'ios',
    page: 'App/App/public/index.html',
    expectedTexts: {
      'App/App/Info.plist': [
        '<key>NSCameraUsageDescription</key>',
        '<key>CFBundleURLSchemes</key>',
      ],
      'App/App/AppDelegate.swift': 'isExcludedFromBackup = true',
      'App/App.xcodeproj/project.pbxproj': 'PrivacyInfo.xcprivacy in Resources */,',
      'App/App/Assets.xcassets/Splash.imageset/Contents.json': 'splash.png',
    },
    settings: 'App/App.xcodeproj/project.pbxproj',
  },
])(
  'npm run $system: updates the existing project with each new build, and keeps customer data out of backups',
  async ({ system, page, expectedTexts, settings }) => {
    const folder = copyCommands();
    // Companies use their own application ID.
    const config = join(folder, 'capacitor.config.json');
    const text = readFileSync(config, 'utf8');
    writeFileSync(config, text.replace('example.korvane.velmo', 'es.cervezas.velmo'));
    // Links the installed packages instead of installing them again in every copy.
    symlinkSync(join(process.cwd(), 'node_modules'), join(folder, 'node_modules'));
    mkdirSync(join(folder, 'dist/tablet'), { recursive: true });
    const read = (file: string) => readFileSync(join(folder, system, file), 'utf8');
    // The first round creates the project, and the second one updates it.
    for (const build of ['first', 'second']) {
      writeFileSync(join(folder, 'dist/tablet/index.html'), build);
      const command = start('node', [join(folder, 'tools/native.mjs'), system]);
      expect(await command.ended, command.output()).toBe(0);
      expect(read(page)).toBe(build);
      // Splitting at a text that occurs once gives two parts. A change that is missing gives one
      // part, and one that the second round has made again gives three.
      for (const [file, texts] of Object.entries(expectedTexts))
        for (const text of [texts].flat()) expect(read(file).split(text), file).toHaveLength(2);
      // Matches both `versionCode 123` of Gradle and `PROJECT_VERSION = 123` of Xcode.
      const [, number] = /(?:versionCode|PROJECT_VERSION =) (\d+)/.exec(read(settings))!;
      // Each update needs a higher build number than the one before, so the command uses the current time in
      // minutes. Without the command, the number would always be 1, Capacitor's default.
      expect(Number(number)).toBeGreaterThan((Date.now() - clockOffset! - 3_600_000) / 60_000);
    }

    // The command doesn't replace another application. The project for iPads has two IDs, one for debug builds and
    // one for releases.
    const otherId = read(settings).replace(/es\.cervezas\.velmo(?!.*es\.cervezas)/s, 'es.otra');
    // Only the last ID in the file has changed. In the project for iPads, the other one still
    // fits, so comparing a single ID would not be enough.
    writeFileSync(join(folder, system, settings), otherId);
    const command = start('node', [join(folder, 'tools/native.mjs'), system]);
    expect(await command.ended).toBe(1);
    expect(command.output()).toBe(
      `${system}/${settings} has the ID es.otra, but capacitor.config.json has es.cervezas.velmo. Change one of them.\n`,
    );
  },
  60_000,
);

// The defaults below describe a project that can be updated, and each case spoils one thing: the
// SDK version, the name of the variables file, the ID, or the folder of the web files.
it.each([
  { problem: 'is too old', sdkVersion: 35 },
  { problem: 'is incomplete', variables: 'other.gradle' },
  { problem: 'is incomplete', id: 'com.getcapacitor.app' },
  { problem: 'could not be updated', webDir: 'missing' },
])(
  'npm run android: keeps the existing project with its signing key if it $problem',
  async ({
    problem,
    variables = 'variables.gradle',
    sdkVersion = 36,
    id = 'example.korvane.velmo',
    webDir = 'dist/tablet',
  }) => {
    const folder = copyCommands({
      'capacitor.config.json': `{ "appId": "example.korvane.velmo", "webDir": "${webDir}" }`,
      'dist/tablet/index.html': '',
      [`android/${variables}`]: `targetSdkVersion = ${sdkVersion}`,
      'android/app/build.gradle': `applicationId "${id}"`,
      'android/signing.jks': 'key',
    });
    symlinkSync(join(process.cwd(), 'node_modules'), join(folder, 'node_modules'));
    const command = start('node', [join(folder, 'tools/native.mjs'), 'android']);
    expect(await command.ended).toBe(1);
    expect(command.output()).toContain(`The project in android/ ${problem}.`);
    // A lost signing key can't be made again from the sources, so the command must not delete and
    // recreate the project after any of these failures.
    expect(existsSync(join(folder, 'android/signing.jks'))).toBe(true);
  },
);

it('npm run android: removes a new project if it is interrupted', async () => {
  const folder = copyCommands({ 'dist/tablet/index.html': '' });
  symlinkSync(join(process.cwd(), 'node_modules'), join(folder, 'node_modules'));
  const command = start('node', [join(folder, 'tools/native.mjs'), 'android']);
  const project = join(folder, 'android');
  // Looks every 5 ms, so that the signal arrives while the command is still filling the new
  // folder.
  await expect.poll(() => existsSync(project), { interval: 5 }).toBe(true);
  command.child.kill('SIGINT');
  // The command tidies up before it ends, so the folder may only be checked after that.
  await command.ended;
  expect(existsSync(project)).toBe(false);
}, 40_000);

it('All commands: install the packages again if they were copied from another system', async () => {
  // esbuild has a separate package for each system, for example `linux-x64`, so this folder shows
  // for which system the packages were installed.
  const packages = `node_modules/@esbuild/${process.platform}-${process.arch}`;
  // Stands in for npm: it creates only that folder, and needs neither a network nor much time.
  const npm = `require('node:fs').mkdirSync('${packages}', { recursive: true })`;
  const folder = copyCommands({ 'npm.cjs': npm });
  const hasInstalled = async () => {
    const command = start('node', [join(folder, 'tools/native.mjs'), 'android'], {
      npm_execpath: join(folder, 'npm.cjs'),
    });
    // Both runs with and without an installation end here, because the copy has no built
    // application. The message proves that the command got past the installation.
    expect(await command.ended).toBe(1);
    expect(command.output()).toContain('Build the application first');
    return command.output().includes('Installing packages');
  };
  // The second call starts after the first has ended, and finds the folder that the first one has
  // made.
  expect([await hasInstalled(), await hasInstalled()]).toEqual([true, false]);
  renameSync(join(folder, packages), join(folder, 'node_modules/@esbuild/other-system'));
  expect(await hasInstalled()).toBe(true);
});

it('npm start: prints a single line if another program uses the port', async () => {
  const { port, server } = await listenOnFreePort();
  // Starts the script without npm, which would add lines of its own. The pattern covers the whole
  // output, and its dot matches no line break, so a second line would fail.
  const velmo = start('node', ['tools/start.mjs'], { PORT: `${port}` });
  expect(await velmo.ended).toBe(1);
  expect(velmo.output()).toMatch(new RegExp(`^Port ${port} is taken\\..*\\n$`));
  server.close();
});

// npm can react to SIGTERM and pass it on, but SIGKILL ends it at once. The other processes then
// have to notice by themselves that npm is gone.
it.each(['SIGTERM', 'SIGKILL'] as const)(
  'npm start: all processes end if npm is ended with %s',
  async (signal) => {
    const { port, server } = await listenOnFreePort();
    // The port has to be released before Velmo can use it.
    await new Promise((resolve) => server.close(resolve));
    const velmo = start('npm', ['start'], { PORT: `${port}`, HOME: process.env['HOME'] });
    const isReachable = () =>
      fetch(`http://localhost:${port}`).then(
        ({ ok }) => ok,
        () => false,
      );
    await expect.poll(velmo.output, { timeout: 60_000 }).toContain(`http://localhost:${port}`);
    expect(await isReachable()).toBe(true);
    // The signal goes to npm alone, and not to the processes it has started.
    velmo.child.kill(signal);
    await expect.poll(isReachable).toBe(false);
  },
  90_000,
);

it('npm run bench: prints all ten comparisons and a wait on a slow line if it is started with --trial', async () => {
  const bench = start('npm', ['run', 'bench', '--', '--trial'], { HOME: process.env['HOME'] });
  expect(await bench.ended, bench.output()).toBe(0);
  // Counts the rows by their form, for example `:    300 kB = 0.95`. A value that isn't a number,
  // such as NaN, doesn't match. The limits aren't checked, because times depend on the machine.
  expect(bench.output().match(/: +\d+ (ms|MB|kB) = \d+\.\d\d/g)).toHaveLength(10);
  expect(bench.output()).toMatch(/drop a card on the agenda .*\(requests in a row: 2\)/);
}, 240_000);
