import type { People } from './organisation';
import type { Place } from './outlets';
import type { Seed } from './seed';

interface Plan {
  topic: string;
  situation: string;
  work: string;
  comment?: string;
  /** Code of the plan's type: 1 is distribution, 2 turnover and 3 training. */
  type: '1' | '2' | '3';
  goal: number;
  /** First day of the plan, in days from today. */
  from: number;
  /** Last day of the plan, in days from today. Some plans have no end. */
  to: number | null;
  isFinished?: boolean;
  belongsToColleague?: boolean;
  /** Days since the plan was e-mailed to the distributor. */
  mailedDaysAgo?: number;
  /** Progress of the plan at each check, in percent. The plan is checked every ten days. */
  results: number[];
}

const plans: Plan[] = [
  {
    topic: 'Subir la numérica en el centro',
    situation: 'Solo cuatro de cada diez bares del centro tienen barril',
    work: 'Visitar diez locales por semana con la preventa, empezando por la plaza',
    comment: 'El distribuidor pone un camión más los jueves',
    type: '1',
    goal: 12.5,
    from: -24,
    to: 36,
    results: [20, 45],
  },
  {
    topic: 'Recuperar grifos perdidos',
    situation: 'Seis locales han cambiado de marca desde el verano',
    work: 'Ofrecer la instalación nueva y acompañar la primera entrega',
    type: '2',
    goal: 6,
    from: -40,
    to: 0,
    mailedDaysAgo: 12,
    results: [30, 60, 80],
  },
  {
    topic: 'Formar a la preventa en Vedra Mayor',
    situation: 'La preventa no conoce la referencia nueva',
    work: 'Dos mañanas de cata en el almacén y una ruta juntos',
    type: '3',
    goal: 8,
    from: 0,
    to: null,
    belongsToColleague: true,
    results: [],
  },
  {
    topic: 'Limpiar el surtido de botella',
    situation: 'Hay catorce referencias que apenas rotan',
    work: 'Acordar una lista corta y retirar el resto',
    type: '2',
    goal: 14,
    from: -110,
    to: -20,
    isFinished: true,
    mailedDaysAgo: 95,
    results: [50, 100],
  },
  {
    topic: 'Abrir terrazas en la ribera',
    situation: 'Las licencias de terraza salen el mes que viene',
    work: 'Reservar mobiliario y cerrar los acuerdos antes de la apertura',
    type: '1',
    goal: 4.75,
    from: 9,
    to: 75,
    results: [],
  },
];

/**
 * Creates action plans for the first eight distributors: every plan of the list for the first distributor,
 * and one to three plans for each of the others.
 */
export function makeActionPlans(seed: Seed, people: People, distributors: Place[]): void {
  distributors.slice(0, 8).forEach((distributor, index) => {
    const distributorPlans = index
      ? plans.slice(index % plans.length).slice(0, 1 + (index % 3))
      : plans;
    for (const plan of distributorPlans)
      makePlan(
        seed,
        people,
        { distributor: distributor.id, mail: `pedidos@distribuidor${index + 1}.example` },
        plan,
      );
  });
}

function makePlan(
  seed: Seed,
  people: People,
  { distributor, mail }: { distributor: string; mail: string },
  plan: Plan,
): void {
  const owner = plan.belongsToColleague ? people.colleagues[0] : people.gca;
  const day = (offset: number | null | undefined) =>
    typeof offset === 'number' ? seed.day(offset) : null;
  const id = seed.add('Velmo_obj_planDeAccion__c', {
    Name: plan.topic,
    OwnerId: owner,
    Velmo_fld_gestor__c: owner,
    Velmo_fld_distribuidor__c: distributor,
    Velmo_fld_descripcion__c: plan.topic,
    Velmo_fld_cualSituacion__c: plan.situation,
    Velmo_fld_queHacer__c: plan.work,
    Velmo_fld_comentario__c: plan.comment ?? null,
    Velmo_fld_objetivo__c: plan.goal,
    Velmo_fld_tipo__c: plan.type,
    Velmo_fld_estado__c: plan.isFinished ? '3' : '1',
    Velmo_fld_inicio__c: day(plan.from),
    Velmo_fld_fin__c: day(plan.to),
    Velmo_fld_email__c: plan.mailedDaysAgo ? mail : null,
    Velmo_fld_estadodeenvio__c: plan.mailedDaysAgo ? '1' : '0',
    Velmo_fld_fechaultimoenvio__c: day(plan.mailedDaysAgo && -plan.mailedDaysAgo),
  });
  plan.results.forEach((Resultado__c, step) =>
    seed.add('Seguimiento__c', {
      Plan_de_Accion__c: id,
      Fecha__c: seed.day(plan.from + 10 * (step + 1)),
      Resultado__c,
      Finalizado__c: Resultado__c === 100,
    }),
  );
}
