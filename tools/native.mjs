/**
 * `npm run android` and `npm run ios`: copy the application that `npm run build` has built into a project for
 * Android or iPads, and create the project if it doesn't exist.
 */
import { cpSync, existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { fail, install, keep, readPackage, removeAtEnd, root, runPackage } from './project.mjs';

await install();
if (!existsSync(join(root, 'dist/tablet/index.html')))
  fail('Build the application first: npm run build');

const [system] = process.argv.slice(2);
const project = join(root, system);
const projectExists = existsSync(project);

const [file, currentText, settings] = {
  android: ['variables.gradle', 'targetSdkVersion = 36', 'app/build.gradle'],
  ios: ['App/App/AppDelegate.swift', 'SceneDelegate', 'App/App.xcodeproj/project.pbxproj'],
}[system];
if (projectExists) {
  // Stop if the project was created with an older version of Capacitor. Capacitor doesn't update existing
  // projects, and app stores reject applications from outdated ones.
  if (!read(file).includes(currentText)) failWithOldProject('too old');
  // Stop if the project belongs to another application. Capacitor only sets the ID of new projects, and the
  // tablet would replace the other application with this one.
  const { appId } = JSON.parse(readFileSync(join(root, 'capacitor.config.json'), 'utf8'));
  const ids = read(settings).matchAll(
    /(?:applicationId|PRODUCT_BUNDLE_IDENTIFIER)[ ='"]+([\w.-]+)/g,
  );
  for (const [, id] of ids) {
    // The ID of Capacitor's template remains if an earlier run was interrupted.
    if (id.startsWith('com.getcapacitor.')) failWithOldProject('incomplete');
    if (id !== appId)
      fail(
        `${system}/${settings} has the ID ${id}, but capacitor.config.json has ${appId}. Change one of them.`,
      );
  }
}

// Remove a new project if this command fails or is interrupted, because the next run couldn't complete it.
if (!projectExists) removeAtEnd(project);
const { code } = await runPackage('@capacitor/cli', [projectExists ? 'sync' : 'add', system]);
if (code) fail(`The project in ${system}/ could not be ${projectExists ? 'updated' : 'created'}.`);

const { version } = readPackage();
// Use a number that increases with time, because app stores and device managers only accept updates with a
// higher build number.
const buildNumber = Math.floor(Date.now() / 60_000);

if (system === 'android') {
  // Remove the smaller versions of the icon and the splash screen. One large version is enough, because the
  // tablet reduces it.
  remove('app/src/main/res', /^(mipmap-\w+dpi|drawable-(land|port)-\w+)$/);
  cpSync(join(root, 'tools/android/res'), join(project, 'app/src/main/res'), { recursive: true });
  replaceText(settings, /versionCode .*/, `versionCode ${buildNumber}`);
  replaceText(settings, /versionName .*/, `versionName "${version}"`);

  // Prevent Android from copying customer data to the user's Google account or to another tablet.
  replaceOnce(
    'app/src/main/AndroidManifest.xml',
    'android:allowBackup="true"',
    `android:allowBackup="false"
        android:dataExtractionRules="@xml/data_extraction_rules"`,
  );
  // Let the org's sign-in page return to the application.
  insertBefore(
    'app/src/main/AndroidManifest.xml',
    `    <intent-filter>
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="\${applicationId}" android:host="login" />
            </intent-filter>
        `,
    '</activity>',
  );
  // Use the light theme even if the tablet is in dark mode, because Velmo has no dark theme.
  replaceOnce('app/src/main/res/values/styles.xml', 'DayNight.NoActionBar', 'Light.NoActionBar');
  replaceOnce(
    'app/src/main/res/values/styles.xml',
    '<item name="android:background">@drawable/splash</item>',
    `<item name="windowSplashScreenBackground">#FFFFFF</item>
        <item name="windowSplashScreenAnimatedIcon">@drawable/splash</item>`,
  );
  // Extend the application behind the system bars, such as the status bar. Android 15 and newer always do
  // this, so all versions look the same.
  replaceOnce(
    findFile('app/src/main/java', 'MainActivity.java'),
    `import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {}`,
    `import android.os.Bundle;
import androidx.activity.EdgeToEdge;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        EdgeToEdge.enable(this);
        super.onCreate(savedInstanceState);
    }
}`,
  );
} else {
  remove('App/App/Assets.xcassets', /^Splash/);
  cpSync(join(root, 'tools/ios'), join(project, 'App/App'), { recursive: true });
  replaceText(
    settings,
    /CURRENT_PROJECT_VERSION = .*;/g,
    `CURRENT_PROJECT_VERSION = ${buildNumber};`,
  );
  replaceText(settings, /MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`);
  // Require iPadOS 16.4. Older versions lack some JavaScript features, and the access to files that SQLite
  // needs.
  replaceText(settings, /IPHONEOS_DEPLOYMENT_TARGET = .*;/g, 'IPHONEOS_DEPLOYMENT_TARGET = 16.4;');

  // Don't offer the application for phones, where the screens are too small for it.
  replaceText(settings, /TARGETED_DEVICE_FAMILY = .*;/g, 'TARGETED_DEVICE_FAMILY = 2;');

  const entries = Object.entries({
    // iOS shows these texts when the user attaches a photo or video. Without them, it would terminate the
    // application.
    NSCameraUsageDescription: 'Para adjuntar fotos y vídeos a sus peticiones de soporte.',
    NSMicrophoneUsageDescription: 'Para adjuntar vídeos con sonido a sus peticiones de soporte.',
    // Use the light theme even if the iPad is in dark mode, because Velmo has no dark theme.
    UIUserInterfaceStyle: 'Light',
  });
  const texts = entries.map(([key, text]) => `<key>${key}</key>\n\t<string>${text}</string>\n\t`);
  insertBefore('App/App/Info.plist', texts.join(''), '<key>LSRequiresIPhoneOS</key>');
  // Let the org's sign-in page return to the application.
  insertBefore(
    'App/App/Info.plist',
    `<key>CFBundleURLTypes</key>
	<array>
		<dict>
			<key>CFBundleURLSchemes</key>
			<array>
				<string>$(PRODUCT_BUNDLE_IDENTIFIER)</string>
			</array>
		</dict>
	</array>
	`,
    '<key>CFBundleVersion</key>',
  );
  // Show the system's own menus in Spanish, such as the menu for attaching a file.
  replaceOnce('App/App/Info.plist', '<string>en</string>', '<string>es</string>');
  // Remove an entry that makes iOS load the application a second time, invisibly.
  const storyboard = /\s*<key>UISceneStoryboardFile<\/key>\s*<string>Main<\/string>/;
  if (storyboard.test(read('App/App/Info.plist')))
    replaceText('App/App/Info.plist', storyboard, '');

  // Exclude customer data from backups of the iPad, for example in iCloud.
  insertBefore(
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

  // The App Store requires a file that says why the plug-ins read file times and settings. Add this file to
  // the project, which has to list it in the same places as config.xml, with other IDs.
  const privacy = 'PrivacyInfo.xcprivacy';
  const copyLine = (line) =>
    line + line.replaceAll('config.xml', privacy).replaceAll('2FAD976', '2FAD977');
  if (!read(settings).includes(privacy)) replaceText(settings, /^.* config\.xml .*\n/gm, copyLine);
}

keep(project);

function failWithOldProject(problem) {
  fail(
    `The project in ${system}/ is ${problem}. Save your own files and settings from that folder, such as the signing key. Then remove it, and run this command again.`,
  );
}

/**
 * Returns the path of a file or folder in the project. Stops if it is missing, for example because an earlier
 * run was interrupted.
 */
function pathOf(name) {
  const path = join(project, name);
  if (!existsSync(path)) failWithOldProject('incomplete');
  return path;
}

/** Returns the path of the file with this name, in whichever subfolder it is. */
function findFile(folder, name) {
  const files = readdirSync(pathOf(folder), { recursive: true });
  return join(folder, files.find((file) => basename(file) === name) ?? name);
}

function read(file) {
  return readFileSync(pathOf(file), 'utf8');
}

function replaceText(file, pattern, replacement) {
  const text = read(file);
  if (text.split(pattern).length < 2) fail(`${join(project, file)} has no ${pattern} to change.`);
  writeFileSync(join(project, file), text.replace(pattern, replacement));
}

/** Replaces a text in a file of the project, unless an earlier run of the command has already done so. */
function replaceOnce(file, text, replacement) {
  if (!read(file).includes(replacement)) replaceText(file, text, replacement);
}

function insertBefore(file, text, marker) {
  replaceOnce(file, marker, text + marker);
}

function remove(folder, names) {
  for (const name of readdirSync(pathOf(folder)))
    if (names.test(name)) rmSync(join(project, folder, name), { recursive: true });
}
