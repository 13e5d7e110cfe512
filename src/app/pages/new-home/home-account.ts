import type { Account } from '../../models/account';
import type { Segmentacion } from '../../models/segmentation';
import type { PicklistEntry } from '../../models/picklist';
import { getLabelByPicklistValue } from '../../services/utils/picklists';

/** An account as the lists of the home page show, filter and sort it. */
export interface homeAccount {
  id: string;
  name: string;
  /** Customer code. */
  idCRM: string;
  recordTypeId: string;
  street: string;
  postal: string;
  city: string;
  provincia: string;
  telefono: string;
  /** Churn rate as it is shown, with a decimal comma. */
  tasaDeFuga: string;
  /** Marked for closing. */
  baja: boolean;
  /** Bottle development. */
  desarrollo: boolean;
  /** Day of the sign-up; in the week's list, of the visit. */
  fecha: string;

  /** Codes of the segmentation, and the labels of two of them. */
  frente: string;
  ejecucion: string;
  canal: string;
  opb: string;
  perfil: string;
  frenteValue: string;
  ejecucionValue: string;

  /** Figures that only the week's list has. */
  diferenciaAcVentaActualYAnterior: number;
  acumuladoAcVentaAnioActual: number;
  cumplimientoPicos: number;

  /** Ticked in the list. */
  value: boolean;
}

/** Labels of the codes that a segmentation holds. */
export interface SegmentationLabels {
  fronts: PicklistEntry[];
  executions: PicklistEntry[];
}

const spanish = new Intl.NumberFormat('es-ES');

export function homeAccountOf(
  account: Account,
  segmentation: Segmentacion,
  labels: SegmentationLabels,
): homeAccount {
  return {
    id: account.Id,
    name: account.Name,
    idCRM: account.KX_fld_id__c,
    recordTypeId: account.RecordTypeId,
    street: account.BillingAddress.street,
    postal: account.BillingAddress.postalCode,
    city: account.BillingAddress.city,
    provincia: account.KX_fld_dirProvincia__c,
    telefono: account.KX_fld_dirTelefono__c,
    tasaDeFuga: spanish.format(account.KX_fld_tasadeFuga__c ?? 0),
    baja: account.KX_fld_bloqueado__c,
    desarrollo: account.KX_fld_desarrollo__c,
    fecha: account.KX_fld_fechaAlta__c ?? '',
    frente: segmentation.KX_fld_frente__c,
    ejecucion: segmentation.KX_fld_ejecucion__c,
    canal: segmentation.KX_fld_canal__c,
    opb: segmentation.KX_fld_opb__c,
    perfil: segmentation.KX_fld_perfil__c,
    frenteValue: getLabelByPicklistValue(segmentation.KX_fld_frente__c, labels.fronts),
    // The label begins with "Ejecución", which the card says itself.
    ejecucionValue: getLabelByPicklistValue(segmentation.KX_fld_ejecucion__c, labels.executions)
      .slice(9)
      .trim(),
    diferenciaAcVentaActualYAnterior: 0,
    acumuladoAcVentaAnioActual: 0,
    cumplimientoPicos: 0,
    value: false,
  };
}
