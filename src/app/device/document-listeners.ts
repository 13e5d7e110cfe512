/** Events of `document` that Capacitor dispatches itself. */
const capacitorEvents = ['backbutton', 'deviceready'];

/**
 * Makes listeners of `document` run in the zone in which they were added. On tablets, Capacitor prevents this
 * by replacing `document.addEventListener` before zone.js can patch it.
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
