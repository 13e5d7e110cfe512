/** The pages of the Lumaro tab by their place. Names are keys of the dictionary, below `accountDetails.subTabs`. */
export enum LumaroPage {
  gastosExcepcionales,
  resegmentar,
  politicaComercial,
}

const pagesOfExecution: Record<string, LumaroPage[]> = {
  EC: [LumaroPage.gastosExcepcionales, LumaroPage.resegmentar, LumaroPage.politicaComercial],
  ED: [LumaroPage.gastosExcepcionales],
};

/** Those that can be chosen: for a point of sale by who executes the programme there, for a distributor its expenses. */
export const lumaroPages = (isDistributor: boolean, execution: string) =>
  isDistributor ? [LumaroPage.gastosExcepcionales] : (pagesOfExecution[execution] ?? []);
