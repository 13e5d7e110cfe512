import type { homeAccount } from '../../models/home-account';
import { validationField } from '../../services/utils/account-filters';

/** The accounts whose name, town or customer code holds the text. */
export const searchAccounts = (accounts: homeAccount[], text: string) =>
  accounts.filter(({ name, city, idCRM }) =>
    [name, city, idCRM].some((value) => validationField(value, text)),
  );
