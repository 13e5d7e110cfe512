/** Key of an element on the tablet. A symbol is not sent: the org gets back exactly what it sent. */
export const key = Symbol('key');

/** Something of the brand that can be seen at a point of sale. */
export interface VisibilityElement {
  [key]?: string;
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

const elementsOf = (lists: VisibilityLists) => groups.flatMap((group) => lists[group] ?? []);

/**
 * Adds the keys. An id can't be the key, because the org gives an element its id only at its first save. The list and
 * the label identify it, and its place among those with the same label.
 */
export const withKeys = (lists: VisibilityLists): VisibilityLists =>
  Object.fromEntries(
    Object.entries(lists).map(([group, elements]) => [
      group,
      elements?.map((one, at) => {
        const { Velmo_fld_parametros__c: label } = one;
        const alike = elements
          .slice(0, at)
          .filter((other) => other.Velmo_fld_parametros__c === label);
        return { ...one, [key]: `${group} ${label} ${alike.length}` };
      }),
    ]),
  );

export const switchesOf = (lists: VisibilityLists): Switches =>
  Object.fromEntries(elementsOf(lists).map((one) => [one[key], one.Velmo_fld_activado__c]));

/** The lists as the user has switched them. */
export const withSwitched = (lists: VisibilityLists, switched: Switches): VisibilityLists =>
  Object.fromEntries(
    Object.entries(lists).map(([group, elements]) => [
      group,
      elements?.map((one) => {
        const id = one[key]!;
        return id in switched ? { ...one, Velmo_fld_activado__c: switched[id] } : one;
      }),
    ]),
  );

/** What the org saves: every element, and how many of them are there. */
export function bodyOf(lists: VisibilityLists) {
  const listVisibilidad = elementsOf(lists);
  const active = listVisibilidad.filter((one) => one.Velmo_fld_activado__c);
  return { listVisibilidad, cumplimiento: `${active.length}/${listVisibilidad.length}` };
}
