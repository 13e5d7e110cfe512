import type { Org } from '../org';
import type { Row } from '../records';
import { putLines, rowsBy } from './rows';

export const elementObject = 'Velmo_obj_visibilidad__c';
export const ownerField = 'Velmo_fld_pdv__c';

/**
 * Names of the visibility elements, which are items that advertise the brand in a bar, such as glasses and
 * awnings. They have groups, and the org returns them in this order. An asterisk marks required elements.
 */
const elements = {
  EXPERIENCIA: ['Tirador Briolan *', 'Copa Briolan *', 'Ritual de servicio', 'Carta de cervezas'],
  CALIDAD: ['Vaso de marca *', 'Grifo limpio *', 'Barril en frío *', 'Doble tiraje', 'Posavasos'],
  VISIBILIDAD: ['Medallón en el grifo *', 'Luminoso en fachada', 'Sombrillas', 'Pizarra', 'Toldo'],
};
export const groups = Object.keys(elements);

/**
 * Returns the visibility elements of a point of sale, such as an awning. Creates them at the first call. At
 * first, the org knows only for three elements of each group whether the point of sale has them.
 */
export function elementsOf(org: Org, { Id, KX_fld_id__c }: Row): Row[] {
  const [outlet, code] = [Id as string, Number(KX_fld_id__c)];
  if (!rowsBy(org, elementObject, ownerField, outlet).length) {
    const lines = Object.entries(elements).flatMap(([group, names], groupIndex) =>
      names.map((name, index) => ({
        Name: `VIS-${KX_fld_id__c}-${group[0]}${index + 1}`,
        Velmo_fld_grupo__c: group,
        Velmo_fld_parametros__c: name.replace(' *', ''),
        Velmo_fld_obligatorio__c: name.endsWith('*'),
        ...(index < 3 && {
          Velmo_fld_activado__c: (code * (groupIndex + 2) + index * 3) % 7 > code % 4,
        }),
      })),
    );
    putLines(org, elementObject, ownerField, outlet, lines);
  }
  return rowsBy(org, elementObject, ownerField, outlet);
}

export const isActive = (row: Row) => row['Velmo_fld_activado__c'] === true;

/** Returns how many of the visibility elements, such as awnings, a point of sale has, in percent. */
export function visibilityOf(org: Org, outlet: Row): number {
  const list = elementsOf(org, outlet);
  return Math.round((100 * list.filter(isActive).length) / list.length);
}
