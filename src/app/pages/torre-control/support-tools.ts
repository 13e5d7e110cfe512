/** A system of its own, in which the requests of some groups are written and followed. */
export interface SupportTool {
  /** What leads there from a request. */
  caption: string;
  /** Names of the links to the user's requests, and to a new one. */
  requests: string;
  newRequest: string;
  /** How the org notes a new one. */
  Status: string;
  Velmo_fld_grupo__c: string;
}

const qdk: SupportTool = {
  caption: 'Ir a QDK',
  requests: 'ticketsQDK',
  newRequest: 'crearTicketQDK',
  Status: '6',
  Velmo_fld_grupo__c: '1',
};
const zuntar: SupportTool = {
  caption: 'Ir a Zuntar',
  requests: 'zuntar',
  newRequest: 'zuntar',
  Status: '7',
  Velmo_fld_grupo__c: '11',
};

/** By the group of a request. The org answers all others itself. */
const tools: Partial<Record<string, SupportTool>> = { 1: qdk, 13: qdk, 11: zuntar };
export const toolOf = (group = '') => tools[group];

/** The segments of the list, and which states belong to each. */
export const segments = [
  { key: 1, value: 'En Curso', states: ['1', '2', '3'] },
  { key: 2, value: 'Histórico', states: ['4', '5', '6', '7'] },
];
