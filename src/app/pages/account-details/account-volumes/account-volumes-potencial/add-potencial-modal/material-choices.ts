import type { SelectOption } from '../../../../../components/basics/inputs/select-input/select-option';
import { developerNames } from '../../../../../constants/codes';
import type { JerarquiaMateriales } from '../../../../../models/trade-marketing';
import type { JerarquiaMaterialesDataService } from '../../../../../services/data/jerarquia-materiales-data.service';
import { competition } from '../potential-lines';

interface Chosen {
  tipo: string;
  envase: string;
  segmento: string;
  marca: string;
}

const trees = developerNames.jerarquiaMateriales;

/**
 * Returns the available packs, segments, brands and formats. Each list is empty until the user has
 * made the previous selection.
 */
export function materialChoices(
  materials: JerarquiaMaterialesDataService,
  { tipo, envase, segmento, marca }: Chosen,
): SelectOption[][] {
  const tree = (name: string) => materials.getJerarquiaMaterialesByRecordType(name);
  const below = (parent: string, level: number, nodes: JerarquiaMateriales[]) =>
    materials.getJerarquiaMaterialesNivelByPadre(nodes, parent, level);
  let lists: JerarquiaMateriales[][];
  if (tipo === competition) {
    // Competitors have two hierarchies: packs with their formats, and segments with their brands.
    const [formats, brands] = [
      tree(trees.KX_rt_competenciaFormato),
      tree(trees.KX_rt_competenciaMaterial),
    ];
    const top = (nodes: JerarquiaMateriales[]) =>
      nodes.filter(({ KX_fld_nivel__c }) => KX_fld_nivel__c === 2);
    lists = [top(formats), top(brands), below(segmento, 3, brands), below(envase, 3, formats)];
  } else {
    const own = tree(trees.KX_rt_propio);
    lists = [
      materials.getJerarquiaMaterialesNivel2(own),
      below(envase, 3, own),
      materials.getJerarquiaMaterialesNivel5(own, segmento),
      below(marca, 6, own),
    ];
  }
  const above = [tipo, envase, segmento, marca];
  return lists.map((nodes, at) =>
    nodes
      .filter(({ KX_fld_nombre__c }) => above[at] && KX_fld_nombre__c !== 'Sin asignar')
      .map(({ Id, KX_fld_nombre__c }) => ({ value: Id, label: KX_fld_nombre__c })),
  );
}
