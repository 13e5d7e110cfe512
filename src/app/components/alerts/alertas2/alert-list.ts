import type { RecordType } from '../../../models/organisation';
import { isStr2IncludedInStr1 } from '../../../services/utils/texts';
import type { Category } from '../alerts-filter/category';
import type { AlertRow } from './alert-row';

/** New points of sale: the only alerts of who is no sales manager of an area. */
export const openings = 'Velmo_rt_aperturas';

/** In the org's order. */
export const categoriesOf = (types: RecordType[], onlyOpenings: boolean): Category[] =>
  types
    .filter(({ DeveloperName }) => !onlyOpenings || DeveloperName === openings)
    .map(({ DeveloperName, Name }) => ({ key: DeveloperName ?? '', value: Name ?? '' }));

export const isOf =
  (category: Category['key']) =>
  ({ alerta }: AlertRow): boolean =>
    alerta.RecordType.DeveloperName === category;

/** The first category with something to answer, or the first of all. */
export function preselected(categories: Category[], rows: AlertRow[]): Category['key'] {
  const [first] = categories;
  return (categories.find(({ key }) => rows.some(isOf(key))) ?? first)?.key ?? '';
}

const textsOf = ({ alerta, pdv, objetivo, distribuidor }: AlertRow) => [
  pdv?.Name,
  alerta.Velmo_fld_fechaInicio__c,
  objetivo,
  distribuidor?.KX_fld_nombreDistribuidor__c,
];

/** By the name of the point of sale, the first day as the org writes it, the objective or the distributor. */
export const isFoundBy =
  (search: string) =>
  (row: AlertRow): boolean =>
    !search || textsOf(row).some((text) => !!text && isStr2IncludedInStr1(text, search));

interface Report {
  /** Name of its link. */
  link: string;
  /** Also while the org has no such link. */
  isAlwaysOffered?: boolean;
}

const reports: Partial<Record<Category['key'], Report>> = {
  Velmo_rt_aaee: { link: 'powerBIaaee', isAlwaysOffered: true },
  Velmo_rt_fidelProact: { link: 'powerBIfidelizacion' },
};

/** What the company's reports say of a whole category. */
export const reportOf = (category: Category['key']): Report | undefined => reports[category];
