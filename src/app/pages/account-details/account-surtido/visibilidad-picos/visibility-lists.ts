/** Something of the brand that can be seen at a point of sale. The org gets back all that it sent. */
export interface VisibilityElement {
  Id?: string;
  Velmo_fld_parametros__c: string;
  Velmo_fld_obligatorio__c?: boolean | null;
  /** It is there. Nothing as long as nobody has looked. */
  Velmo_fld_activado__c?: boolean | null;
}

/** As the org names them, in the order in which it takes them. */
const groups = ['EXPERIENCIA', 'CALIDAD', 'VISIBILIDAD'] as const;
export type VisibilityGroup = (typeof groups)[number];
export type VisibilityLists = Partial<Record<VisibilityGroup, VisibilityElement[] | null>>;

/** Whether each element is there, by its key. */
export type Switches = Record<string, boolean | null | undefined>;

/** An element that was never saved may have no id. */
export const keyOf = ({ Id, Velmo_fld_parametros__c }: VisibilityElement) =>
  Id ?? Velmo_fld_parametros__c;

const elementsOf = (lists: VisibilityLists) => groups.flatMap((group) => lists[group] ?? []);

export const switchesOf = (lists: VisibilityLists): Switches =>
  Object.fromEntries(elementsOf(lists).map((one) => [keyOf(one), one.Velmo_fld_activado__c]));

/** The lists as the user has switched them. */
export const withSwitched = (lists: VisibilityLists, switched: Switches): VisibilityLists =>
  Object.fromEntries(
    Object.entries(lists).map(([group, elements]) => [
      group,
      elements?.map((one) =>
        keyOf(one) in switched ? { ...one, Velmo_fld_activado__c: switched[keyOf(one)] } : one,
      ),
    ]),
  );

/** What the org saves: every element, and how many of them are there. */
export function bodyOf(lists: VisibilityLists) {
  const listVisibilidad = elementsOf(lists);
  const active = listVisibilidad.filter((one) => one.Velmo_fld_activado__c);
  return { listVisibilidad, cumplimiento: `${active.length}/${listVisibilidad.length}` };
}
