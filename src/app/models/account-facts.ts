import type { Account } from './account';
import type { Segmentacion } from './segmentation';

/** Fields of an account and its segmentation by which account lists are searched and filtered. */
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
  /** Whether the account is marked for closing. */
  baja: boolean;
  /** Whether promoters look after the point of sale ("bottle development"). */
  desarrollo: boolean;
  /** Day on which the account was registered, or an empty text if the org has none. */
  fechaAlta: string;

  /** Codes of the segmentation: front, execution, channel, medal and profile. */
  frente: string;
  ejecucion: string;
  canal: string;
  opb: string;
  perfil: string;
}

/**
 * Returns the searchable fields of an account. Lists add their own fields to the returned object, because
 * copying thousands of rows would take twice as long.
 */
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

/** Returns the code and town of an account, which distinguish it from others with the same name. */
export const codeAndTownOf = (account?: Account) =>
  [account?.KX_fld_id__c || account?.KX_fld_disId__c, account?.BillingAddress.city]
    .filter(Boolean)
    .join(' · ');
