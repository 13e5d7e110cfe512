/*
 * Reads and replaces the estimated volumes by product of a point of sale in the programme. The two
 * POST services share one implementation and differ only in the flag they store, from which the
 * GET service derives its message. A point of sale outside the programme is refused before its
 * lines are read or changed.
 */
import type { Org } from '../org';
import { accepted, productOf, programmeDistributors, refused, replaceLines } from './programme';
import type { ApexRoute } from './route';
import { rowOf, rowsBy } from './rows';

const lines = 'Lum_obj_resegmentacion__c';
const ownerField = 'Lum_fld_pdv__c';

const isInProgramme = (org: Org, outlet: string) =>
  rowOf(org, 'Account', outlet)?.['Lum_fld_incluidoEnLumaro__c'] === true;
const notInProgramme = refused('El punto de venta no está en el programa');

export const getResegmentar: ApexRoute = ({ org, path: [outlet] }) => {
  if (!isInProgramme(org, outlet)) return { wpCod: notInProgramme };
  const list = rowsBy(org, lines, ownerField, outlet);
  // One sent line is enough for the first message. An empty list gives the second.
  return {
    wpCod: accepted,
    mensajeInformativo: list.some(({ Lum_fld_enviado__c }) => Lum_fld_enviado__c)
      ? 'Resegmentación enviada'
      : 'Resegmentación sin enviar',
    distribuidores: programmeDistributors(org, outlet),
    lstVolumenEstimado: list.map(({ Id, Lum_fld_producto__c, Lum_fld_volumen__c }) => ({
      id: Id,
      ...productOf(org, Lum_fld_producto__c),
      volEstimado: Lum_fld_volumen__c,
    })),
  };
};

interface Body {
  lstResegmentar: { id: string; idProducto: string; volEstimado: number }[];
}

const replace =
  (isSent: boolean): ApexRoute =>
  ({ org, path: [outlet], body }) => {
    if (!isInProgramme(org, outlet)) return notInProgramme;
    // The request's list replaces the stored one, so lines left out are removed. All lines get the
    // same flag.
    const list = (body as Body).lstResegmentar.map(({ id, idProducto, volEstimado }) => ({
      Id: id,
      Lum_fld_producto__c: idProducto,
      Lum_fld_volumen__c: volEstimado,
      Lum_fld_enviado__c: isSent,
    }));
    return replaceLines(org, lines, ownerField, outlet, list);
  };

export const postGuardarResegmentar = replace(false);
export const postEnviarResegmentar = replace(true);
