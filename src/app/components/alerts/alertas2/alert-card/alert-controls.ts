import type { Alerta } from '../../../../models/alert';
import type { AlertRow } from '../alert-row';

/** Actions of the buttons on an alert card. */
export type Action = 'visit' | 'answer' | 'review' | 'policies' | 'debts' | 'details';

interface Control {
  action: Action;
  text: string;
  /**
   * Whether the button can be emphasised as the card's main button. Buttons that open a page or decline a
   * visit are never emphasised.
   */
  isMain?: boolean;
}

const allControls: (Omit<Control, 'text'> & {
  text: string | ((alerta: Alerta, hasVisit: boolean) => string);
  isOffered: (row: AlertRow) => unknown;
})[] = [
  {
    action: 'visit',
    text: ({ Velmo_fld_visitaCritica__c: isCritical }, hasVisit) => {
      if (hasVisit) return 'Cerrar Alerta';
      return isCritical ? 'Agendar Visita Critica' : 'Agendar Visita';
    },
    isMain: true,
    isOffered: ({ alerta }) => alerta.Velmo_fld_generaVisita__c,
  },
  {
    action: 'answer',
    text: 'Gestionar Alerta',
    isMain: true,
    isOffered: ({ alerta }) =>
      alerta.Velmo_fld_gestionarAlerta__c && alerta.Velmo_fld_nombreGestionarAlerta__c,
  },
  {
    action: 'review',
    text: 'Alerta Revisada',
    isMain: true,
    isOffered: ({ alerta }) => alerta.Velmo_fld_cerrarAlerta__c,
  },
  {
    action: 'answer',
    text: 'No procede visita',
    isOffered: ({ alerta }) =>
      alerta.Velmo_fld_gestionarAlerta__c && !alerta.Velmo_fld_nombreGestionarAlerta__c,
  },
  {
    action: 'policies',
    text: 'Ir a Pol. Comerciales',
    // The button opens the account's page, which shows the commercial policies. Accounts that aren't on the
    // tablet have no page.
    isOffered: ({ alerta, pdv }) => pdv && alerta.Velmo_fld_polComerciales__c,
  },
  {
    action: 'debts',
    text: 'Ir a Exp. Morosidad',
    isOffered: ({ alerta }) => alerta.Velmo_fld_expMorosidad__c,
  },
  {
    action: 'details',
    text: 'Más Info',
    isOffered: ({ alerta }) => alerta.Velmo_fld_masInfo__c,
  },
];

/**
 * Returns the buttons of an alert card, the most important first. `hasVisit` means that a visit was created
 * from the alert, although the alert is still open.
 */
export const controlsOf = (row: AlertRow, hasVisit = false): Control[] =>
  allControls
    .filter(({ isOffered }) => isOffered(row))
    .map(({ action, text, isMain }, index) => ({
      action,
      text: typeof text === 'string' ? text : text(row.alerta, hasVisit),
      isMain: !index && isMain,
    }));

/** Returns the priority of the alert in words. The org stores the priority as a number or as text. */
export const priorityOf = ({ Velmo_fld_prioridad__c: priority }: Alerta): string =>
  ['', 'ALTA', 'MEDIA', 'BAJA'][Number(priority)] ?? '';

/**
 * Whether the card marks the alert as "pendiente de gestionar": the org has set a remark, and the alert isn't
 * postponed to `today` or later.
 */
export const isPending = (
  { Velmo_fld_remark__c: remark }: Alerta,
  postponedTo: string,
  today: string,
): boolean => !!remark && postponedTo < today;
