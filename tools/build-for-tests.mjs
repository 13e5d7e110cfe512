/** Builds the application before the browser tests, so that they never run against an outdated one. */
import { build } from './project.mjs';

export default async function buildForTests() {
  const { code, output } = await build();
  if (code) throw new Error(`${output}\nVelmo could not be built.`);
}
