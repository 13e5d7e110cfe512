/** Builds the application before the browser tests, so that they always test the current source code. */
import { build } from './project.mjs';

export default async function buildForTests() {
  const { code, output } = await build();
  if (code) throw new Error(`${output}\nVelmo could not be built.`);
}
