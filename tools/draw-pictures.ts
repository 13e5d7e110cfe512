/**
 * `npm run pictures`: draws the application's pictures in one style, from an icon set. Fails if the
 * application uses a picture that this file doesn't draw.
 */
import { chromium, type Page } from '@playwright/test';
import { existsSync, readFileSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { format, resolveConfig } from 'prettier';
import { homeButtonsArray, linkButtonsArray, menuButtonsArray } from '../src/app/constants/menus';
import * as pictures from '../src/app/constants/pictures';
import { brandDrawings, drawings } from './demonstration-drawings';
import { findChromium } from './chromium.mjs';

/**
 * These strings go into the `color` or `background` CSS of a picture. An icon takes its shade
 * through `currentColor`, so one SVG file can serve several colours, such as an inactive and an
 * active version.
 */
const green = '#024f17';
const soft = '#66706a';
const red = '#c62828';
const amber = '#ffc100';
const gold = '#c99a1b';
const silver = '#8d979c';
const bronze = '#a9693a';
const ink = '#1d2420';
const white = '#fff';

/**
 * Each row becomes a PNG of 96 × 96 pixels in `icon/`. The file name has no extension because the
 * loop adds it, and it must match the path that the application uses, including upper and lower
 * case. The second item is the name of an SVG file in `ionicons`.
 */
const icons: [file: string, icon: string, colour: string][] = [
  // Icons of the narrow menu on the left and of the side menu. Each has an inactive and an active version.
  ['imgBurgerMisCuentasMini', 'home-outline', soft],
  ['imgBurgerMisCuentasMiniAct', 'home-outline', green],
  ['imgBurgerAgendaMini', 'calendar-clear-outline', soft],
  ['imgBurgerAgendaMiniAct', 'calendar-clear-outline', green],
  ['imgBurgerCatalogoMini', 'book-outline', soft],
  ['imgBurgerCatalogoMiniAct', 'book-outline', green],
  ['imgBurgerAvisosMini', 'mail-outline', soft],
  ['imgBurgerAvisosMiniAct', 'mail-outline', green],
  ['imgBurgerPromocionesMini', 'bar-chart-outline', soft],
  ['imgBurgerPromocionesMiniAct', 'bar-chart-outline', green],
  ['imgBurgerLinksMiniDesact', 'link-outline', soft],
  ['imgBurgerLinksMiniAct', 'link-outline', green],
  ['imgBurgerSincroMini', 'sync-outline', soft],
  ['imgBurgerSincroMiniAct', 'sync-outline', green],
  ['gastos-inactivo', 'receipt-outline', soft],
  ['gastos-activo', 'receipt-outline', green],
  ['btnOpenSideMenu', 'menu-outline', soft],
  ['menuOpen', 'menu-outline', green],
  ['imgAvatar', 'person-circle', green],
  ['btnLogout', 'log-out-outline', soft],

  // Arrows for navigation, and for sections that can be expanded.
  ['btnSpinnerAcceder', 'chevron-forward-outline', soft],
  ['btnFlechaRetroceder', 'chevron-back-outline', green],
  ['btnFlechaAvanzar', 'chevron-forward-outline', green],
  ['btnFlechaRetrocederAgenda', 'chevron-back-outline', green],
  ['btnFlechaAvanzarAgenda', 'chevron-forward-outline', green],
  ['flechaAtras', 'arrow-back-outline', green],
  ['flechaAtrasBlanca', 'arrow-back-outline', white],
  ['flechaAvanzarVerde', 'arrow-forward-outline', green],
  ['flechaVerde', 'arrow-forward-outline', green],
  ['flcDerVerde', 'chevron-forward-outline', green],
  ['arrow_back', 'arrow-back-outline', ink],
  ['arrow_forward', 'arrow-forward-outline', ink],
  ['btnContraerSeccion', 'chevron-up-outline', soft],
  ['btnDesplegarSeccion', 'chevron-down-outline', soft],
  ['btnSpinnerFormContraer', 'chevron-up-outline', soft],
  ['btnSpinnerFormDesplegar', 'chevron-down-outline', soft],
  ['contraer-distribuidor', 'chevron-up-outline', soft],
  ['desplegar-distribuidor', 'chevron-down-outline', soft],
  ['iconoSelect', 'chevron-down-outline', soft],

  // Icons of buttons, such as the search.
  ['btnBuscar', 'search-outline', green],
  ['btnCerrarPopup', 'close-outline', soft],
  ['cerrar', 'close-outline', soft],
  ['icon-close', 'close-outline', soft],
  ['btnBorrarCampo', 'trash-outline', soft],
  ['btnBorrarBlanco', 'trash-outline', white],
  ['iconBorrarGris', 'trash-outline', soft],
  ['btnEditarCampo', 'create-outline', green],
  ['editarPolitica', 'create-outline', soft],
  ['eliminarPolitica', 'trash-outline', red],
  ['informacionPolitica', 'information-circle-outline', green],
  ['iconoAcciones', 'ellipsis-vertical', soft],
  ['iconCruzVerde', 'add-outline', green],
  ['iconCruzBlanca', 'add-outline', white],
  ['btnPdf', 'document-text-outline', green],
  ['icnArchivo', 'attach-outline', green],
  ['icnCarpeta', 'folder-outline', green],
  ['sincroIcon', 'sync-outline', green],
  ['imgSincro', 'sync-outline', white],
  ['filterListWhite', 'filter-outline', white],
  ['notifications_white', 'notifications-outline', white],
  ['calendar', 'calendar-clear-outline', green],
  ['iconRecurrence', 'repeat-outline', green],
  ['negro-agenda', 'calendar-clear-outline', ink],
  ['negro-papel', 'document-text-outline', ink],
  ['negro-aviso', 'warning-outline', ink],
  ['negro-sombrilla', 'umbrella-outline', ink],

  // Icons for the state of something, such as an approved discount.
  ['btnCheckSeleccionado', 'checkbox', green],
  ['btnCheckSeleccionado2', 'checkmark-circle', green],
  ['btnCheckNoSeleccionado', 'square-outline', soft],
  ['tickLeido', 'checkmark-done-outline', green],
  ['tickNoLeido', 'checkmark-outline', soft],
  ['iconoPoliticaAceptada', 'checkmark-circle', green],
  ['iconoPoliticaPendiente', 'time', amber],
  ['iconoPoliticaRechazada', 'close-circle', red],
  ['icnMuroEnviado', 'arrow-up-circle-outline', green],
  ['icnMuroRecibido', 'arrow-down-circle-outline', green],
  ['icnFlechaPositivo', 'caret-up', '#2e7d32'],
  ['icnFlechaNegativo', 'caret-down', red],
  ['icnCirculoRojo', 'ellipse', red],
  ['icnCirculoAmarillo', 'ellipse', amber],
  ['icnCirculoVerde', 'ellipse', '#2e7d32'],
  ['icnCirculoOro', 'ellipse', gold],
  ['icnCirculoPlata', 'ellipse', silver],
  ['icnCirculoBronce', 'ellipse', bronze],
  ['medal-gold', 'medal-outline', gold],
  ['medal-silver', 'medal-outline', silver],
  ['medal-bronze', 'medal-outline', bronze],
  ['mercado', 'storefront-outline', green],
  ['distribuidor', 'cube-outline', green],
];

/** Larger pictures, with an icon on a pale background. */
const tiles: [file: string, icon: string][] = [
  ['imgPastillasMisCuentas', 'home-outline'],
  ['imgPastillasAgenda', 'calendar-clear-outline'],
  ['imgPastillasCatalogo', 'book-outline'],
  ['imgPastillasAvisos', 'notifications-outline'],
  ['imgPastillasMuro', 'mail-outline'],
  ['imgPastillasPromociones', 'pricetag-outline'],
  ['imgPastillasActivaciones', 'construct-outline'],
  ['imgPastillasSincro', 'sync-outline'],
  ['imgPastillasSfdc', 'link-outline'],
  ['imgPastillasSFLink', 'cloud-outline'],
  ['imgPastillasCase', 'chatbubbles-outline'],
  ['imgPastillasWF', 'git-branch-outline'],
  ['imgPastillasEvento', 'megaphone-outline'],
  ['imgPastillasSOS', 'help-buoy-outline'],
  ['imgPastillasAltaPdv', 'storefront-outline'],
  ['powerBI', 'stats-chart-outline'],
  ['m_canal_bar', 'beer-outline'],
  ['m_canal_cafeteria', 'cafe-outline'],
  ['m_canal_camaleon', 'color-palette-outline'],
  ['m_canal_caña', 'pint-outline'],
  ['m_canal_experiencia', 'wine-outline'],
  ['m_canal_noche', 'moon-outline'],
  ['m_canal_restaurante', 'restaurant-outline'],
  ['m_canal_santuario', 'ribbon-outline'],
  ['m_perfil_ambicion', 'trophy-outline'],
  ['m_perfil_constancia', 'time-outline'],
  ['m_perfil_tradicional', 'home-outline'],
  ['m_perfil_vida', 'sunny-outline'],
];

/** Pictures of reports. Each picture contains the name of the report. */
const reports: [file: string, icon: string, name: string][] = [
  ['Scorecard', 'speedometer-outline', 'Scorecard'],
  ['SalidasSellIn', 'enter-outline', 'Sell In'],
  ['SalidasSellOut', 'exit-outline', 'Sell Out'],
];

/**
 * Both folders are resolved from the location of this script, so the working directory doesn't
 * matter. The slash at the end is needed: without it, `new URL(name, modules)` would replace
 * `node_modules` instead of looking inside it.
 */
const modules = new URL('../node_modules/', import.meta.url);
const assets = new URL('../src/assets/', import.meta.url);
/**
 * Returns the markup itself rather than a link to the file, because CSS of the page can only
 * colour an SVG that is part of the document. An unknown icon name makes `readFileSync` throw,
 * which stops the run.
 */
const svg = (icon: string) =>
  readFileSync(new URL(`ionicons/dist/svg/${icon}.svg`, modules), 'utf8');
/**
 * Embeds the font as base64, so a page made with `setContent` needs no server or access to files.
 * The weight only chooses the file; text gets this font through the family name.
 */
const fontFace = (family: string, weight: number) => {
  const file = `@fontsource/open-sans/files/open-sans-latin-${weight}-normal.woff2`;
  const font = readFileSync(new URL(file, modules)).toString('base64');
  return `@font-face { font-family: ${family}; src: url(data:font/woff2;base64,${font}) }`;
};

/**
 * Put in front of the content of every page below. The captions of the demo drawings ask for the
 * family `Sans`, so they depend on it too. `fill: currentColor` is inherited from the `svg`
 * element, so shapes with a `fill` of their own keep it.
 */
const style = `<style>
  ${fontFace('Sans', 700)}
  * { margin: 0; box-sizing: border-box }
  #picture { display: grid; place-items: center; align-content: center; font: 700 16px Sans }
  svg { fill: currentColor; display: block }
</style>`;

/**
 * Renders HTML in a box of the given size and saves a screenshot of the box. `path` is relative to
 * `src/assets/`. The calls share one page, whose content each call replaces, so they must be
 * awaited one after another.
 */
async function draw(
  page: Page,
  path: string,
  width: number,
  height: number,
  css: string,
  html: string,
) {
  // `css` is inline, so it overrides the rules for `#picture`: a `font-size` given by a caller
  // replaces the 16px of the shared style.
  await page.setContent(
    `${style}<div id="picture" style="width:${width}px;height:${height}px;${css}">${html}</div>`,
  );
  // Waits for the embedded font, so that text is laid out in it before the screenshot.
  await page.evaluate(() => document.fonts.ready);
  // The type has to agree with the extension, because the bytes are written as they are.
  // `omitBackground` leaves a PNG transparent wherever `css` sets no background. JPEG has no
  // transparency, so callers that want one pass a background.
  const picture = await page.locator('#picture').screenshot({
    type: path.endsWith('jpeg') ? 'jpeg' : 'png',
    omitBackground: true,
  });
  await writeIfChanged(new URL(path, assets), picture);
  // Recorded even if the file was unchanged, because the check at the end asks what was drawn, not
  // what was written. The prefix gives the same form as the paths in `usedPaths`.
  drawnPaths.add(`./assets/${path}`);
}

/**
 * Writes a file, unless its content is unchanged. Ignores the dates in a PDF, because they are new each time.
 */
async function writeIfChanged(file: URL, content: Buffer): Promise<void> {
  // A file that doesn't exist yet gives `undefined`, which never equals a string, so it is always
  // written.
  const previousContent = existsSync(file) ? withoutDates(readFileSync(file)) : undefined;
  // Dates are left out of the comparison only. What is written is the complete content.
  if (withoutDates(content) !== previousContent) await writeFile(file, content);
}

/**
 * Latin-1 turns each byte into one character, so different binary files stay different. Decoding
 * as UTF-8 would replace invalid bytes and could make them look equal. The pattern removes `(D:`,
 * 14 digits and whatever follows up to the closing bracket, such as a time zone.
 */
const withoutDates = (file: Buffer) => file.toString('latin1').replace(/\(D:\d{14}[^)]*\)/g, '');

/**
 * The size is set on a wrapper, and the SVG fills its width.
 */
const sizedIcon = (icon: string, size: number) => `<div style="width:${size}px">${svg(icon)}</div>`;
/** Returns Velmo's emblem: a cloud with a glass of beer in it. */
const emblem = (size: number) =>
  `<div style="position:relative;width:${size}px">${svg('cloud-outline')}
    <div style="position:absolute;left:30%;top:31%;width:42%">${svg('beer')}</div></div>`;
/**
 * The negative margin pulls the name up towards the cloud by a tenth of the emblem's width: 19
 * pixels for a size of 190, and 42 for 420.
 */
const logo = (size: number, fontSize: number) =>
  `${emblem(size)}
  <div style="font-size:${fontSize}px;line-height:1;margin-top:${-size * 0.1}px">Velmo</div>`;

/**
 * Must be declared before the first call of `draw`, which adds to it. The statements from here on
 * run in order, each waiting for the one before.
 */
const drawnPaths = new Set<string>();
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage({ viewport: { width: 1400, height: 1000 } });

for (const [file, icon, colour] of icons)
  await draw(page, `icon/${file}.png`, 96, 96, `color:${colour}`, sizedIcon(icon, 96));
// An icon of 112 pixels in a tile of 192 leaves 40 on each side. The corners outside the rounded
// background stay transparent.
for (const [file, icon] of tiles)
  await draw(
    page,
    `icon/${file}.png`,
    192,
    192,
    `color:${green};background:#e7efe9;border-radius:40px`,
    sizedIcon(icon, 112),
  );
// The padding makes a circle of 120 + 2 × 44 = 208 pixels around the icon, with the name 28 pixels
// below it.
for (const [file, icon, name] of reports)
  await draw(
    page,
    `icon/${file}.jpeg`,
    640,
    400,
    `color:${green};background:${white};font-size:38px;gap:28px`,
    `<div style="padding:44px;background:#e7efe9;border-radius:50%">${sizedIcon(icon, 120)}</div>${name}`,
  );

await draw(page, 'icon/salesforce.png', 326, 226, `color:${green}`, logo(190, 44));
await draw(page, 'icon/favicon.png', 64, 64, `color:${green}`, sizedIcon('beer', 60));
// White text on a transparent background, so it needs a dark surface behind it.
await draw(page, 'icon/logoKorvaneAppbar.png', 320, 96, `color:${white};font-size:52px`, 'Korvane');
await draw(
  page,
  'no-image.png',
  200,
  200,
  'color:#86918b;background:#f5f7f5',
  sizedIcon('image-outline', 72),
);
await draw(page, 'imgs/splash.png', 1280, 800, `color:${green}`, logo(420, 96));

// Icons and splash screens of the projects for Android and iPads. Android cuts icons to a circle or a square,
// and shows only the middle of a splash screen.
const ios = '../../tools/ios/Assets.xcassets';
/**
 * Like the path for iOS, this climbs from `src/assets/` to the root of the project, because `draw`
 * resolves paths against the assets.
 */
const android = '../../tools/android/res';
const onGreen = `color:${white};background:${green}`;
// Filled to the edges, with no rounded corners or transparency. The emblem leaves 132 pixels on
// each side.
await draw(page, `${ios}/AppIcon.appiconset/AppIcon-512@2x.png`, 1024, 1024, onGreen, emblem(760));
await draw(
  page,
  `${ios}/Splash.imageset/splash.png`,
  2732,
  2732,
  `color:${green};background:${white}`,
  logo(700, 160),
);
// Only the foreground layer of an adaptive icon, hence no background. Android shows about the
// middle 288 of these 432 pixels, so an emblem of 250 fits.
await draw(
  page,
  `${android}/mipmap-xxxhdpi/ic_launcher_foreground.png`,
  432,
  432,
  `color:${white}`,
  emblem(250),
);
// Both names get the same round picture, with transparent corners.
for (const name of ['ic_launcher', 'ic_launcher_round'])
  await draw(
    page,
    `${android}/mipmap-xxxhdpi/${name}.png`,
    192,
    192,
    `${onGreen};border-radius:50%`,
    emblem(136),
  );
await draw(page, `${android}/drawable/splash.png`, 1152, 1152, `color:${green}`, logo(540, 123));

/**
 * Draws pictures, and writes them to a source file of the simulated org, which sends them in its responses.
 */
async function drawForOrg(data: string, subject: string, drawings: Record<string, string>) {
  const encodedPictures: Record<string, string> = {};
  for (const [name, drawing] of Object.entries(drawings)) {
    await page.setContent(style + drawing);
    await page.evaluate(() => document.fonts.ready);
    // The locator must match exactly one element, so a drawing has to be a single `svg`. Its
    // `width` and `height` attributes set the size of the picture, for example 360 × 240 for a
    // scene.
    const picture = await page.locator('svg').screenshot({ type: 'jpeg', quality: 70 });
    encodedPictures[name] = picture.toString('base64');
  }
  const file = fileURLToPath(new URL(`../org/data/${data}.ts`, import.meta.url));
  const source = `/** Drawn by \`npm run pictures\`: JPEGs for ${subject}. */
export const pictures: Record<string, string> = ${JSON.stringify(encodedPictures)}`;
  // `filepath` lets Prettier choose its parser from the `.ts` extension. If no configuration is
  // found, `resolveConfig` returns null, and spreading that adds nothing.
  await writeFile(file, await format(source, { ...(await resolveConfig(file)), filepath: file }));
}
await drawForOrg('catalogue-pictures', 'the documents of the catalogue', drawings);
await drawForOrg('brand-pictures', 'the brands in their packs', brandDrawings);

// The shared style supplies `Sans` for the headings, and this one adds the regular weight as
// `Text`. The margin of `body` becomes the margin of the printed page, since `page.pdf()` adds
// none by default.
await page.setContent(`${style}<style>${fontFace('Text', 400)}
  body{font:14px/1.6 Text;margin:20mm;color:${ink}}h1,th{font-family:Sans}h1{color:${green};margin-bottom:16px}
  table{width:100%;border-collapse:collapse}td,th{text-align:left;padding:6px;border-bottom:1px solid #e2e6e3}</style>
  <h1>Surtido de territorios</h1><table><tr><th>Canal</th><th>Barril</th><th>Botella</th></tr>
  <tr><td>Bar</td><td>Korvane Clásica</td><td>Vedra Sin</td></tr>
  <tr><td>Cafetería</td><td>Korvane Clásica</td><td>Korvane Tostada</td></tr>
  <tr><td>Restaurante</td><td>Vedra Mayor</td><td>Lumbre</td></tr></table>`);
await page.evaluate(() => document.fonts.ready);
// `slice` cuts off the length of the prefix without checking it, so `pictures.pdfTest` must start
// with `./assets/`. A new PDF carries new dates, which is why it goes through `writeIfChanged`.
await writeIfChanged(new URL(pictures.pdfTest.slice('./assets/'.length), assets), await page.pdf());
drawnPaths.add(pictures.pdfTest);
// Comes after the last use of the page. An open browser could keep the process from ending.
await browser.close();

/**
 * Collects the paths from the constants and the menus. `filter(Boolean)` drops menu entries
 * without an icon, on which `replace` would fail. The last step gives all paths one form:
 * `assets/icon/a.png` and `./assets/icon/a.png` both become `./assets/icon/a.png`.
 */
const usedPaths = [
  ...Object.values(pictures),
  ...[...homeButtonsArray, ...linkButtonsArray].map(({ iconPath }) => iconPath),
  ...menuButtonsArray.flatMap(({ icon, iconActive }) => [icon, iconActive]).filter(Boolean),
].map((path) => path.replace(/^(\.\/)?/, './'));
const missingPaths = usedPaths.filter((path) => !drawnPaths.has(path));
// Runs after everything is written, so the new files remain even when this fails. A picture added
// to the application needs a row in one of the lists above, or its own call of `draw`.
if (missingPaths.length) throw new Error(`Not drawn: ${missingPaths.join(', ')}`);
// Counts distinct paths, including the PDF and the pictures for Android and iOS, but not those for
// the simulated org.
console.log(`${drawnPaths.size} pictures drawn`);
