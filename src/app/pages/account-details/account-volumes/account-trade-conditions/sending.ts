import type { TradeCondition } from '../../../../models/trade-condition';
import { generateEnvioCondiconesComercialesId } from '../../../../services/utils/local-id';

/** What tells the org to mail a condition. Those with the same id go together. */
export type Sending = Pick<
  TradeCondition,
  'Estado_envio__c' | 'Cc__c' | 'Velmo_fld_id_de_envio__c' | 'Velmo_fld_cantidad_de_envio__c'
>;

/** So many conditions go to an address. What is left of a sending to the same address is a part of it. */
export const sendingTo = (address: string, count: number, unfinished?: Sending): Sending =>
  unfinished?.Cc__c === address
    ? unfinished
    : {
        Estado_envio__c: '1',
        Cc__c: address,
        Velmo_fld_id_de_envio__c: generateEnvioCondiconesComercialesId(),
        Velmo_fld_cantidad_de_envio__c: count,
      };
