/** Events that Capacitor itself sends to `document`. */
const capacitorEvents = ['backbutton', 'deviceready'];

/**
 * Lets listeners of `document` run in the zone in which they were added, as all other listeners do. On tablets Capacitor
 * replaces `document.addEventListener` before zone.js can prepare it.
 */
export function keepZones(document: Document): void {
  if (!Object.hasOwn(document, 'addEventListener')) return;
  const ofCapacitor = document.addEventListener;
  Reflect.deleteProperty(document, 'addEventListener');
  const withZone = document.addEventListener;
  document.addEventListener = (...listener: Parameters<typeof withZone>) =>
    (capacitorEvents.includes(listener[0]) ? ofCapacitor : withZone).apply(document, listener);
}
