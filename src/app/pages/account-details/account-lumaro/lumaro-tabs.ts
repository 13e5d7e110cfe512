/**
 * Sections of the Lumaro tab, numbered from left to right. The translations in `accountDetails.subTabs`
 * contain their titles under the same names.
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
 * Returns the sections of the Lumaro tab. A distributor has only the section with expenses. For a point of
 * sale, the sections depend on its execution, which is the way in which it is served.
 */
export const lumaroPages = (isDistributor: boolean, execution: string) =>
  isDistributor ? [LumaroPage.gastosExcepcionales] : (pagesOfExecution[execution] ?? []);
