/** External system in which users write and follow the requests of some groups. */
export interface SupportTool {
  /** Caption of the button that opens the system from a request. */
  caption: string;
  /** Names of the links to the user's requests, and to a new one. */
  requestsLink: string;
  newRequestLink: string;
  /** Status and group with which the org records a new request. */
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

/** External systems by group. Requests of all other groups are handled in the org. */
const tools: Partial<Record<string, SupportTool>> = { 1: qdk, 13: qdk, 11: zuntar };
export const toolOf = (group = '') => tools[group];

/** Filters of the request list, with the states that belong to each. */
export const segments = [
  { key: 1, value: 'En Curso', states: ['1', '2', '3'] },
  { key: 2, value: 'Histórico', states: ['4', '5', '6', '7'] },
];
