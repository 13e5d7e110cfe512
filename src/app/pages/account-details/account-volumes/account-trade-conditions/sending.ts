import type { TradeCondition } from '../../../../models/trade-condition';
import { generateEnvioCondiconesComercialesId } from '../../../../services/utils/local-id';

/**
 * Fields that make the org email a trade condition. Conditions with the same sending ID
 * (`Velmo_fld_id_de_envio__c`) are emailed together.
 */
export type Sending = Pick<
  TradeCondition,
  'Estado_envio__c' | 'Cc__c' | 'Velmo_fld_id_de_envio__c' | 'Velmo_fld_cantidad_de_envio__c'
>;

/**
 * Returns the fields that make the org email `count` conditions to an address. If the last email to this
 * address has failed for some conditions, returns the same fields again, so that a retry belongs to the same
 * email.
 */
export const sendingTo = (address: string, count: number, unfinishedSending?: Sending): Sending =>
  unfinishedSending?.Cc__c === address
    ? unfinishedSending
    : {
        Estado_envio__c: '1',
        Cc__c: address,
        Velmo_fld_id_de_envio__c: generateEnvioCondiconesComercialesId(),
        Velmo_fld_cantidad_de_envio__c: count,
      };
