import { groupBy } from '../../../services/utils/lists';
import { sortRows } from '../../../services/utils/sort-rows';

/** Promotional module: a promotion that a distributor offers its customers for a limited time. */
export interface ModuloPromocional {
  Id: string;
  Lum_fld_ZolkCode__c: string;
  Lum_fld_Descripcion__c: string | null;
  Lum_fld_FechaInicio__c: string | null;
  Lum_fld_FechaFin__c: string | null;
  Lum_fld_TipoModulo__c: string | null;
  /** Percentage as a fraction: 0.25 for 25 %. */
  Lum_fld_Porcentaje__c: number | null;
}

/** Product of a promotional module. Customers either buy it or get it free of charge. */
export interface ModuloSKU {
  Id: string;
  Lum_fld_ModuloPromocional__c: string;
  Lum_fld_SKU__c: string | null;
  Lum_fld_Description__c: string | null;
  Lum_fld_Boxes__c: number | null;
  RecordType: { Name: string } | null;
}

/**
 * Returns the promotional modules sorted by code and start date. Leaves out modules without products, because
 * they are unfinished.
 */
export function offeredModules(modules: ModuloPromocional[], skus: ModuloSKU[]) {
  const skusByModule = groupBy(skus, 'Lum_fld_ModuloPromocional__c');
  const modulesByStart = sortRows(modules, { by: 'Lum_fld_FechaInicio__c', descending: false });
  return sortRows(modulesByStart, { by: 'Lum_fld_ZolkCode__c', descending: false }).flatMap(
    (module) => {
      const listaSKUs = skusByModule.get(module.Id);
      if (!listaSKUs) return [];
      const lists = [
        { name: 'Vendes', skus: listaSKUs },
        {
          name: 'Regalas',
          skus: listaSKUs.filter(({ RecordType }) => RecordType?.Name === 'Regalas'),
        },
      ];
      return { module, lists };
    },
  );
}
