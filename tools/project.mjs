/**
 * Functions that the npm commands share: they check the version of Node, install packages, build the
 * application and run other programs.
 */
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import {
  existsSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));
/** Folder with the built application. `npm start` and the browser tests use it. */
export const app = join(root, 'dist/app');

// Let Angular merge the scripts that Velmo needs at the start into one. On a slow line, each of the 70 requests
// would take long.
process.env.NG_BUILD_OPTIMIZE_CHUNKS = '1';

const children = new Set();
const temporaryFiles = new Set();

/** Prints the message, and ends the command with an error code. */
export function fail(message) {
  console.error(message);
  stop(1);
}

/** Makes sure that a file or folder is deleted when the command ends. */
export function removeAtEnd(file) {
  temporaryFiles.add(file);
}

/** Keeps a file or folder that would have been deleted when the command ends. */
export function keep(file) {
  temporaryFiles.delete(file);
}

function stop(code) {
  for (const child of children) {
    try {
      process.kill(-child.pid, 'SIGKILL');
    } catch {
      // Ignore the error, because it only means that the program has already ended.
    }
  }
  for (const file of temporaryFiles) rmSync(file, { recursive: true, force: true });
  process.exit(code);
}

for (const [signal, code] of Object.entries({ SIGINT: 130, SIGTERM: 143, SIGHUP: 129 }))
  process.on(signal, () => stop(code));
process.on('exit', () =>
  temporaryFiles.forEach((file) => rmSync(file, { recursive: true, force: true })),
);

// If npm is killed, it can't end this process, so this process has to notice it. There is a shell between npm
// and this process. The shell gets a new parent process when npm is killed, so check every second whether its
// parent has changed.
if (process.env.npm_lifecycle_event) {
  const callers = () => {
    const { ppid } = process;
    const shell = read(`/proc/${ppid}/stat`);
    return `${ppid} ${shell.split(') ').at(-1).split(' ')[1]}`;
  };
  const initialCallers = callers();
  setInterval(() => callers() === initialCallers || stop(1), 1000).unref();
}

/**
 * Runs a program in its own process group. The program and its child processes can then be ended together.
 * Windows has no process groups, but Ctrl+C ends all programs of a window there. With `quiet`, returns the
 * output instead of printing it, and passes it to `onProgress` every minute.
 */
export function run(program, args, { quiet = false, env = {}, onProgress } = {}) {
  return new Promise((resolve) => {
    const child = spawn(program, args, {
      cwd: root,
      detached: process.platform !== 'win32',
      env: { ...process.env, ...env },
      stdio: quiet ? ['ignore', 'pipe', 'pipe'] : ['ignore', 'inherit', 'inherit'],
    });
    children.add(child);
    const output = [];
    const text = () => Buffer.concat(output).toString();
    const timer = onProgress && setInterval(() => onProgress(text()), 60_000);
    child.stdout?.on('data', (part) => output.push(part));
    child.stderr?.on('data', (part) => output.push(part));
    const end = (code) => {
      clearInterval(timer);
      children.delete(child);
      resolve({ code, output: text() });
    };
    child.on('error', (error) => {
      output.push(Buffer.from(`${error.message}\n`));
      end(1);
    });
    child.on('close', end);
  });
}

/**
 * Runs a program from one of the installed packages. If the program needs a newer version of Node than the
 * installed one, npm downloads that version for this run.
 */
export function runPackage(name, args, options) {
  const folder = join(root, 'node_modules', name);
  const { bin, engines } = readPackage(folder);
  const program = join(folder, typeof bin === 'string' ? bin : Object.values(bin)[0]);
  return hasNode(engines)
    ? run(process.execPath, [program, ...args], options)
    : runNpm(['exec', '--yes', '--package=node@24', '--', 'node', program, ...args], options);
}

function runNpm(args, options) {
  const npm = process.env.npm_execpath;
  return npm ? run(process.execPath, [npm, ...args], options) : run('npm', args, options);
}

export const readPackage = (folder = root) =>
  JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));

/** Whether the installed version of Node is new enough for a range such as ">=20.19". */
function hasNode({ node = '' } = {}) {
  const [major = 0, minor = 0] = (node.match(/\d+/g) ?? []).map(Number);
  const installedVersion = process.versions.node.split('.').map(Number);
  return (
    installedVersion[0] > major || (installedVersion[0] === major && installedVersion[1] >= minor)
  );
}

export function checkNode() {
  const { engines } = readPackage();
  if (!hasNode(engines))
    fail(`Velmo needs Node ${engines.node.slice(2)} or newer; this is ${process.versions.node}.`);
}

/**
 * Installs the packages if they are missing, if `package-lock.json` has changed since the last installation, or
 * if they were copied from a computer with another system. Some packages only work on the system for which they
 * were installed, such as esbuild.
 */
export async function install() {
  const stateFile = join(root, 'node_modules/.velmo');
  const state = fingerprint(['package-lock.json']);
  const esbuild = join(root, 'node_modules/@esbuild', `${process.platform}-${process.arch}`);
  if (read(stateFile) === state && existsSync(esbuild)) return;
  console.log('Installing packages…');
  const { code } = await runNpm(['ci', '--no-audit', '--no-fund', '--loglevel=error']);
  if (code) fail('The packages could not be installed.');
  writeFileSync(stateFile, state);
}

/**
 * Builds the application for the simulated org, unless its source code is unchanged. If the build fails, the
 * previous build stays in its folder.
 */
export async function build() {
  const stateFile = join(root, 'dist/app.state');
  const state = fingerprint(['src', 'angular.json', 'tsconfig.json', 'package-lock.json']);
  if (existsSync(app) && read(stateFile) === state) return { code: 0, output: '' };
  const newBuild = join(root, 'dist/next');
  removeAtEnd(newBuild);
  const result = await runPackage('@angular/cli', ['build'], { quiet: true });
  if (result.code) return result;
  rmSync(stateFile, { force: true });
  rmSync(app, { recursive: true, force: true });
  renameSync(newBuild, app);
  writeFileSync(stateFile, state);
  return result;
}

function fingerprint(paths) {
  const hash = createHash('sha256');
  for (const path of paths.flatMap(filesOf)) {
    hash.update(path);
    hash.update(readFileSync(join(root, path)));
  }
  return hash.digest('hex');
}

function filesOf(path) {
  if (statSync(join(root, path)).isFile()) return [path];
  return readdirSync(join(root, path)).flatMap((name) => filesOf(join(path, name)));
}

function read(file) {
  return existsSync(file) ? readFileSync(file, 'utf8') : '';
}
