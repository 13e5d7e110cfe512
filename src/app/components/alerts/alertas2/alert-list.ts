import type { RecordType } from '../../../models/organisation';
import { isStr2IncludedInStr1 } from '../../../services/utils/texts';
import type { Category } from '../alerts-filter/category';
import type { AlertRow } from './alert-row';

/**
 * Record type of alerts about new points of sale. GCC users and promoters answer only alerts of this type.
 */
export const openingsType = 'Velmo_rt_aperturas';

/** Returns the categories of alerts, one for each record type, in the org's order. */
export const categoriesOf = (types: RecordType[], onlyOpenings: boolean): Category[] =>
  types
    .filter(({ DeveloperName }) => !onlyOpenings || DeveloperName === openingsType)
    .map(({ DeveloperName, Name }) => ({ key: DeveloperName ?? '', value: Name ?? '' }));

export const isInCategory =
  (category: Category['key']) =>
  ({ alerta }: AlertRow): boolean =>
    alerta.RecordType.DeveloperName === category;

/** Returns the first category that has alerts. If no category has any, returns the first category. */
export function initialCategory(categories: Category[], rows: AlertRow[]): Category['key'] {
  const [first] = categories;
  return (categories.find(({ key }) => rows.some(isInCategory(key))) ?? first)?.key ?? '';
}

const searchableTexts = ({ alerta, pdv, objetivo, distribuidor }: AlertRow) => [
  pdv?.Name,
  alerta.Velmo_fld_fechaInicio__c,
  objetivo,
  distribuidor?.KX_fld_nombreDistribuidor__c,
];

/**
 * Whether the search text occurs in the alert's point of sale, start date (yyyy-mm-dd), objective or
 * distributor.
 */
export const matchesSearch =
  (search: string) =>
  (row: AlertRow): boolean =>
    !search || searchableTexts(row).some((text) => !!text && isStr2IncludedInStr1(text, search));

interface Report {
  /** Name under which the org stores the link to the Power BI report. */
  link: string;
  /** Whether the button for the Power BI report appears even if the org has no link to the report. */
  isAlwaysOffered?: boolean;
}

const reports: Partial<Record<Category['key'], Report>> = {
  Velmo_rt_aaee: { link: 'powerBIaaee', isAlwaysOffered: true },
  Velmo_rt_fidelProact: { link: 'powerBIfidelizacion' },
};

/** Returns the Power BI report about a category of alerts, if there is one. */
export const reportOf = (category: Category['key']): Report | undefined => reports[category];
