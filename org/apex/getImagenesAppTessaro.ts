import type { ApexRoute } from './route';

const pageSize = 8;

/** Returns up to eight entries of a folder in the document catalogue, starting after the entry `lastId`. */
export const getImagenesAppTessaro: ApexRoute = ({ org, query }) => {
  const nodes = org.records
    .rows(org.records.typeOrThrow('Velmo_obj_documento__c'))
    .filter(
      (node) =>
        node['Velmo_fld_padre__c'] === query.get('parent') &&
        String(node['Velmo_fld_nivel__c']) === query.get('level'),
    );
  const lastId = query.get('lastId');
  const start = lastId ? nodes.findIndex(({ Id }) => Id === lastId) + 1 : 0;
  if (lastId && !start)
    return {
      response: {
        responseCode: '404',
        responseMessage: 'No existe el documento indicado',
        continueResponse: false,
        lastRecordId: null,
      },
    };

  const page = nodes.slice(start, start + pageSize);
  return {
    response: {
      responseCode: '200',
      responseMessage: 'OK',
      continueResponse: start + pageSize < nodes.length,
      lastRecordId: page.at(-1)?.['Id'] ?? null,
    },
    infoImage: page.length
      ? page.map((node) => ({
          url: node['Velmo_fld_url__c'],
          picture: node['Velmo_fld_imagen__c'],
          isLeaf: node['Velmo_fld_esDocumento__c'],
          name: node['Name'],
          parent: node['Velmo_fld_padre__c'],
          level: node['Velmo_fld_nivel__c'],
          extension: node['Velmo_fld_extension__c'],
        }))
      : undefined,
  };
};
