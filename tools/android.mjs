/** `npm run android`: puts what `npm run build` made into an Android project. */
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fail, install, root, runPackage } from './project.mjs';

await install();
if (!existsSync(join(root, 'dist/tablet/index.html')))
  fail('Build the application first: npm run build');
const call = existsSync(join(root, 'android')) ? 'sync' : 'add';
const { code } = await runPackage('@capacitor/cli', [call, 'android']);
if (code) fail('The Android project could not be made.');

// Android would copy the customers' data to the account of whoever uses the tablet.
const manifest = join(root, 'android/app/src/main/AndroidManifest.xml');
const text = readFileSync(manifest, 'utf8');
writeFileSync(manifest, text.replace('allowBackup="true"', 'allowBackup="false"'));
