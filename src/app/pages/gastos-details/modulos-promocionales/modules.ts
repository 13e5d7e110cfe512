import { groupBy } from '../../../services/utils/lists';
import { inOrder } from '../../../services/utils/in-order';

/** What a distributor offers his customers for a time. */
export interface ModuloPromocional {
  Id: string;
  Lum_fld_ZolkCode__c: string;
  Lum_fld_Descripcion__c: string | null;
  Lum_fld_FechaInicio__c: string | null;
  Lum_fld_FechaFin__c: string | null;
  Lum_fld_TipoModulo__c: string | null;
  /** A fraction. */
  Lum_fld_Porcentaje__c: number | null;
}

/** A product of a module, sold or given away. */
export interface ModuloSKU {
  Id: string;
  Lum_fld_ModuloPromocional__c: string;
  Lum_fld_SKU__c: string | null;
  Lum_fld_Description__c: string | null;
  Lum_fld_Boxes__c: number | null;
  RecordType: { Name: string } | null;
}

/** By code and start. A module whose products are still to be chosen is not offered yet. */
export function offeredModules(modules: ModuloPromocional[], skus: ModuloSKU[]) {
  const skusOf = groupBy(skus, 'Lum_fld_ModuloPromocional__c');
  const byStart = inOrder(modules, { by: 'Lum_fld_FechaInicio__c', descending: false });
  return inOrder(byStart, { by: 'Lum_fld_ZolkCode__c', descending: false }).flatMap((module) => {
    const listaSKUs = skusOf.get(module.Id);
    if (!listaSKUs) return [];
    const lists = [
      { name: 'Vendes', skus: listaSKUs },
      {
        name: 'Regalas',
        skus: listaSKUs.filter(({ RecordType }) => RecordType?.Name === 'Regalas'),
      },
    ];
    return { module, lists };
  });
}
