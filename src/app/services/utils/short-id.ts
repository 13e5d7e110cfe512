/**
 * Returns the first 15 characters of an ID, which identify the record. Salesforce has two forms of each ID: one
 * with 18 characters, and one with only these 15. Responses normally have the long form, but some services may
 * send the short one. To find the record for an ID from such a service, compare the short forms of both IDs.
 * Then use the record's own ID.
 */
export const shortId = (id: string) => id.slice(0, 15);
