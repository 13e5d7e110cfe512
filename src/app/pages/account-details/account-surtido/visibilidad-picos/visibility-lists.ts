/**
 * Name of the property that contains the key of a brand element. It is a symbol, because symbols are left out
 * of JSON, so that the key isn't sent to the org.
 */
export const key = Symbol('key');

/** Brand element that a point of sale can have, such as an awning or coasters. */
export interface VisibilityElement {
  [key]?: string;
  Id?: string;
  Velmo_fld_parametros__c: string;
  Velmo_fld_obligatorio__c?: boolean | null;
  /**
   * Whether the brand element is present at the point of sale. Null or undefined if no user has checked that
   * yet.
   */
  Velmo_fld_activado__c?: boolean | null;
}

/** Names of the lists of brand elements in the org. A save sends the elements in the order of these lists. */
const groups = ['EXPERIENCIA', 'CALIDAD', 'VISIBILIDAD'] as const;
export type VisibilityGroup = (typeof groups)[number];
export type VisibilityLists = Partial<Record<VisibilityGroup, VisibilityElement[] | null>>;

/** Whether each brand element is present at the point of sale, by the key of the element. */
export type ElementStates = Record<string, boolean | null | undefined>;

const elementsOf = (lists: VisibilityLists) => groups.flatMap((group) => lists[group] ?? []);

/**
 * Adds a key to each brand element. The key consists of the list, the label and a number that distinguishes
 * elements with the same label. The ID can't be the key, because the org creates it only when the element is
 * saved for the first time.
 */
export const withKeys = (lists: VisibilityLists): VisibilityLists =>
  Object.fromEntries(
    Object.entries(lists).map(([group, elements]) => [
      group,
      elements?.map((element, index) => {
        const { Velmo_fld_parametros__c: label } = element;
        const earlierDuplicates = elements
          .slice(0, index)
          .filter((other) => other.Velmo_fld_parametros__c === label);
        return { ...element, [key]: `${group} ${label} ${earlierDuplicates.length}` };
      }),
    ]),
  );

export const statesOf = (lists: VisibilityLists): ElementStates =>
  Object.fromEntries(
    elementsOf(lists).map((element) => [element[key], element.Velmo_fld_activado__c]),
  );

/** Returns the lists of brand elements with the user's unsaved changes. */
export const withChanges = (
  lists: VisibilityLists,
  changedStates: ElementStates,
): VisibilityLists =>
  Object.fromEntries(
    Object.entries(lists).map(([group, elements]) => [
      group,
      elements?.map((element) => {
        const id = element[key]!;
        return id in changedStates
          ? { ...element, Velmo_fld_activado__c: changedStates[id] }
          : element;
      }),
    ]),
  );

/** Returns the body of a save request: all brand elements, and the number of elements that are present. */
export function bodyOf(lists: VisibilityLists) {
  const listVisibilidad = elementsOf(lists);
  const active = listVisibilidad.filter((element) => element.Velmo_fld_activado__c);
  return { listVisibilidad, cumplimiento: `${active.length}/${listVisibilidad.length}` };
}
