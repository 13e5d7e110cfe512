import type { Account } from './account';
import type { Segmentacion } from './segmentation';

/** What the lists of accounts search and filter by: the account and its segmentation in one. */
export interface AccountFacts {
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
  /** Marked for closing. */
  baja: boolean;
  /** Bottle development. */
  desarrollo: boolean;
  /** Day of the sign-up; empty when the org has none. */
  fechaAlta: string;

  /** Codes of the segmentation. */
  frente: string;
  ejecucion: string;
  canal: string;
  opb: string;
  perfil: string;
}

/** A list adds its own fields to the record itself: copied, thousands of rows take twice as long. */
export const accountFacts = (account: Account, segmentation: Segmentacion): AccountFacts => ({
  id: account.Id,
  name: account.Name,
  idCRM: account.KX_fld_id__c,
  recordTypeId: account.RecordTypeId,
  street: account.BillingAddress.street,
  postal: account.BillingAddress.postalCode,
  city: account.BillingAddress.city,
  provincia: account.KX_fld_dirProvincia__c,
  telefono: account.KX_fld_dirTelefono__c,
  baja: account.KX_fld_bloqueado__c,
  desarrollo: account.KX_fld_desarrollo__c,
  fechaAlta: account.KX_fld_fechaAlta__c ?? '',
  frente: segmentation.KX_fld_frente__c,
  ejecucion: segmentation.KX_fld_ejecucion__c,
  canal: segmentation.KX_fld_canal__c,
  opb: segmentation.KX_fld_opb__c,
  perfil: segmentation.KX_fld_perfil__c,
});

/** Others may have the same name: the code and the town of an account. */
export const placeOf = (account?: Account) =>
  [account?.KX_fld_id__c || account?.KX_fld_disId__c, account?.BillingAddress.city]
    .filter(Boolean)
    .join(' · ');
