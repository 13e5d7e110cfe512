import type { Org } from '../org';
import type { Row } from '../records';
import { timeText } from '../writes';
import { accepted, refused } from './programme';
import type { ApexRequest, ApexRoute } from './route';
import { rowOf, rowsBy } from './rows';
import { isKnownMaterial, materialsOf, shortages, unitsOf, type Position } from './stock';

const implementations = 'Velmo_obj_implementacion__c';
const parts = 'Velmo_obj_cupoSolicitadoEnImplementacion__c';
const quotas = 'Velmo_obj_detalleCupo__c';

interface Sheet {
  idFicha: string;
  cupoSolicitado: string;
  materiales: Position[];
}

/** Returns how many units of each promotional material are in stock. Doesn't reserve any units. */
export const postConsultaStock: ApexRoute = ({ org, body }) => {
  const { pos } = (body as { materialesStock: { pos: Position[] } }).materialesStock;
  const Estado = pos.every(({ Codigoarticulo }) => isKnownMaterial(org, Codigoarticulo))
    ? '0'
    : '-1';
  const units = pos.map((position) => ({ Cantidadstock: unitsOf(org, position.Codigoarticulo) }));
  return {
    codigoRespuesta: 'OK',
    ...shortages(org, pos),
    respuestaFrostelStock: {
      stockRequestSet: { stockRequest: { Estado, posicion: { pos: units } } },
    },
  };
};

/** Creates an installation for a promotional sheet whose material needs no service order. */
export const crearImplementacion: ApexRoute = (request) => {
  const fields = request.body as Row;
  const reason = rejectionReason(
    request,
    fields['Velmo_fld_cuenta__c'] as string,
    fields['Velmo_fld_fichaPromocional__c'] as string,
    fields['Velmo_fld_cupoSolicitado__c'] as string,
  );
  if (reason) return refused(reason, '500');
  create(request, fields);
  return accepted;
};

/**
 * Creates an installation for each promotional sheet in the request. Creates none if a material is out of
 * stock or a value is invalid.
 */
export const crearImplementacionGuardar: ApexRoute = (request) => {
  const { org, body, userId } = request;
  const { idPdv, listaFichas, pos } = (
    body as { materialesStockOrden: { idPdv: string; listaFichas: Sheet[]; pos: Position[] } }
  ).materialesStockOrden;
  const stockMessages = shortages(org, pos);
  const response = { ...stockMessages, listaMateriales: [], listaImplementaciones: [] };
  const isInvalid =
    listaFichas.some((sheet) =>
      rejectionReason(request, idPdv, sheet.idFicha, sheet.cupoSolicitado),
    ) || pos.some(({ Codigoarticulo }) => !isKnownMaterial(org, Codigoarticulo));
  if (isInvalid) return { ...response, codigoRespuesta: '500' };
  if (stockMessages.cantidadStock || stockMessages.stockSecundario)
    return { ...response, codigoRespuesta: 'KO' };

  const createdRows = listaFichas.map(({ idFicha, cupoSolicitado, materiales }) => {
    const id = create(request, {
      Velmo_fld_cuenta__c: idPdv,
      Velmo_fld_fichaPromocional__c: idFicha,
      Velmo_fld_cupoSolicitado__c: cupoSolicitado,
      Velmo_fld_actividad__c: 'INST',
      Velmo_fld_codigoPedido__c: nextCode(org, 'Velmo_fld_codigoPedido__c', 'P-'),
      Velmo_fld_proyecto__c: 'PR-1',
      Velmo_fld_contactDiaAnt__c: 'S',
    });
    for (const { Codigoarticulo, Cantidad } of materiales) {
      if (!Cantidad) continue;
      const material = materialsOf(org, Codigoarticulo).find(
        ({ Velmo_fld_fichaPromocional__c: sheet }) => sheet === idFicha,
      );
      const isSticker = material?.['Velmo_fld_tipo__c'] === 'Pegatina';
      const fields = {
        Velmo_fld_implementacion__c: id,
        Velmo_fld_nombreMaterialPLV__c: material?.['Velmo_fld_nombreMaterialPLV__c'],
        Velmo_fld_tipoDeMaterial__c: isSticker ? 'Pegatina' : 'Botella',
        Velmo_fld_cupoSolicitado__c: Cantidad,
        Velmo_fld_cupoAEnviar__c: Cantidad,
      };
      org.writes.create(parts, fields, userId);
    }
    return rowOf(org, implementations, id)!;
  });
  return {
    ...response,
    codigoRespuesta: 'OK',
    listaMateriales: pos
      .filter(({ Cantidad }) => Cantidad)
      .map(({ Codigoarticulo, Cantidad }) => ({
        codigoArticulo: Codigoarticulo,
        cantidad: Cantidad,
      })),
    listaImplementaciones: createdRows.map((row) => ({
      idImplementacion: row['Id'],
      actividad: row['Velmo_fld_actividad__c'],
      pedido: row['Velmo_fld_codigoPedido__c'],
      proyecto: row['Velmo_fld_proyecto__c'],
      contactDiaAnt: row['Velmo_fld_contactDiaAnt__c'],
    })),
  };
};

/**
 * Creates the service order that delivers the material of several installations. If the same request was sent
 * before, returns the existing service order. Also stores the user's remarks in the installations, because
 * `crearImplementacionGuardar` doesn't receive them.
 */
export const postAltaOrdenMaterial: ApexRoute = ({ org, body, query }) => {
  const ids = (query.get('idImplementacion') ?? '').split('-');
  const rows = ids.map((id) => rowOf(org, implementations, id));
  const order = body as {
    Id: { Idinterf: string };
    PdsN2: { Distribuidor: string; NombreDistribuidor: string };
    operacion: { componente: { codMaterial: string }[] }[];
  };
  const { Distribuidor, NombreDistribuidor } = order.PdsN2;
  const materials = order.operacion.flatMap(({ componente }) => componente);
  if (!rows.every((row) => row) || order.Id.Idinterf !== ids[0])
    return refusedOrder('La implementación no existe');
  if (!Distribuidor || !NombreDistribuidor) return refusedOrder('Falta el distribuidor');
  if (!materials.length || !materials.every(({ codMaterial }) => isKnownMaterial(org, codMaterial)))
    return refusedOrder('Material desconocido');

  const field = 'Velmo_fld_codigoODSFrostel__c';
  const Idorden = rows[0]![field] ?? nextCode(org, field, 'ODS-');
  for (const row of rows)
    org.records.put(org.records.typeOrThrow(implementations), {
      ...row!,
      [field]: Idorden,
      Velmo_fld_mecanicaDeObservaciones__c: query.get('observaciones') || null,
    });
  return { d: { Descrerror: '', Idorden, Result: 'Orden creada' } };
};

const refusedOrder = (Descrerror: string) => ({ d: { Descrerror, Idorden: '', Result: '' } });

/**
 * Returns the reason why the user can't request the given number of units of a promotional sheet's material,
 * or an empty text if they can.
 */
function rejectionReason(
  { org, userId }: ApexRequest,
  outlet: string,
  sheet: string,
  units: string,
): string {
  if (!rowOf(org, 'Account', outlet)) return 'El punto de venta no existe';
  if (!rowOf(org, 'Velmo_obj_fichaPromocional__c', sheet)) return 'La ficha no existe';
  if (!/^[1-9]\d*$/.test(units)) return 'Cupo no permitido';
  const available = Number(quotaOf(org, userId, sheet)?.['Velmo_fld_cupoDisponible__c'] ?? 0);
  return Number(units) > available ? 'Cupo agotado' : '';
}

const quotaOf = (org: Org, userId: string, sheet: string) =>
  rowsBy(org, quotas, 'Velmo_fld_fichaPromocional__c', sheet).find(
    ({ Velmo_fld_usuario__c }) => Velmo_fld_usuario__c === userId,
  );

/** Creates an installation, and deducts its units from the user's quota for the promotional sheet. */
function create({ org, userId }: ApexRequest, fields: Row): string {
  const quota = quotaOf(org, userId, fields['Velmo_fld_fichaPromocional__c'] as string)!;
  const units = Number(fields['Velmo_fld_cupoSolicitado__c']);
  const add = (field: string, change: number) => ({ [field]: Number(quota[field]) + change });
  org.records.put(org.records.typeOrThrow(quotas), {
    ...quota,
    ...add('Velmo_fld_cupoDisponible__c', -units),
    ...add('Velmo_fld_cupoGastado__c', units),
    ...add('Velmo_fld_cupoReservado__c', units),
  });
  const stateField = org.records.typeOrThrow(implementations).fields.get('velmo_fld_estado__c');
  const initialFields = {
    Velmo_fld_estado__c: stateField!.choices![0].value,
    Velmo_fld_fechaDeCreacion__c: timeText(new Date()),
  };
  return org.writes.create(implementations, { ...initialFields, ...fields }, userId);
}

/**
 * Returns a new code for a field of the installations, such as "P-12" if the highest existing code is "P-11".
 */
function nextCode(org: Org, field: string, prefix: string): string {
  const usedNumbers = org.records
    .rows(org.records.typeOrThrow(implementations))
    .map((row) => Number(String(row[field] ?? '').slice(prefix.length)));
  return `${prefix}${Math.max(0, ...usedNumbers) + 1}`;
}
