import { spawn } from 'node:child_process';
import {
  cpSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { createServer, type AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it } from 'vitest';

function start(program: string, args: string[], env: NodeJS.ProcessEnv = {}) {
  const child = spawn(program, args, { env: { PATH: process.env['PATH'], ...env } });
  let output = '';
  child.stdout.on('data', (text) => (output += text));
  child.stderr.on('data', (text) => (output += text));
  const ended = new Promise<number | null>((resolve) => child.on('close', resolve));
  return { child, ended, output: () => output };
}

/** Starts a server on a port that is not in use. */
async function listenOnFreePort() {
  const server = createServer();
  await new Promise<void>((resolve) => server.listen(0, resolve));
  return { server, port: (server.address() as AddressInfo).port };
}

it('npm run build: says which settings are missing or wrong', async () => {
  const build = start('node', ['tools/build.mjs'], {
    VELMO_PRODUCTION: 'yes',
    VELMO_SF_URL: 'https://login.example',
    VELMO_SF_CLIENT_ID: ' ',
    VELMO_API_URL: 'http://localhost.example/services',
    VELMO_FILE_DOWNLOAD_URL: 'http://localhost:4200',
  });
  expect(await build.ended).toBe(1);
  const [missing, ...errors] = build.output().trim().split('\n');
  expect(missing).toMatch(
    /^Missing in the environment: VELMO_SF_CLIENT_ID, VELMO_SF_CLIENT_SECRET, VELMO_DOCUMENT_URL, /,
  );
  expect(errors).toEqual([
    'VELMO_PRODUCTION has to be true or false.',
    expect.stringMatching(/^VELMO_API_URL has to start with https:/),
  ]);
});

it('npm run build: works without the optional settings, and corrects blanks and slashes at the end of the others', async () => {
  const source = readFileSync('src/environments/settings.ts', 'utf8');
  const requiredVariables = [...source.matchAll(/^ {2}(\w+): /gm)].map(
    ([, name]) => `VELMO_${name.replace(/[A-Z]/g, '_$&').toUpperCase()}`,
  );
  const output = 'dist/tests/tablet';
  const build = start(
    'node',
    // Write to another folder, so that the test doesn't replace the developer's own build.
    ['tools/build.mjs', '--output-path', output],
    {
      ...Object.fromEntries(requiredVariables.map((name) => [name, `https://${name}.example/ `])),
      VELMO_PRODUCTION: 'TRUE',
      VELMO_RECORD_PAGE_URL: 'https://records.example',
      VELMO_MAP_PICTURE_URL: './assets/icon/powerBI.png',
    },
  );
  expect(await build.ended, build.output()).toBe(0);
  const folder = join(output, 'browser');
  const code = readdirSync(folder)
    .filter((name) => name.endsWith('.js'))
    .map((name) => readFileSync(join(folder, name), 'utf8'))
    .join('');
  for (const address of [
    'https://VELMO_API_URL.example',
    'https://records.example/',
    'https://VELMO_SELL_IN_URL.example/',
    './assets/icon/powerBI.png',
  ])
    expect(code).toMatch(new RegExp(`["'\`]${address}["'\`]`));
}, 120_000);

it.each([
  {
    system: 'android',
    page: 'app/src/main/assets/public/index.html',
    expectedTexts: {
      'app/src/main/AndroidManifest.xml':
        'android:dataExtractionRules="@xml/data_extraction_rules"',
      'app/src/main/res/xml/data_extraction_rules.xml': '<device-transfer>',
      'app/src/main/res/values/styles.xml': '@drawable/splash',
      'app/src/main/java/example/korvane/velmo/MainActivity.java': 'EdgeToEdge.enable(this)',
    },
    settings: 'app/build.gradle',
  },
  {
    system: 'ios',
    page: 'App/App/public/index.html',
    expectedTexts: {
      'App/App/Info.plist': '<key>NSCameraUsageDescription</key>',
      'App/App/AppDelegate.swift': 'isExcludedFromBackup = true',
      'App/App.xcodeproj/project.pbxproj': 'PrivacyInfo.xcprivacy in Resources */,',
      'App/App/Assets.xcassets/Splash.imageset/Contents.json': 'splash.png',
    },
    settings: 'App/App.xcodeproj/project.pbxproj',
  },
])(
  'npm run $system: updates the existing project with each new build, and keeps customer data out of backups',
  async ({ system, page, expectedTexts, settings }) => {
    // Work in another folder, so that the test doesn't change the developer's own project.
    const folder = mkdtempSync(join(tmpdir(), 'velmo-'));
    for (const name of ['tools', 'package.json', 'package-lock.json', 'capacitor.config.json'])
      cpSync(name, join(folder, name), { recursive: true });
    symlinkSync(join(process.cwd(), 'node_modules'), join(folder, 'node_modules'));
    mkdirSync(join(folder, 'dist/tablet'), { recursive: true });
    for (const build of ['first', 'second']) {
      writeFileSync(join(folder, 'dist/tablet/index.html'), build);
      const command = start('node', [join(folder, 'tools/native.mjs'), system]);
      expect(await command.ended, command.output()).toBe(0);
      const read = (file: string) => readFileSync(join(folder, system, file), 'utf8');
      expect(read(page)).toBe(build);
      for (const [file, text] of Object.entries(expectedTexts))
        expect(read(file).split(text), file).toHaveLength(2);
      const [, number] = /(?:versionCode|PROJECT_VERSION =) (\d+)/.exec(read(settings))!;
      // Each update needs a higher build number than the one before, so the command uses the current time in
      // minutes. Without the command, the number would always be 1, Capacitor's default.
      expect(Number(number)).toBeGreaterThan((Date.now() - clockOffset! - 3_600_000) / 60_000);
    }
    rmSync(folder, { recursive: true });
  },
  60_000,
);

it.each([
  ['too old', 'variables.gradle'],
  ['incomplete', 'build.gradle'],
])('npm run android: stops if the existing project is %s', async (problem, file) => {
  const folder = mkdtempSync(join(tmpdir(), 'velmo-'));
  cpSync('tools', join(folder, 'tools'), { recursive: true });
  mkdirSync(join(folder, 'android'));
  writeFileSync(join(folder, 'android', file), 'targetSdkVersion = 35');
  const command = start('node', [join(folder, 'tools/native.mjs'), 'android']);
  expect(await command.ended).toBe(1);
  expect(command.output()).toMatch(new RegExp(`^The project in android/ is ${problem}\\..*\\n$`));
  rmSync(folder, { recursive: true });
});

it('npm start: prints a single line if another program uses the port', async () => {
  const { port, server } = await listenOnFreePort();
  const velmo = start('node', ['tools/start.mjs'], { PORT: `${port}` });
  expect(await velmo.ended).toBe(1);
  expect(velmo.output()).toMatch(new RegExp(`^Port ${port} is taken\\..*\\n$`));
  server.close();
});

it.each(['SIGTERM', 'SIGKILL'] as const)(
  'npm start: all processes end if npm is ended with %s',
  async (signal) => {
    const { port, server } = await listenOnFreePort();
    await new Promise((resolve) => server.close(resolve));
    const velmo = start('npm', ['start'], { PORT: `${port}`, HOME: process.env['HOME'] });
    const isReachable = () =>
      fetch(`http://localhost:${port}`).then(
        ({ ok }) => ok,
        () => false,
      );
    await expect.poll(velmo.output, { timeout: 60_000 }).toContain(`http://localhost:${port}`);
    expect(await isReachable()).toBe(true);
    velmo.child.kill(signal);
    await expect.poll(isReachable, { timeout: 5000 }).toBe(false);
  },
  90_000,
);

it('npm run bench: prints all ten comparisons and a wait on a slow line if it is started with --trial', async () => {
  const bench = start('npm', ['run', 'bench', '--', '--trial'], { HOME: process.env['HOME'] });
  expect(await bench.ended, bench.output()).toBe(0);
  expect(bench.output().match(/: +\d+ (ms|MB|kB) = \d+\.\d\d/g)).toHaveLength(10);
  expect(bench.output()).toMatch(/drop a card on the agenda .*\(requests in a row: 2\)/);
}, 240_000);
