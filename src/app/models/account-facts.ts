import type { Account } from './account';
import type { Segmentacion } from './segmentation';

/**
 * Data of an account by which the user can search and filter lists of accounts, such as its town or medal.
 */
export interface AccountFacts {
  id: string;
  name: string;
  /** Customer code of the account. */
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
  /** Day on which the account was registered. An empty text if the org doesn't know the day. */
  fechaAlta: string;
  /** Code of the front, such as "KM". */
  frente: string;
  /** Code of the execution: "EC" is shared, "ED" direct. */
  ejecucion: string;
  /** Code of the channel, such as "CH1". */
  canal: string;
  /** Code of the medal: "O" is gold, "P" silver, "B" bronze. */
  opb: string;
  perfil: string;
}

/**
 * Returns the data of an account for searches and filters. Each call returns a new object, so lists of
 * accounts can add their own fields to it. Copying thousands of these objects would take too long.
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

/**
 * Returns the customer code and town of an account. Lists show them because several accounts can have the
 * same name.
 */
export const codeAndTownOf = (account?: Account) =>
  [account?.KX_fld_id__c || account?.KX_fld_disId__c, account?.BillingAddress.city]
    .filter(Boolean)
    .join(' · ');
