/** What the commands share: Node's version, missing packages, the built application, children. */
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
/** The application as `npm start` and the browser tests use it. */
export const app = join(root, 'dist/app');

const children = new Set();
const leftovers = new Set();

/** Ends the command with one line for the user. */
export function fail(message) {
  console.error(message);
  stop(1);
}

/** A file that must not outlive the command. */
export function removeAtEnd(file) {
  leftovers.add(file);
}

function stop(code) {
  for (const child of children) {
    try {
      process.kill(-child.pid, 'SIGKILL');
    } catch {
      // It has just ended by itself.
    }
  }
  for (const file of leftovers) rmSync(file, { recursive: true, force: true });
  process.exit(code);
}

for (const [signal, code] of Object.entries({ SIGINT: 130, SIGTERM: 143, SIGHUP: 129 }))
  process.on(signal, () => stop(code));
process.on('exit', () =>
  leftovers.forEach((file) => rmSync(file, { recursive: true, force: true })),
);

// When npm itself is killed, nobody tells what it started; the shell in between only gets a new parent.
if (process.env.npm_lifecycle_event) {
  const callers = () => {
    const { ppid } = process;
    const shell = read(`/proc/${ppid}/stat`);
    return `${ppid} ${shell.split(') ').at(-1).split(' ')[1]}`;
  };
  const atStart = callers();
  setInterval(() => callers() === atStart || stop(1), 1000).unref();
}

/** Runs a program in a group of its own, so that it can be ended with all that it starts. */
export function run(program, args, { quiet = false, env = {} } = {}) {
  return new Promise((resolve) => {
    const child = spawn(program, args, {
      cwd: root,
      detached: true,
      env: { ...process.env, ...env },
      stdio: quiet ? ['ignore', 'pipe', 'pipe'] : ['ignore', 'inherit', 'inherit'],
    });
    children.add(child);
    const output = [];
    child.stdout?.on('data', (text) => output.push(text));
    child.stderr?.on('data', (text) => output.push(text));
    const end = (code) => {
      children.delete(child);
      resolve({ code, output: Buffer.concat(output).toString() });
    };
    child.on('error', (error) => {
      output.push(Buffer.from(`${error.message}\n`));
      end(1);
    });
    child.on('close', end);
  });
}

/** A program of the project's own packages. */
export const runPackage = (name, args, options) =>
  run(process.execPath, [packageProgram(name), ...args], options);

function packageProgram(name) {
  const folder = join(root, 'node_modules', name);
  const { bin } = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
  return join(folder, typeof bin === 'string' ? bin : Object.values(bin)[0]);
}

export function checkNode() {
  const { engines } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));
  const wanted = engines.node.match(/\d+/g).map(Number);
  const found = process.versions.node.split('.').map(Number);
  if (found[0] < wanted[0] || (found[0] === wanted[0] && found[1] < wanted[1]))
    fail(`Velmo needs Node ${wanted.join('.')} or newer; this is ${process.versions.node}.`);
}

/** Installs the packages when they are missing or belong to another state of the project. */
export async function install() {
  const mark = join(root, 'node_modules/.velmo');
  const state = fingerprint(['package-lock.json']);
  if (read(mark) === state) return;
  console.log('Installing packages…');
  const npm = process.env.npm_execpath;
  const args = ['ci', '--no-audit', '--no-fund', '--loglevel=error'];
  const { code } = await (npm ? run(process.execPath, [npm, ...args]) : run('npm', args));
  if (code) fail('The packages could not be installed.');
  writeFileSync(mark, state);
}

/**
 * Builds the application for the simulated org, unless it stands there already. It is built aside and
 * put in its place when it is whole.
 */
export async function build() {
  const mark = join(root, 'dist/app.state');
  const state = fingerprint(['src', 'angular.json', 'tsconfig.json', 'package-lock.json']);
  if (existsSync(app) && read(mark) === state) return { code: 0, output: '' };
  const next = join(root, 'dist/next');
  removeAtEnd(next);
  const result = await runPackage('@angular/cli', ['build'], { quiet: true });
  if (result.code) return result;
  rmSync(mark, { force: true });
  rmSync(app, { recursive: true, force: true });
  renameSync(next, app);
  writeFileSync(mark, state);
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
