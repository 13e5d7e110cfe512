/** Property with the key of a visibility element. Symbols are left out of requests to the org. */
export const key = Symbol('key');

/** Brand element that a point of sale can have, such as an awning or coasters. */
export interface VisibilityElement {
  [key]?: string;
  Id?: string;
  Velmo_fld_parametros__c: string;
  Velmo_fld_obligatorio__c?: boolean | null;
  /** Whether the element is present. Null or undefined until a user has checked it. */
  Velmo_fld_activado__c?: boolean | null;
}

/** Names of the lists in the org, in the order in which their elements are sent. */
const groups = ['EXPERIENCIA', 'CALIDAD', 'VISIBILIDAD'] as const;
export type VisibilityGroup = (typeof groups)[number];
export type VisibilityLists = Partial<Record<VisibilityGroup, VisibilityElement[] | null>>;

/** Whether each element is present, by its key. */
export type ElementStates = Record<string, boolean | null | undefined>;

const elementsOf = (lists: VisibilityLists) => groups.flatMap((group) => lists[group] ?? []);

/**
 * Adds a key to each element, made of its list, its label and its position among equal labels. The ID can't
 * be used, because the org creates it only at the first save.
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

/** Returns the visibility lists with the user's unsaved changes. */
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

/** Returns the body for a save: all elements, and how many of them are present. */
export function bodyOf(lists: VisibilityLists) {
  const listVisibilidad = elementsOf(lists);
  const active = listVisibilidad.filter((element) => element.Velmo_fld_activado__c);
  return { listVisibilidad, cumplimiento: `${active.length}/${listVisibilidad.length}` };
}
