/**
 * External system in which users write support requests of certain groups, and follow their progress. These
 * groups have no form in Velmo.
 */
export interface SupportTool {
  /** Text of the button that opens the external system from the list of support requests. */
  caption: string;
  /** Name of the external link that opens the user's support requests in the external system. */
  requestsLink: string;
  /** Name of the external link that opens the form for a new support request. */
  newRequestLink: string;
  /**
   * Codes of the status and the group that the org stores when the user starts a support request in the
   * external system.
   */
  Status: string;
  Velmo_fld_grupo__c: string;
}

const qdk: SupportTool = {
  caption: 'Ir a QDK',
  requestsLink: 'ticketsQDK',
  newRequestLink: 'crearTicketQDK',
  Status: '6',
  Velmo_fld_grupo__c: '1',
};
const zuntar: SupportTool = {
  caption: 'Ir a Zuntar',
  requestsLink: 'zuntar',
  newRequestLink: 'zuntar',
  Status: '7',
  Velmo_fld_grupo__c: '11',
};

/**
 * External systems, by the code of their group. For all other groups, users write their support requests in
 * Velmo.
 */
const tools: Partial<Record<string, SupportTool>> = { 1: qdk, 13: qdk, 11: zuntar };
export const toolOf = (group = '') => tools[group];

/** Filters for the list of support requests, with the codes of the states that each filter includes. */
export const segments = [
  { key: 1, value: 'En Curso', states: ['1', '2', '3'] },
  { key: 2, value: 'Histórico', states: ['4', '5', '6', '7'] },
];
