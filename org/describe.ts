import type { Records } from './records';
import type { Choice, Field, ObjectType } from './schema/define';

export const typeNames: Record<Field['kind'], string> = {
  text: 'string',
  number: 'double',
  flag: 'boolean',
  day: 'date',
  time: 'datetime',
  lookup: 'reference',
  address: 'address',
};

export function describe(records: Records, type: ObjectType): object {
  const fields = [...type.fields.values()].map((field) => ({
    name: field.name,
    type: field.choices ? 'picklist' : typeNames[field.kind],
    updateable: !field.readOnly,
    referenceTo: field.refersTo ? [field.refersTo] : [],
    controllerName: field.controller?.split('.').at(-1) ?? null,
    picklistValues: (field.choices ?? []).map((choice) => ({
      active: choice.active,
      defaultValue: choice.defaultValue,
      label: choice.label,
      validFor: validFor(choice, controllingEntries(records, type, field)),
      value: choice.value,
    })),
  }));
  return { name: type.name, keyPrefix: type.prefix, fields };
}

/**
 * Returns the entries of the picklist on which another picklist depends. The subgroups of support requests,
 * for example, depend on the group. Returns undefined if the field doesn't depend on any picklist.
 */
function controllingEntries(
  records: Records,
  type: ObjectType,
  field: Field,
): Choice[] | undefined {
  if (!field.controller) return undefined;
  const [name, object] = field.controller.split('.').reverse();
  const owner = object ? records.type(object) : type;
  return owner?.fields.get(name.toLowerCase())?.choices ?? [];
}

function validFor(choice: Choice, controllingChoices: Choice[] | undefined): string | null {
  if (!Array.isArray(choice.validFor)) return choice.validFor;
  return controllingChoices ? bitmap(controllingChoices, choice.validFor) : null;
}

/**
 * Encodes for which values of another picklist an entry is valid, for example for which groups of support
 * requests a subgroup. The result is a Base64 bitmap with one bit for each value. The first value has the
 * highest bit.
 */
function bitmap(controllingChoices: Choice[], values: string[]): string {
  const bytes = Buffer.alloc(Math.ceil(Math.max(controllingChoices.length, 1) / 24) * 3);
  controllingChoices.forEach(({ value }, index) => {
    if (values.includes(value)) bytes[index >> 3] |= 0x80 >> (index & 7);
  });
  return bytes.toString('base64');
}
