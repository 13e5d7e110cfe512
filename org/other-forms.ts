/**
 * Name of the field that `inOtherForm` adds to all objects. The real org may send fields that Velmo doesn't
 * know.
 */
const unknownField = 'ultimaLectura';

/** Services that never send null instead of an empty list. */
const servicesWithoutNullLists = ['getPoliticaComercial', 'volumenes'];

/** Fields whose value is an object with data as its keys, such as the names of product groups. */
const fieldsWithGroups = [
  'mapaVisibilidad',
  'listaSurtidoPdvConVolumen',
  'listaSurtidoPdvSinVolumen',
];

let responseCount = 0;

/**
 * Converts the response of an Apex service to another form that the real org may use:
 *
 * - null instead of an empty list or text;
 * - a further field in each object, with a new value in each response;
 * - all fields in reverse order.
 */
export function inOtherForm(service: string, response: unknown): unknown {
  // Some services encode their response as JSON several times.
  if (typeof response === 'string')
    return JSON.stringify(inOtherForm(service, JSON.parse(response)));

  const lastRead = `${++responseCount}`;
  const convert = (value: unknown, isGrouped = false): unknown => {
    if (value === '') return null;
    if (Array.isArray(value))
      return value.length || servicesWithoutNullLists.includes(service)
        ? value.map((element) => convert(element))
        : null;
    if (!value || typeof value !== 'object') return value;
    const fields = Object.entries(value).map(([name, content]): [string, unknown] => [
      name,
      convert(content, fieldsWithGroups.includes(name)),
    ]);
    if (!isGrouped) fields.push([unknownField, lastRead]);
    return Object.fromEntries(fields.reverse());
  };
  if (Array.isArray(response)) return response.map((element) => convert(element));
  // The keys of `home` are the IDs of accounts.
  return convert(response, service === 'home');
}

/**
 * Reviver for `JSON.parse` that leaves out the field that `inOtherForm` has added, because the application
 * sends some records back as it has received them.
 */
export const withoutUnknownField = (name: string, value: unknown) =>
  name === unknownField ? undefined : value;
