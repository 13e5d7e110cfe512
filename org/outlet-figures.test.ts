import { beforeEach, describe, expect, it } from 'vitest';
import { demoUsers } from './data/organisation';
import type { Row } from './records';
import { startOrg } from './testing';

const { org } = await startOrg();

type Figures = Record<string, number>;
type Lists = Record<string, Row[]>;

const ofField = (rows: Row[], field: string, value: unknown) =>
  rows.filter((row) => row[field] === value);
const sum = (rows: Row[], field: string) =>
  rows.reduce((total, row) => total + Number(row[field]), 0);

/** Requests figures from a service. Some services encode their response as JSON twice. */
async function ask<T>(route: string): Promise<T> {
  const { status, body } = await org.send('GET', `/services/apexrest/${route}`);
  expect(status, route).toBe(200);
  return (typeof body === 'string' ? JSON.parse(body) : body) as T;
}

describe('Figures of a point of sale', () => {
  beforeEach(async () => {
    await org.steer({ data: 'demo' });
    await org.signIn(demoUsers[0].username, demoUsers[0].password);
  });
  const outlet = async (code: string) =>
    ofField(await org.records('Account'), 'KX_fld_id__c', code)[0] as Row & { Id: string };

  it.each([
    ['500001', 'in the Lumaro programme'],
    ['500004', 'with a terrace'],
    ['500006', 'that is new'],
    ['500008', 'that buys only kegs'],
    ['500009', 'that buys nothing'],
    ['500017', 'with two distributors'],
    ['500040', 'with sales of only one year'],
  ])('agree in all services for %s, a point of sale %s', async (code) => {
    const account = await outlet(code);
    const overview = await ask<Figures & Record<`volumenes${string}`, Record<string, Figures>>>(
      `vision360/${account.Id}`,
    );
    const products = await ask<Row[]>(`volumenes/${code}/marca`);
    const table = await ask<Lists>(`volumenes/${code}/general`);
    const { dataRow } = await ask<Lists>(`getPylDataTable?idPdv=${code}`);
    const profits = ofField(dataRow, 'Concepto', 'Volumen');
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
      expect(100 * sum(profits, hectolitres)).toBeCloseTo(total);
      const brands = products.filter((row) => row[litres]).map((row) => row['marcaMarketing']);
      expect(Number(overview[`marcas${period}Actual`])).toBe(new Set(brands).size);
    }
    const months = Object.values(overview['volumenesPorAnioYMes']['anioActual']);
    expect(months.reduce((all, one) => all + one, 0)).toBeCloseTo(overview['acumuladoAnioTotal']);
    const twelveMonths = sum(table['listaWrappersTAM'], 'volLMonth');
    expect(100 * sum(profits, 'tam')).toBeCloseTo(twelveMonths);
    const report = await ask<Row[]>(`getInformeVentas/${code}`);
    const beers = report.filter((row) => row['KX_fld_material__r']);
    expect(100 * sum(beers, 'KX_fld_acVolumenVenta__c')).toBeCloseTo(twelveMonths);

    const assortment = await ask<Row & Record<`lista${string}`, Lists>>(
      `getSurtidoPdv/${account.Id}`,
    );
    const { listaSurtidoPdvConVolumen: sold, listaSurtidoPdvSinVolumen: missing } = assortment;
    const [met, all] = [sold, { ...sold, ...missing }].map((groups) => Object.keys(groups).length);
    const percent = Math.round((100 * met) / all);
    expect(assortment).toMatchObject({ cumplimiento: `${met}/${all}`, porcentajeBIM: percent });
    expect([overview['numeroPorcentaje'], card['cumplimientoPicos']]).toEqual([percent, percent]);
    expect(account['VELMO_fld_CumplimientoPorcentaje__c']).toBe(percent);
    for (const [group, brands] of Object.entries(sold)) {
      const ofGroup = brands.map(({ imagen: _, ...brand }) => brand);
      const pack = ofField(products, 'tipoEnvase', group.split(', ')[1]);
      expect(sum(pack, 'volLAno') + 0.01).toBeGreaterThan(sum(ofGroup, 'volumenAcumulado'));
      expect(sum(ofGroup, 'volumenMes')).toBeGreaterThan(0);
    }
  });

  it('count in a policy line only the sales of its distributor', async () => {
    const { Id } = await outlet('500017');
    const { politicasComerciales: lines } = await ask<Lists>(`getPoliticaComercial/${Id}`);
    const agreed = ofField(lines, 'estado', '1');
    const products = await ask<Row[]>('volumenes/500017/marca');
    const [{ volLAno }] = ofField(products, 'descr', 'Korvane Clásica barril 50 L');
    const ofProduct = ofField(agreed, 'descripcionProducto', 'Korvane Clásica barril 50 L');
    expect(ofProduct).toHaveLength(2);
    expect(sum(ofProduct, 'volumenYtd')).toBeCloseTo(Number(volLAno));
    for (const line of agreed) expect(line['volumenYtd'], JSON.stringify(line)).toBeGreaterThan(0);

    const sent = { ...ofField(lines, 'estado', '6')[0], volumenEstimado: 1000 };
    const body = { comentario: '', tipo: '0', politicasComerciales: [sent] };
    await org.send('POST', `/services/apexrest/postPoliticaComercial/${Id}`, { body });
    const { politicasComerciales: held } = await ask<Lists>(`getPoliticaComercial/${Id}`);
    const [offer] = ofField(held, 'Id', (sent as Row)['Id']);
    expect(offer['volumenEstimado']).toBe(1000);
    expect(offer['ventaNetaEstimada']).toBeLessThan(2400);
    expect(offer['ventaNetaEstimada']).toBeGreaterThan(2000);
  });

  it('reflect saved changes to its visibility elements', async () => {
    const { Id } = await outlet('500001');
    const read = async () => {
      const { mapaVisibilidad } = await ask<Record<string, Lists>>(`getVisibilidad/${Id}`);
      const list = ['EXPERIENCIA', 'CALIDAD', 'VISIBILIDAD'].flatMap((at) => mapaVisibilidad[at]);
      const active = ofField(list, 'Velmo_fld_activado__c', true).length;
      const { porcentajeActivadas } = await ask<Row>(`vision360/${Id}`);
      expect(porcentajeActivadas).toBe(`${Math.round((100 * active) / list.length)}`);
      return { list, active };
    };
    const { list, active } = await read();
    const listVisibilidad = list.map((row) => ({ ...row, Velmo_fld_activado__c: true }));
    const body = { listVisibilidad, cumplimiento: `${list.length}/${list.length}` };
    await org.send('POST', `/services/apexrest/postVisibilidad/${Id}`, { body });
    expect(active).toBeLessThan(list.length);
    expect((await read()).active).toBe(list.length);
  });

  it('include products of unknown size', async () => {
    const product = { Name: 'Barril', KX_fld_jmEnvase__c: 'Barril', KX_fld_materialCodNum__c: '7' };
    await org.steer({ records: { Product2: [product] } });
    const { listaWrappers } = await ask<Lists>('volumenes/500001/general');
    expect(listaWrappers).toEqual([expect.objectContaining({ descr: 'Barril', uds: null })]);
    expect(listaWrappers[0]['volLAno']).toBeGreaterThan(0);
    const { Id } = await outlet('500001');
    for (const route of [`vision360/${Id}`, `getSurtidoPdv/${Id}`, `getPoliticaComercial/${Id}`])
      await ask(route);
  });
});
