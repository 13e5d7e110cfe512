/** Returns twelve random digits, which are very unlikely to occur twice on a tablet. */
export function generateEnvioCondiconesComercialesId(): string {
  const digits = Math.round(Date.now() * Math.random()).toString();
  return digits.slice(-12).padStart(12, '0');
}

/** Returns a temporary ID for a record that the org doesn't have yet. */
export const generateLocalId = () => `local_${generateEnvioCondiconesComercialesId()}`;

/** Whether the org doesn't know this ID, because it is local or empty. */
export const isLocalId = (id: string | null | undefined) => !id || id.startsWith('local');
