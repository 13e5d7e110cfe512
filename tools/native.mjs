/** `npm run android` and `npm run ios`: put what `npm run build` made into a project of that system. */
import { copyFileSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fail, install, root, runPackage } from './project.mjs';

const [system] = process.argv.slice(2);
const project = join(root, system);

await install();
if (!existsSync(join(root, 'dist/tablet/index.html')))
  fail('Build the application first: npm run build');
const { code } = await runPackage('@capacitor/cli', [existsSync(project) ? 'sync' : 'add', system]);
if (code) fail(`The project for ${system} could not be made.`);

if (system === 'android') {
  // Android would copy the customers' data to the account of whoever uses the tablet.
  change('app/src/main/AndroidManifest.xml', 'allowBackup="true"', 'allowBackup="false"');
  // The status bar is light, on a tablet in dark mode too.
  change('app/src/main/res/values/styles.xml', 'DayNight.NoActionBar', 'Light.NoActionBar');
} else {
  const entries = Object.entries({
    // iOS ends an application that opens the camera for an attached file and does not say why.
    NSCameraUsageDescription: 'Para adjuntar fotos y vídeos a sus peticiones de soporte.',
    NSMicrophoneUsageDescription: 'Para adjuntar vídeos con sonido a sus peticiones de soporte.',
    // The status bar is light, on an iPad in dark mode too.
    UIUserInterfaceStyle: 'Light',
  });
  const texts = entries.map(([key, text]) => `<key>${key}</key>\n\t<string>${text}</string>\n\t`);
  add('App/App/Info.plist', texts.join(''), '<key>LSRequiresIPhoneOS</key>');
  // The language of its own menus, such as that for attaching a file.
  change('App/App/Info.plist', '<string>en</string>', '<string>es</string>');

  // It would copy the customers' data to the account of whoever uses the tablet, as Android would.
  add(
    'App/App/AppDelegate.swift',
    `var values = URLResourceValues()
        values.isExcludedFromBackup = true
        for folder in ["Documents", "Library"] {
            var url = URL(fileURLWithPath: NSHomeDirectory()).appendingPathComponent(folder)
            try? url.setResourceValues(values)
        }
        `,
    'return true',
  );

  // Older iPads have neither the files that SQLite needs nor all of the language.
  const version = 'IPHONEOS_DEPLOYMENT_TARGET = ';
  change('App/App.xcodeproj/project.pbxproj', `${version}14.0`, `${version}16.4`);

  // The App Store wants to know why the plug-ins read the times of files and the settings.
  const name = 'PrivacyInfo.xcprivacy';
  copyFileSync(join(root, 'tools/ios', name), join(project, 'App/App', name));
  const list = join(project, 'App/App.xcodeproj/project.pbxproj');
  const lines = readFileSync(list, 'utf8');
  // It stands wherever another file of its kind does, with ids of its own.
  const twin = (line) =>
    line + line.replaceAll('config.xml', name).replaceAll('2FAD976', '2FAD977');
  if (!lines.includes(name)) writeFileSync(list, lines.replace(/^.* config\.xml .*\n/gm, twin));
}

/** Unless an earlier call has done so. */
function change(file, before, after) {
  const path = join(project, file);
  const text = readFileSync(path, 'utf8');
  if (text.includes(after)) return;
  if (!text.includes(before)) fail(`${path} has no ${before} to change.`);
  writeFileSync(path, text.replaceAll(before, after));
}

function add(file, text, place) {
  change(file, place, text + place);
}
