/** Pages of the Lumaro tab by index. Their names are translation keys in `accountDetails.subTabs`. */
export enum LumaroPage {
  gastosExcepcionales,
  resegmentar,
  politicaComercial,
}

const pagesOfExecution: Record<string, LumaroPage[]> = {
  EC: [LumaroPage.gastosExcepcionales, LumaroPage.resegmentar, LumaroPage.politicaComercial],
  ED: [LumaroPage.gastosExcepcionales],
};

/** Returns the Lumaro pages of an account: only expenses for a distributor, otherwise by execution type. */
export const lumaroPages = (isDistributor: boolean, execution: string) =>
  isDistributor ? [LumaroPage.gastosExcepcionales] : (pagesOfExecution[execution] ?? []);
