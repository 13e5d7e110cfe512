/** Twelve digits that no other record made on the tablet is likely to have. */
export function generateEnvioCondiconesComercialesId(): string {
  const digits = Math.round(Date.now() * Math.random()).toString();
  return digits.slice(-12).padStart(12, '0');
}

/** Stands in for the org's id until a record created on the tablet has one. */
export const generateLocalId = () => `local_${generateEnvioCondiconesComercialesId()}`;

/** Whether the org does not know the id: it was made here, or there is none. */
export const isLocalId = (id: string | null | undefined) => !id || id.startsWith('local');
