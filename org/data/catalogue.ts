import { brands, packs } from '../schema/trade';
import { pictures } from './catalogue-pictures';
import type { Seed } from './seed';

/**
 * Folder of the document catalogue, with its entries by name. The value of a subfolder is its content, and
 * the value of a document is its file extension, such as "pdf".
 */
interface Folder {
  [name: string]: Folder | string;
}

const sections: Record<string, Folder> = {
  info: {
    'Marcas & envases': Object.fromEntries(
      brands.flatMap((brand) => packs.map((pack) => [`${brand}, ${pack}`, 'pdf'])),
    ),
    'Sistemas de frio': {
      'Ordenes Comerciales': 'pdf',
      'Manual del enfriador': 'pdf',
      Barriles: { 'Limpieza de grifos': 'pdf', 'Cambio de barril': 'mp4' },
    },
    'Surtido y Visibilidad': { 'DT Centro': { Bar: 'pdf', Cafetería: 'pdf', Restaurante: 'pdf' } },
    'Cartas por zona': {
      Nordeste: {
        '24-91': 'pdf',
        'Resto de Cataluna': {
          'Costa Brava': {
            'Cadaqués y Roses': {
              'Verano + terrazas': { 'Carta de barril': 'pdf', 'Carta 0,0 %': 'pdf' },
            },
          },
        },
      },
    },
  },
  reporting: {
    'Ventas del mes': 'pdf',
    Visitas: { 'Visitas por gestor': 'pdf', 'Visitas por canal': 'pdf' },
  },
};

/**
 * Numbers that the org gives to the levels of nested folders, from the outside to the inside. The org doesn't
 * use the numbers 1 and 6.
 */
const levels = [0, 2, 3, 4, 5, 7, 8];

/**
 * Returns the picture of a document. If the document has no picture of its own, returns the picture of its
 * kind of pack, such as kegs, or else a default picture.
 */
const pictureOf = (name: string) =>
  pictures[name] ?? pictures[name.split(', ').at(-1)!] ?? pictures['Documento'];

/** Creates the two sections of the document catalogue, with their folders and documents. */
export function makeCatalogue(seed: Seed, origin: string): void {
  const fill = (parent: string, folder: Folder, depth: number) => {
    for (const [Name, content] of Object.entries(folder)) {
      const isDocument = typeof content === 'string';
      seed.add('Velmo_obj_documento__c', {
        Name,
        Velmo_fld_padre__c: parent,
        Velmo_fld_nivel__c: levels[depth],
        Velmo_fld_esDocumento__c: isDocument,
        Velmo_fld_imagen__c: isDocument ? pictureOf(Name) : null,
        Velmo_fld_extension__c: isDocument ? content : null,
        Velmo_fld_url__c: isDocument ? `${origin}/links/${encodeURIComponent(Name)}` : null,
      });
      if (!isDocument) fill(Name, content, depth + 1);
    }
  };
  for (const [section, folder] of Object.entries(sections)) fill(section, folder, 0);
}
