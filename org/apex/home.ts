import type { ApexRoute } from './route';

/** Sales and assortment of points of sale, for the cards of the week. Distributors have none. */
export const home: ApexRoute = ({ org, body }) => {
  const accounts = org.records.rows(org.records.typeOrRefuse('Account'));
  const asked = new Set(body as string[]);
  return Object.fromEntries(
    accounts
      .filter((account) => asked.has(account['Id'] as string))
      .filter((account) => account['VELMO_fld_CumplimientoPorcentaje__c'] !== undefined)
      .map((account) => {
        const code = Number(account['KX_fld_id__c']);
        return [
          account['Id'],
          {
            acumuladoAcVentaAnioActual: ((code * 7919) % 240000) / 10,
            diferenciaAcVentaActualYAnterior: (code % 5) - 2,
            cumplimientoPicos: code % 9 ? account['VELMO_fld_CumplimientoPorcentaje__c'] : null,
          },
        ];
      }),
  );
};
