import type { SelectOption } from '../../../../../components/basics/inputs/select-input/select-option';
import { developerNames } from '../../../../../constants/codes';
import type { JerarquiaMateriales } from '../../../../../models/trade-marketing';
import type { JerarquiaMaterialesDataService } from '../../../../../services/data/jerarquia-materiales-data.service';
import { competitionType } from '../potential-lines';

interface Selections {
  tipo: string;
  envase: string;
  segmento: string;
  marca: string;
}

const trees = developerNames.jerarquiaMateriales;

/**
 * Returns the options for pack, segment, brand and pack format. Each list of options is empty until the user
 * has made the previous selection.
 */
export function materialChoices(
  materials: JerarquiaMaterialesDataService,
  { tipo, envase, segmento, marca }: Selections,
): SelectOption[][] {
  const tree = (name: string) => materials.getJerarquiaMaterialesByRecordType(name);
  const childrenOf = (parent: string, level: number, nodes: JerarquiaMateriales[]) =>
    materials.getJerarquiaMaterialesNivelByPadre(nodes, parent, level);
  let lists: JerarquiaMateriales[][];
  if (tipo === competitionType) {
    // The products of competitors are in two hierarchies: packs with their pack formats, and segments with
    // their brands.
    const [formats, brands] = [
      tree(trees.KX_rt_competenciaFormato),
      tree(trees.KX_rt_competenciaMaterial),
    ];
    const topLevel = (nodes: JerarquiaMateriales[]) =>
      nodes.filter(({ KX_fld_nivel__c }) => KX_fld_nivel__c === 2);
    lists = [
      topLevel(formats),
      topLevel(brands),
      childrenOf(segmento, 3, brands),
      childrenOf(envase, 3, formats),
    ];
  } else {
    const own = tree(trees.KX_rt_propio);
    lists = [
      materials.getJerarquiaMaterialesNivel2(own),
      childrenOf(envase, 3, own),
      materials.getJerarquiaMaterialesNivel5(own, segmento),
      childrenOf(marca, 6, own),
    ];
  }
  const previousSelections = [tipo, envase, segmento, marca];
  return lists.map((nodes, index) =>
    nodes
      .filter(
        ({ KX_fld_nombre__c }) => previousSelections[index] && KX_fld_nombre__c !== 'Sin asignar',
      )
      .map(({ Id, KX_fld_nombre__c }) => ({ value: Id, label: KX_fld_nombre__c })),
  );
}
