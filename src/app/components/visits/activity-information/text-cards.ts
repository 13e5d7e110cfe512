import type { VisitField } from '../visit-fields/visit-field';

interface TextCard {
  title: string;
  fields: VisitField[];
}

/**
 * Cards in which the user enters texts and figures about office work, or about a day with a distributor's
 * representative.
 */
export const textCards: Record<'office' | 'market', TextCard> = {
  office: {
    title: 'Objetivos y resultados',
    fields: [
      { title: 'Objetivos', columns: 2, text: 'Velmo_fld_objetivostxt__c' },
      { title: 'Resultados', columns: 2, text: 'Velmo_fld_resultadostxt__c' },
    ],
  },
  market: {
    title: 'Mercado',
    fields: [
      { title: 'Clientes Competencia', columns: 2, number: 'Velmo_fld_clientesCompetencia__c' },
      { title: 'Clientes Propios', columns: 1, number: 'Velmo_fld_clientesPropios__c' },
      { title: 'Clientes Visitados', columns: 1, number: 'Velmo_fld_clientesVisitados__c' },
      { title: 'Conclusiones Mercado', columns: 2, text: 'Velmo_fld_conclusionesMercado__c' },
      { title: 'Conclusiones Preventa', columns: 2, text: 'Velmo_fld_conclusionesPreventa__c' },
    ],
  },
};
