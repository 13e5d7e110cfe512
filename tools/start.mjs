/**
 * `npm start`: builds Velmo and serves it with a simulated org. `npm run dev` also reloads the page after
 * each change of the source code.
 */
import { createServer } from 'node:net';
import { networkInterfaces } from 'node:os';
import { setTimeout } from 'node:timers/promises';
import { app, build, checkNode, fail, install, runPackage } from './project.mjs';

const development = process.argv.includes('--dev');
const port = Number(process.env.PORT || 4200);
const address = `http://localhost:${port}`;

checkNode();
if (!Number.isInteger(port) || port < 1 || port > 65535)
  fail(`PORT must be a number from 1 to 65535, not "${process.env.PORT}".`);
if (!(await isFree()))
  fail(`Port ${port} is taken. Choose another one: PORT=${port + 1} npm start`);

await install();
if (!development) {
  console.log('Building Velmo…');
  const { code, output } = await build();
  if (code) fail(`${output}\nVelmo could not be built.`);
}

const { tsImport } = await import('tsx/esm/api');
const { OrgServer } = await tsImport('../org/server.ts', import.meta.url);
const { demoUsers } = await tsImport('../org/data/organisation.ts', import.meta.url);
const org = await OrgServer.start(development ? { origin: address } : { port, app });

if (development) {
  const developmentServer = runPackage(
    '@angular/cli',
    ['serve', '--port', `${port}`, '--proxy-config', 'tools/proxy.mjs'],
    {
      env: { VELMO_ORG: `http://localhost:${org.port}` },
    },
  );
  developmentServer.then(({ code }) => fail(`The development server ended (${code}).`));
  // Wait for the first build. Its long output would otherwise hide the address and the passwords.
  while (!(await fetch(address).catch(() => undefined))) await setTimeout(500);
}

// The development server only accepts connections from this computer.
const networkAddresses = Object.values(development ? {} : networkInterfaces())
  .flat()
  .filter(({ family, internal }) => family === 'IPv4' && !internal)
  .map(({ address }) => `http://${address}:${port}`);

console.log(`
Velmo is at ${address}${
  networkAddresses.length
    ? `\nOn a tablet in the same network, it is at ${networkAddresses.join(' or ')}`
    : ''
}

  user                     password     profile
${demoUsers
  .map(
    ({ username, password, profile }) =>
      `  ${username.padEnd(24)} ${password.padEnd(12)} ${profile}`,
  )
  .join('\n')}

Ctrl+C ends it.`);

function isFree() {
  return new Promise((resolve) => {
    const probe = createServer()
      .once('error', () => resolve(false))
      .listen(port, () => probe.close(() => resolve(true)));
  });
}
