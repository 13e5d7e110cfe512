import { beforeEach, describe, expect, it } from 'vitest';
import { demoUsers } from './data/organisation';
import type { Row } from './records';
import { startOrg } from './testing';

const { org } = await startOrg();

type Figures = Record<string, number>;
type Lists = Record<string, Row[]>;

const rowsWith = (rows: Row[], field: string, value: unknown) =>
  rows.filter((row) => row[field] === value);
const sum = (rows: Row[], field: string) =>
  rows.reduce((total, row) => total + Number(row[field]), 0);

/**
 * Requests the sales or other figures of a point of sale from a service. Some services encode their response
 * as JSON twice.
 */
async function fetchFigures<T>(route: string): Promise<T> {
  const { status, body } = await org.send('GET', `/services/apexrest/${route}`);
  expect(status, route).toBe(200);
  return (typeof body === 'string' ? JSON.parse(body) : body) as T;
}

describe('Sales and other figures of a point of sale', () => {
  beforeEach(async () => {
    await org.steer({ data: 'demo' });
    await org.signIn(demoUsers[0].username, demoUsers[0].password);
  });
  const findOutlet = async (code: string) =>
    rowsWith(await org.records('Account'), 'KX_fld_id__c', code)[0] as Row & { Id: string };

  it.each([
    ['500001', 'in the Lumaro programme'],
    ['500004', 'with a terrace'],
    ['500006', 'that is new'],
    ['500008', 'that buys only kegs'],
    ['500009', 'that buys nothing'],
    ['500017', 'with two distributors'],
    ['500040', 'with sales of only one year'],
  ])('are the same in all services for customer %s, a point of sale %s', async (code) => {
    const account = await findOutlet(code);
    const overview = await fetchFigures<
      Figures & Record<`volumenes${string}`, Record<string, Figures>>
    >(`vision360/${account.Id}`);
    const products = await fetchFigures<Row[]>(`volumenes/${code}/marca`);
    const table = await fetchFigures<Lists>(`volumenes/${code}/general`);
    const { dataRow } = await fetchFigures<Lists>(`getPylDataTable?idPdv=${code}`);
    const volumeRows = rowsWith(dataRow, 'Concepto', 'Volumen');
    const { body } = await org.send('POST', '/services/apexrest/home', { body: [account.Id] });
    const card = (body as Record<string, Figures>)[account.Id];

    expect(card['acumuladoAcVentaAnioActual']).toBe(overview['acumuladoAnioTotal']);
    for (const [period, litres, hectolitres] of [
      ['Mes', 'volLMonth', 'mesCerrado'],
      ['Anio', 'volLAno', 'ytd'],
    ]) {
      const total = overview[`acumulado${period}Total`];
      const formats = ['Barril', 'BH', 'OtrasBotellas'].map((name) => ({
        litres: overview[`acumulado${period}${name}`],
      }));
      expect(sum(formats, 'litres')).toBeCloseTo(total);
      expect(sum(products, litres)).toBeCloseTo(total);
      expect(sum(table['listaWrappers'], litres)).toBeCloseTo(total);
      expect(100 * sum(volumeRows, hectolitres)).toBeCloseTo(total);
      const brands = products.filter((row) => row[litres]).map((row) => row['marcaMarketing']);
      expect(Number(overview[`marcas${period}Actual`])).toBe(new Set(brands).size);
    }
    const months = Object.values(overview['volumenesPorAnioYMes']['anioActual']);
    expect(months.reduce((total, litres) => total + litres, 0)).toBeCloseTo(
      overview['acumuladoAnioTotal'],
    );
    const twelveMonths = sum(table['listaWrappersTAM'], 'volLMonth');
    expect(100 * sum(volumeRows, 'tam')).toBeCloseTo(twelveMonths);
    const report = await fetchFigures<Row[]>(`getInformeVentas/${code}`);
    const beers = report.filter((row) => row['KX_fld_material__r']);
    expect(100 * sum(beers, 'KX_fld_acVolumenVenta__c')).toBeCloseTo(twelveMonths);

    const assortment = await fetchFigures<Row & Record<`lista${string}`, Lists>>(
      `getSurtidoPdv/${account.Id}`,
    );
    const { listaSurtidoPdvConVolumen: sold, listaSurtidoPdvSinVolumen: missing } = assortment;
    const [boughtCount, groupCount] = [sold, { ...sold, ...missing }].map(
      (groups) => Object.keys(groups).length,
    );
    const percent = Math.round((100 * boughtCount) / groupCount);
    expect(assortment).toMatchObject({
      cumplimiento: `${boughtCount}/${groupCount}`,
      porcentajeBIM: percent,
    });
    expect([overview['numeroPorcentaje'], card['cumplimientoPicos']]).toEqual([percent, percent]);
    expect(account['VELMO_fld_CumplimientoPorcentaje__c']).toBe(percent);
    for (const [group, brands] of Object.entries(sold)) {
      const groupBrands = brands.map(({ imagen: _, ...brand }) => brand);
      const packProducts = rowsWith(products, 'tipoEnvase', group.split(', ')[1]);
      expect(sum(packProducts, 'volLAno') + 0.01).toBeGreaterThan(
        sum(groupBrands, 'volumenAcumulado'),
      );
      expect(sum(groupBrands, 'volumenMes')).toBeGreaterThan(0);
    }
  });

  it('contain for each policy line only the sales of the distributor to which the line belongs', async () => {
    const { Id } = await findOutlet('500017');
    const { politicasComerciales: lines } = await fetchFigures<Lists>(`getPoliticaComercial/${Id}`);
    const agreedLines = rowsWith(lines, 'estado', '1');
    const products = await fetchFigures<Row[]>('volumenes/500017/marca');
    const [{ volLAno }] = rowsWith(products, 'descr', 'Korvane Clásica barril 50 L');
    const productLines = rowsWith(
      agreedLines,
      'descripcionProducto',
      'Korvane Clásica barril 50 L',
    );
    expect(productLines).toHaveLength(2);
    expect(sum(productLines, 'volumenYtd')).toBeCloseTo(Number(volLAno));
    for (const line of agreedLines)
      expect(line['volumenYtd'], JSON.stringify(line)).toBeGreaterThan(0);

    const changedLine = { ...rowsWith(lines, 'estado', '6')[0], volumenEstimado: 1000 };
    const body = { comentario: '', tipo: '0', politicasComerciales: [changedLine] };
    await org.send('POST', `/services/apexrest/postPoliticaComercial/${Id}`, { body });
    const { politicasComerciales: storedLines } = await fetchFigures<Lists>(
      `getPoliticaComercial/${Id}`,
    );
    const [offer] = rowsWith(storedLines, 'Id', (changedLine as Row)['Id']);
    expect(offer['volumenEstimado']).toBe(1000);
    expect(offer['ventaNetaEstimada']).toBeLessThan(2400);
    expect(offer['ventaNetaEstimada']).toBeGreaterThan(2000);
  });

  it('include the products of approved policy lines, but not those of rejected ones', async () => {
    const policies = 'Lum_obj_politicacomercial__c';
    const readProducts = async () =>
      (await fetchFigures<Row[]>('volumenes/500017/marca')).map(({ descr }) => descr);
    const products = await readProducts();
    await org.steer({ changes: { [policies]: { Lum_fld_estado__c: '2' } } });
    const productsAfterRejection = await readProducts();
    await org.steer({ records: { [policies]: [] } });
    expect(productsAfterRejection).toEqual(await readProducts());
    expect(products.length).toBeGreaterThan(productsAfterRejection.length);
  });

  it('include the new percentage of visibility elements, such as awnings, after a user has changed them', async () => {
    const { Id } = await findOutlet('500001');
    const readElements = async () => {
      const { mapaVisibilidad } = await fetchFigures<Record<string, Lists>>(`getVisibilidad/${Id}`);
      const list = ['EXPERIENCIA', 'CALIDAD', 'VISIBILIDAD'].flatMap(
        (group) => mapaVisibilidad[group],
      );
      const active = rowsWith(list, 'Velmo_fld_activado__c', true).length;
      const { porcentajeActivadas } = await fetchFigures<Row>(`vision360/${Id}`);
      expect(porcentajeActivadas).toBe(`${Math.round((100 * active) / list.length)}`);
      return { list, active };
    };
    const { list, active } = await readElements();
    const listVisibilidad = list.map((row) => ({ ...row, Velmo_fld_activado__c: true }));
    const body = { listVisibilidad, cumplimiento: `${list.length}/${list.length}` };
    await org.send('POST', `/services/apexrest/postVisibilidad/${Id}`, { body });
    expect(active).toBeLessThan(list.length);
    expect((await readElements()).active).toBe(list.length);
  });

  it("include products for which the org doesn't know how many litres they contain", async () => {
    const product = { Name: 'Barril', KX_fld_jmEnvase__c: 'Barril', KX_fld_materialCodNum__c: '7' };
    await org.steer({ records: { Product2: [product] } });
    const { listaWrappers } = await fetchFigures<Lists>('volumenes/500001/general');
    expect(listaWrappers).toEqual([expect.objectContaining({ descr: 'Barril', uds: null })]);
    expect(listaWrappers[0]['volLAno']).toBeGreaterThan(0);
    const { Id } = await findOutlet('500001');
    for (const route of [`vision360/${Id}`, `getSurtidoPdv/${Id}`, `getPoliticaComercial/${Id}`])
      await fetchFigures(route);
  });
});
