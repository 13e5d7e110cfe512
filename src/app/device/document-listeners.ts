/** Events of `document` that Capacitor, not the browser, sends. */
const capacitorEvents = ['backbutton', 'deviceready'];

/**
 * Makes event listeners of `document` run in the zone in which they were added. On tablets, they would
 * otherwise run outside any zone, because Capacitor replaces `document.addEventListener` before zone.js can
 * patch it.
 */
export function patchDocumentListeners(document: Document): void {
  if (!Object.hasOwn(document, 'addEventListener')) return;
  const addCapacitorListener = document.addEventListener;
  Reflect.deleteProperty(document, 'addEventListener');
  const addZoneListener = document.addEventListener;
  document.addEventListener = (...listener: Parameters<typeof addZoneListener>) =>
    (capacitorEvents.includes(listener[0]) ? addCapacitorListener : addZoneListener).apply(
      document,
      listener,
    );
}
