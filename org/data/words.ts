/** Splits a list of names for the demo data at its commas. */
const splitNames = (names: string) => names.trim().split(/,\s+/);

export const outletKinds = splitNames(
  `Bar, Cafetería, Taberna, Mesón, Cervecería, Restaurante, Casa, Bodega`,
);

export const outletNames = splitNames(`
  Madroño, del Puerto, La Encina, Núñez, El Olmo, La Plaza, Las Tinajas, Aurora, El Rincón,
  La Estación, Los Arcos, El Molino, La Parra, Sol y Sombra, El Faro, La Fragua, Marisol,
  El Cántaro, Las Rosas, El Trébol, La Esquina, El Granero, La Cigüeña, Peñalara, El Mirador,
  Santa Ana, La Ronda, El Candil, Los Tilos, La Herradura, El Patio, Doña Lola, El Botijo,
  La Alameda, El Pozo, Las Eras, La Cuesta, El Soto
`);

export const towns = [
  ['28013', 'Madrid'],
  ['28004', 'Madrid'],
  ['28012', 'Madrid'],
  ['28921', 'Alcorcón'],
  ['28934', 'Móstoles'],
  ['28901', 'Getafe'],
  ['28911', 'Leganés'],
  ['28801', 'Alcalá de Henares'],
  ['28100', 'Alcobendas'],
  ['28220', 'Majadahonda'],
  ['28850', 'Torrejón de Ardoz'],
] as const;

export const streets = splitNames(`
  Mayor, del Olmo, de la Fuente, Real, del Prado, de la Estación, del Mercado, de las Huertas,
  del Carmen, de la Iglesia, Nueva, de los Molinos
`);

export const firstNames = splitNames(`
  Carmen, Javier, Lucía, Miguel, Elena, Andrés, Rosa, Sergio, Pilar, Diego, Isabel, Raúl, Teresa,
  Álvaro, Begoña, Íñigo
`);

export const lastNames = splitNames(`
  García, Moreno, Peña, Ortega, Ibáñez, Castro, Núñez, Serrano, Vidal, Rubio, Marín, Iglesias,
  Cano, Lozano
`);

export const distributorNames = splitNames(`
  Distribuciones Norte, Bebidas Henares, Distribuidora Este, Comercial Tajo, Hermanos Lozano,
  Distribuciones Alcor, Bebidas del Sur, Reparto Centro, Almacenes Jarama, Distribuciones Sierra,
  La Carreta, Suministros Vega
`);
