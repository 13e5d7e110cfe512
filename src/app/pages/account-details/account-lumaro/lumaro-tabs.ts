/**
 * Pages of the Lumaro tab, numbered from left to right. The translations in `accountDetails.subTabs` contain
 * their titles under the same names.
 */
export enum LumaroPage {
  gastosExcepcionales,
  resegmentar,
  politicaComercial,
}

const pagesOfExecution: Record<string, LumaroPage[]> = {
  EC: [LumaroPage.gastosExcepcionales, LumaroPage.resegmentar, LumaroPage.politicaComercial],
  ED: [LumaroPage.gastosExcepcionales],
};

/**
 * Returns the pages of the Lumaro tab. A distributor has only the page with expenses. For a point of sale,
 * the pages depend on its execution, which is the way in which it is served.
 */
export const lumaroPages = (isDistributor: boolean, execution: string) =>
  isDistributor ? [LumaroPage.gastosExcepcionales] : (pagesOfExecution[execution] ?? []);
