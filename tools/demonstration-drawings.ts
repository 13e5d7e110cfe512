/** Drawings for the demo data. Each is 360 × 240 pixels, with room for a caption at the bottom. */
import { brands } from '../org/schema/trade';

const shading = (shade: string, shine: string) => `<linearGradient id="${shade.slice(1)}">
  <stop stop-color="${shade}"/><stop offset=".3" stop-color="${shine}"/><stop offset=".55" stop-color="${shade}"/>
</linearGradient>`;
const korvane = '#024f17';
const green = '#0b5a22';
const brown = '#6b3d14';
const steel = '#a9b2ad';
const beer = '#e9a100';
const fill = (shade: string) => `fill="url(#${shade.slice(1)})"`;
const placeAt = (x: number, scale: number, drawing: string) =>
  `<g transform="translate(${x} 186) scale(${scale})">
    <ellipse rx="44" ry="5" fill="#024f17" opacity=".16"/>${drawing}</g>`;

// Objects in the drawings, such as bottles. The point 0, 0 is in the middle of their lower edge.
const bottle = (shade: string, mark = korvane) => `
  <path ${fill(shade)} d="M-9-150h18v42c0 16 15 20 15 40v60q0 8-8 8h-32q-8 0-8-8v-60c0-20 15-24 15-40z"/>
  <rect x="-10" y="-158" width="20" height="11" rx="3" fill="#ffc100"/>
  <rect x="-24" y="-62" width="48" height="40" fill="#fbf7ea"/>
  <rect x="-24" y="-46" width="48" height="9" fill="${mark}"/>`;
const glass = `
  <path ${fill(beer)} d="M-31-112h62l-9 106q-1 6-7 6h-30q-6 0-7-6z"/>
  <path fill="#fffdf6" d="M-34-108a14 14 0 0 1 10-22 17 17 0 0 1 28-5 15 15 0 0 1 24 8 13 13 0 0 1 5 20q-3 10-12 8-5 9-13 3-9 7-17 0-20 4-25-12z"/>`;
const can = (shade = green, mark = korvane) => `
  <path ${fill(steel)} d="M-24-122h48l6 10v104l-6 8h-48l-6-8v-104z"/>
  <rect ${fill(shade)} x="-30" y="-110" width="60" height="100"/>
  <circle cy="-60" r="19" fill="#ffc100"/><circle cy="-60" r="13" fill="${mark}"/>`;
const keg = (mark = korvane) => `
  <path ${fill(steel)} d="M-42-148h84v20h-84z"/>
  <rect x="-20" y="-143" width="40" height="9" rx="4.5" fill="#5d6762"/>
  <rect ${fill(steel)} x="-52" y="-132" width="104" height="132" rx="14"/>
  <path stroke="#7d8782" stroke-width="4" d="M-52-98h104M-52-34h104"/>
  <rect x="-27" y="-86" width="54" height="40" rx="6" fill="${mark}"/>
  <circle cy="-66" r="11" fill="#ffc100"/>`;

const wide = 'width="360" height="240"';
/** Frame for drawings that are used as square pictures. Shows the middle of a drawing, slightly reduced. */
const square = 'width="200" height="200" viewBox="60 0 240 240"';
const draw = (frame: string, ...things: string[]) => `<svg ${frame}>
  <defs>${shading(green, '#3f8f57')}${shading(brown, '#a5682c')}${shading(steel, '#eef2ef')}
    ${shading(beer, '#ffcf4a')}</defs>
  <path fill="#e7efe9" d="M0 0h360v240H0z"/><path fill="#d5e3d9" d="M0 172h360v68H0z"/>${things.join('')}</svg>`;
const scene = (...things: string[]) => draw(wide, ...things);

/**
 * Returns the caption of a drawing. Only the pictures of channels and of brands have a caption, which is
 * their name.
 */
const caption = (name: string) =>
  `<text x="180" y="224" text-anchor="middle" font-size="24" font-family="Sans" fill="#024f17">${name}</text>`;
const withCaption = (name: string, ...things: string[]) => scene(...things, caption(name));

export const drawings = {
  Barril: scene(placeAt(180, 1, keg())),
  'Botella Hosteleria': scene(placeAt(145, 1, bottle(brown)), placeAt(222, 0.95, glass)),
  Latas: scene(placeAt(140, 1, can()), placeAt(215, 1, can())),
  'Otras Botellas': scene(
    placeAt(115, 0.85, bottle(green)),
    placeAt(180, 1, bottle(brown)),
    placeAt(245, 0.85, bottle(green)),
  ),
  Documento: scene(placeAt(180, 1.1, glass)),
  Bar: withCaption('Bar', placeAt(140, 1, glass), placeAt(220, 1, glass)),
  Cafetería: withCaption('Cafetería', placeAt(145, 1, bottle(green)), placeAt(220, 0.95, glass)),
  Restaurante: withCaption(
    'Restaurante',
    placeAt(110, 0.9, glass),
    placeAt(180, 1, bottle(brown)),
    placeAt(250, 0.9, glass),
  ),
};

/** Colours for the labels and cans of each brand, in the order of `brands`. */
const brandColours = [korvane, '#8a3b12', '#b5651d', '#1f3a6e', '#2b7f9e'];
const drawPacks = (mark: string, glass: string): Record<string, string> => ({
  Barril: placeAt(180, 1, keg(mark)),
  'Botella Hosteleria': placeAt(180, 1, bottle(glass, mark)),
  Latas: shading(mark, '#d9e3dd') + placeAt(180, 1, can(mark, mark)),
  'Otras Botellas':
    placeAt(150, 0.85, bottle(glass, mark)) + placeAt(210, 0.85, bottle(glass, mark)),
});

/** Drawings of every brand in every kind of pack, by names such as "Lumbre, Latas". */
export const brandDrawings = Object.fromEntries(
  brands.flatMap((brand, index) =>
    Object.entries(drawPacks(brandColours[index], index % 2 ? brown : green)).map(
      ([pack, drawing]) => [`${brand}, ${pack}`, draw(square, drawing, caption(brand))],
    ),
  ),
);
