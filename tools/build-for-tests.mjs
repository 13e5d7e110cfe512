/** Before the browser tests: they never run against an older state of the application. */
import { build } from './project.mjs';

export default async function buildForTests() {
  const { code, output } = await build();
  if (code) throw new Error(`${output}\nVelmo could not be built.`);
}
