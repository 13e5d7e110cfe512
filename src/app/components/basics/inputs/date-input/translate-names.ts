const spanishNames: Record<string, string> = {
  'Previous month': 'Mes anterior',
  'Next month': 'Mes siguiente',
  'Show year picker': 'Elegir mes y año',
  'Hide year picker': 'Volver al calendario',
  'Select a month': 'Mes',
  'Select a year': 'Año',
  'Select an hour': 'Hora',
  'Select a minute': 'Minuto',
  Today: 'Hoy',
};

/**
 * Translates the names of the buttons and wheels in Ionic's date picker, which screen readers announce. The
 * name of the current day starts with "Today, " and continues in Spanish.
 */
export function translateNames({ shadowRoot }: HTMLElement): void {
  const translate = () => {
    const buttons = [...shadowRoot!.querySelectorAll('ion-button')];
    for (const root of [shadowRoot!, ...buttons.map((button) => button.shadowRoot!)])
      for (const element of root.querySelectorAll('[aria-label]')) {
        const [name, ...day] = element.getAttribute('aria-label')!.split(', ');
        const spanishName = spanishNames[name];
        if (spanishName) element.setAttribute('aria-label', [spanishName, ...day].join(', '));
      }
  };
  translate();
  // The button that shows the months and years changes its name with each tap.
  new MutationObserver(translate).observe(shadowRoot!, {
    attributeFilter: ['aria-label'],
    subtree: true,
  });
}
