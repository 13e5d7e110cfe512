interface Question {
  /**
   * Name of the question's score in the org's response. The field with the evidence for the score has the
   * same name, followed by "Ev".
   */
  name: string;
  /** Name of the score in the request that saves it, if that differs from the name in the response. */
  requestName?: string;
  text: string;
}

export const questionGroups: { title: string; questions: Question[] }[] = [
  {
    title: 'PREPARA Y PLANIFICA',
    questions: [
      {
        name: 'prepararRuta',
        text: '¿El comercial del distribuidor prepara adecuadamente la ruta?',
      },
      { name: 'objetivosRuta', text: '¿Tiene los objetivos claros e identificados de la ruta?' },
      { name: 'revisarPlanes', text: '¿Revisa la información anotada sobre la visita anterior?' },
      {
        name: 'vinculoCliente',
        text: '¿Crea con sus clientes un vinculo de confianza y profesionalidad?',
      },
    ],
  },
  {
    title: 'ASESORA Y EJECUTA',
    questions: [
      {
        name: 'asesorCliente',
        requestName: 'asesorClientes',
        text: '¿Actua con autonomia como "Asesor" de sus clientes y no solo como receptor de pedidos?',
      },
      {
        name: 'conocimientoMarcas',
        text: '¿Tiene conocimiento adecuado de las marcas de su porfolio y expone el valor añadido a sus clientes?',
      },
      {
        name: 'marcasPrioritariasZona',
        text: '¿Sabe cuales son las marcas prioritarias de su zona y se asegura ofrecerlas en cada visita?',
      },
      {
        name: 'politicaBarril',
        text: '¿Conoce y aplica la politica de barril ofreciendo a cada cliente la instalación mas adecuada?',
      },
      {
        name: 'surtidoDisponible',
        requestName: 'asegurarSurtidoDisponible',
        text: '¿Se asegura en cada visita que el surtido este visible y disponible?',
      },
      {
        name: 'herramientasDigitales',
        requestName: 'usoHerramientasDigitales',
        text: '¿Utiliza las herramientas digitales disponibles: App Tessaro Distribuidor, Ordenes Comerciales, Mivento u otras?',
      },
    ],
  },
];

/** Free texts below the questions of the feedback form. */
export const texts = [
  { title: 'PUNTOS FUERTES:', name: 'puntosFuertes' },
  { title: 'PUNTOS A TRABAJAR:', name: 'puntosTrabajar' },
  { title: 'RECOMENDACIONES Y PLAN DE ACCIÓN', name: 'recomendaciones' },
];

const questions = questionGroups.flatMap((group) => group.questions);
export const scoreNames = questions.map(({ name }) => name);

/**
 * Names of all fields of the feedback form. Each entry contains the name in the org's response and the name
 * in the request that saves the form. The org's service requires the fields in this order.
 */
export const requestNames: [name: string, requestName: string][] = [
  ...['', 'Ev'].flatMap((suffix) =>
    questions.map(({ name, requestName = name }): [string, string] => [
      name + suffix,
      requestName + suffix,
    ]),
  ),
  ...texts.map(({ name }): [string, string] => [name, name]),
];

/**
 * Whether a score in the feedback form is valid. An empty score is valid, because incomplete forms can be
 * saved.
 */
export const isValidScore = (text = '') => /^[1-4]?$/.test(text);
