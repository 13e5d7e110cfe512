import { pictures } from '../data/brand-pictures';
import type { ApexRoute } from './route';
import { rowOf } from './rows';

/** Each pack of a segment is a group; its brands in the order in which they are wanted. */
const segments: Record<string, string[]> = {
  Lager: ['Korvane Clásica', 'Lumbre', 'Vedra Mayor'],
  Tostada: ['Korvane Tostada', 'Vedra Mayor'],
  Especial: ['Lumbre', 'Korvane Clásica'],
  Extra: ['Vedra Mayor'],
  'Sin alcohol': ['Vedra Sin'],
};
const packs = { Barril: 12, 'Botella Hosteleria': 5, Latas: 2, 'Otras Botellas': 1 };
const groups = Object.entries(segments).flatMap(([segment, brands]) =>
  Object.entries(packs).map(([pack, weight]) => ({ segment, brands, pack, weight })),
);

/** Which groups of the assortment a point of sale sells. Distributors have no assortment. */
export const getSurtidoPdv: ApexRoute = ({ org, path: [id] }) => {
  const account = rowOf(org, 'Account', id);
  const sold = parseInt(String(account?.['VELMO_fld_CumplimientoSurtidoPicos__c']));
  if (!account || Number.isNaN(sold))
    return { resp: { codigoRespuesta: '404', mensajeRespuesta: 'La cuenta no tiene surtido' } };

  const code = Number(account['KX_fld_id__c']);
  const percentage = Number(account['VELMO_fld_CumplimientoPorcentaje__c']);
  /** As it was so many periods ago. */
  const before = (periods: number) =>
    percentage && Math.round((10 * (percentage * 4 + (code % 100) * periods)) / (4 + periods)) / 10;
  // The last month that has ended.
  const month = new Date().getMonth() || 12;
  const monthsAgo = (months: number) => ((month - months + 11) % 12) + 1;

  const lists: Record<'sold' | 'missing', Record<string, object[]>> = { sold: {}, missing: {} };
  groups.forEach(({ segment, brands, pack, weight }, at) => {
    // As 7 and the number of groups have no common divisor, this holds for exactly `sold` groups.
    const isSold = (at * 7 + code) % groups.length < sold;
    const etiqueta = `${segment}, ${pack}`;
    lists[isSold ? 'sold' : 'missing'][etiqueta] = brands.map((brand, rank) => {
      const volume = isSold ? (weight * (40 + ((code + at) % 35))) / (4 * (rank + 1)) : 0;
      return {
        prioridad: `${rank + 1}`,
        etiqueta,
        segmentoCervecero: segment,
        indicador: at % 8 ? '' : 'ESTRELLA',
        imagen: pictures[`${brand}, ${pack}`],
        volumenAcumulado: volume * 5.5,
        volumenMes: volume,
        ordenSeg: at + 1,
      };
    });
  });

  return {
    resp: { codigoRespuesta: '200', mensajeRespuesta: '' },
    cumplimiento: account['VELMO_fld_CumplimientoSurtidoPicos__c'],
    porcentajeBIM: percentage,
    porcentajeBIMAA: before(4),
    porcentajeTAM: before(2),
    porcentaje: before(1),
    mesBimestre: month,
    porcentajeMAAAA: before(3),
    porcentajeMAAA: before(2),
    porcentajeMAA: percentage,
    numberMAAAA: monthsAgo(5),
    numberMAAA: monthsAgo(3),
    numberMAA: monthsAgo(1),
    semaforo: { limiteSuperiorRojo: 20, limiteSuperiorAmarillo: 69 },
    listaSurtidoPdvSinVolumen: lists.missing,
    listaSurtidoPdvConVolumen: lists.sold,
  };
};
