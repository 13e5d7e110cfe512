import type { Row } from '../records';
import type { Places } from './outlets';
import type { Seed } from './seed';

type Terms = Row & {
  /** First day of the trade condition, in days from today. */
  from: number;
  /** Last day of the trade condition, in days from today. */
  to: number;
  /** Days since the trade condition was e-mailed. */
  mailedDaysAgo?: number;
};

const ownConditions: Terms[] = [
  {
    Name: 'Barril de la barra principal',
    Tipo_de_Envase__c: 'Barril',
    Marca__c: 'Korvane Clásica',
    Material_Descripcion__c: 'Barril 50 L',
    Descuento_total_euro_litro__c: 0.35,
    Bonificacion_euro_litro__c: 0.2,
    Rappel_euro_litro__c: 0.15,
    Condicion_Rappel__c: 'Más de 300 litros al mes',
    Velmo_fld_rappelfacturaciontrimestral__c: 120.5,
    from: -100,
    to: 265,
    mailedDaysAgo: 30,
  },
  {
    Name: 'Tostada en barril y botella',
    Tipo_de_Envase__c: 'Barril;Botella Hosteleria',
    Marca__c: 'Korvane Tostada',
    Material_Descripcion__c: 'Botella 1/3',
    Descuento_total_euro_litro__c: 0.28,
    Bonificacion_euro_litro__c: 0.28,
    Nota_Bonificacion__c: 'La misma para los dos envases',
    from: -40,
    to: 140,
  },
  {
    Name: 'Terraza de verano',
    Tipo_de_Envase__c: 'Botella Hosteleria',
    Marca__c: 'Lumbre',
    Material_Descripcion__c: 'Botella 1/3',
    Descuento_total_euro_litro__c: 0.42,
    Amortizacion_AAEE_EURO_LITRO__c: 0.12,
    Bonificacion_euro_litro__c: 0.3,
    Promocion__c: 'Seis cajas y una de regalo',
    Regalo_unidades__c: 1,
    Concepto__c: 'Sombrillas para la terraza',
    Unidades__c: 4,
    Coste_unitario_euros__c: 62.5,
    Total_euros__c: 250,
    from: -10,
    to: 80,
  },
  {
    Name: 'Sin alcohol en lata',
    Tipo_de_Envase__c: 'Latas',
    Marca__c: 'Vedra Sin',
    Material_Descripcion__c: 'Lata 33 cl',
    Descuento_total_euro_litro__c: 0.18,
    Bonificacion_unitario__c: 2,
    from: -200,
    to: 165,
    mailedDaysAgo: 120,
  },
];

const competitors: Terms[] = [
  {
    Name: 'Oferta de Ribera',
    Tipo_de_Envase_Texto__c: 'Barril',
    Marca_Texto__c: 'Ribera',
    Material_Descripcion_Texto__c: 'Barril 30 L',
    Descuento_total_euro_litro__c: 0.45,
    Concepto__c: 'Pagan el rótulo nuevo',
    from: -60,
    to: 305,
  },
  {
    Name: 'Oferta de Montaraz',
    Tipo_de_Envase_Texto__c: 'Botella',
    Marca_Texto__c: 'Montaraz Tostada',
    Material_Descripcion_Texto__c: 'Tercio retornable',
    Descuento_total_euro_litro__c: 0.32,
    Promocion__c: 'Una caja gratis de cada diez',
    from: -15,
    to: 75,
  },
];

/**
 * Creates trade conditions for points of sale: two to four from the brewer, and up to two from competitors.
 */
export function makeTradeConditions(seed: Seed, { outlets, distributors }: Places): void {
  outlets.slice(0, 300).forEach((outlet, index) => {
    const add = (Tipo__c: string, { from, to, mailedDaysAgo, ...terms }: Terms) =>
      seed.add('Condiciones_comerciales__c', {
        ...terms,
        Tipo__c,
        Cuenta__c: outlet.id,
        Distribuidor__c: distributors[index % distributors.length].id,
        Razon_social__c: `${outlet.name} SL`,
        Fecha_inicio__c: seed.day(from),
        Fecha_fin__c: seed.day(to),
        Estado_envio__c: mailedDaysAgo ? '1' : '3',
        Fecha_ultimo_envio__c: mailedDaysAgo ? seed.day(-mailedDaysAgo) : null,
      });
    for (const terms of ownConditions.slice(0, 4 - (index % 3))) add('Propia', terms);
    for (const terms of competitors.slice(index % 3)) add('Competencia', terms);
  });
}
