import { visitTypes } from '../schema/visits';
import { tradeAccount } from '../trade-service';
import type { Users } from '../users';
import type { Seed } from './seed';

const recordTypes: Record<string, [developerName: string, name: string][]> = {
  Account: [
    ['KX_rt_pdv', 'Punto de venta'],
    ['KX_rt_distribuidor', 'Distribuidor'],
    ['Origen', 'Origen'],
  ],
  Event: visitTypes.map(([developerName, name]) => [developerName, name]),
  Valoracion_visita__c: [
    ['Puntos_a_trabajar', 'Puntos a trabajar'],
    ['Puntos_fuertes', 'Puntos fuertes'],
  ],
  Plan_de_accion_visita__c: [
    ['Formacion_Accion_Puesto', 'Formación en acción'],
    ['Acompanamiento_Otros_Roles', 'Acompañamiento de otros roles'],
    ['Formacion_Escuela_de_Ventas', 'Escuela de ventas'],
  ],
  Detalle_Formulario_Salida_Acompanamiento__c: [
    ['Salida_Acompa_amiento_AM_GC', 'Salida de acompañamiento'],
  ],
  KX_obj_jerarquiaMateriales__c: [
    ['KX_rt_propio', 'Propio'],
    ['KX_rt_competenciaFormato', 'Formato de competencia'],
    ['KX_rt_competenciaMaterial', 'Material de competencia'],
  ],
  KX_obj_volPotencial__c: [
    ['KX_rt_propio', 'Propio'],
    ['KX_rt_competencia', 'Competencia'],
  ],
  Velmo_obj_alertas__c: [
    ['Velmo_rt_aperturas', 'Aperturas'],
    ['Velmo_rt_chillgrid', 'Equipos de frío'],
    ['Velmo_rt_aaee', 'Acuerdos económicos'],
    ['Velmo_rt_fidelProact', 'Fidelización'],
    ['Velmo_rt_oportBarril', 'Oportunidad de barril'],
  ],
  Case: [['Velmo_rt_ZOLK', 'Petición de soporte']],
  Velmo_obj_Campanias__c: [
    ['Campa_aPadre', 'Campaña'],
    ['Campa_aHijo', 'Campaña de un punto de venta'],
  ],
  Velmo_obj_material__c: [
    ['Velmo_rt_principal', 'Principal'],
    ['Velmo_rt_secundario', 'Secundario'],
  ],
  Lum_obj_ModuloSKU__c: [
    ['Lum_rt_vendes', 'Vendes'],
    ['Lum_rt_regalas', 'Regalas'],
  ],
};

export const profileNames = ['GCA', 'GCC', 'PRO QVR', 'AM', 'KAM', 'DT', 'TRADE'] as const;

/** Creates the records that every simulated org has, even an empty one. */
export function makeOrganisation(seed: Seed): void {
  for (const Name of profileNames) seed.add('Profile', { Name });

  const zone = seed.add('UserRole', { Name: 'Zona Centro', DeveloperName: 'Zona_Centro' });
  for (const Name of ['Jefatura Madrid', 'Jefatura Sur']) {
    const office = seed.add('UserRole', {
      Name,
      DeveloperName: Name.replace(' ', '_'),
      ParentRoleId: zone,
    });
    seed.add('UserRole', {
      Name: `Gestores ${Name.split(' ')[1]}`,
      DeveloperName: `Gestores_${Name.split(' ')[1]}`,
      ParentRoleId: office,
    });
  }

  for (const [SobjectType, types] of Object.entries(recordTypes))
    for (const [DeveloperName, Name] of types)
      seed.add('RecordType', { SobjectType, DeveloperName, Name, Description: null });

  const questions = [
    '¿A qué nivel de digitalización quiere llevar su negocio?',
    '¿Qué visión tiene para su establecimiento?',
    '¿Cómo le gusta que sea el contacto comercial con sus proveedores?',
    '¿Qué servicios necesita de sus proveedores?',
  ];
  questions.forEach((Velmo_fld_valorPregunta__c, index) =>
    seed.add('Velmo_cmt_barometroVelmo__mdt', {
      Velmo_fld_pregunta__c: `Pregunta ${index + 1}`,
      Velmo_fld_valorPregunta__c,
    }),
  );
  seed.add('Velmo_cmt_fechaSegmentadorHabilitado__mdt', {
    Velmo_fld_fechaHoraInicio__c: seed.time(-60, 0),
    Velmo_fld_fechaHoraFin__c: seed.time(60, 0),
  });
  seed.add('Velmo_cmt_fechaValidContactoVisita__mdt', {
    Velmo_fld_fechaDesde__c: seed.day(-30),
    Velmo_fld_fechaHasta__c: seed.day(30),
  });
  seed.add('Velmo_cmt_visivirtual__mdt', {
    Velmo_fld_fechaInicio__c: seed.day(-30),
    Velmo_fld_fechaFin__c: seed.day(30),
    Velmo_fld_numeroDePdv__c: 40,
  });
  seed.add('Velmo_cmt_Fecha_Implementaciones__mdt', {
    Velmo_fld_horaInicio__c: '03:00',
    Velmo_fld_horaFin__c: '03:05',
  });
}

/** IDs of the demo users, by profile, and of their colleagues. */
export interface People {
  gca: string;
  gcc: string;
  pro: string;
  colleagues: string[];
}

export const demoUsers = [
  { profile: 'GCA', name: 'Ana Ruiz', username: 'ana@korvane.example', password: 'bar-ana' },
  { profile: 'GCC', name: 'Luis Soto', username: 'luis@korvane.example', password: 'bar-luis' },
  {
    profile: 'PRO QVR',
    name: 'Marta Gil',
    username: 'marta@korvane.example',
    password: 'bar-marta',
  },
] as const;

/** User whose password is correct, but who can't use Velmo because it doesn't support their profile. */
const unsupportedUser = {
  profile: 'AM',
  name: 'Pablo Vega',
  username: 'pablo@korvane.example',
  password: 'bar-pablo',
};

const colleagues = ['Irene Campos', 'Óscar Prieto', 'Lucía Bravo', 'Tomás Rey', 'Nuria Sanz'];

export function makePeople(seed: Seed, users: Users, origin: string): People {
  const idOf = (object: string, name: string) => seed.find(object, 'Name', name);
  let promoter: string | undefined;
  const addPerson = (name: string, profile: string, role: string, username: string) => {
    const [FirstName, LastName] = name.split(' ');
    const alias = username.split('@')[0];
    return seed.add('User', {
      Name: name,
      FirstName,
      LastName,
      Email: username,
      Username: username,
      Alias: alias,
      ProfileId: idOf('Profile', profile),
      UserRoleId: idOf('UserRole', role),
      DT__c: 'DT Centro',
      Division: 'Madrid',
      Version__c: '1.0.0',
      MobilePhone: `600 000 ${100 + seed.number(900)}`,
      Velmo_fld_gestorPromotor__c: profile === 'PRO QVR' ? 'PR' : 'GC',
      KX_fld_Promotor__c: profile === 'PRO QVR' ? null : (promoter ?? null),
      Velmo_fld_nombreFrostel__c: name.toUpperCase(),
      Velmo_fld_fechaHoraUltimaSincronizacion__c: seed.time(-1, 18, 5),
      Velmo_fld_fechaHoraUltSincroCompleta__c: seed.time(-1, 8, 30),
    });
  };

  // Create the promoter first, because the records of the sales managers refer to this promoter.
  const [pro, gcc, gca] = [...demoUsers].reverse().map((user) => {
    const id = addPerson(user.name, user.profile, 'Jefatura Madrid', user.username);
    users.setPassword(id, user.password);
    promoter ??= id;
    return id;
  });
  users.setPassword(
    addPerson(
      unsupportedUser.name,
      unsupportedUser.profile,
      'Jefatura Madrid',
      unsupportedUser.username,
    ),
    unsupportedUser.password,
  );
  const colleagueIds = colleagues.map((name, index) =>
    addPerson(
      name,
      index % 2 ? 'PRO QVR' : 'GCA',
      'Gestores Madrid',
      `gestor${index + 1}@korvane.example`,
    ),
  );

  for (const Name of linkNames)
    seed.add('Enlaces__c', {
      Name,
      URL__c: `${origin}/links/${Name}`,
      Activo__c: Name !== 'eventos',
      Tipo__c: 'Web',
    });
  // Address of the page that shows a support request. The application appends the ID of the support request.
  seed.add('Enlaces__c', {
    Name: 'verDetalleCaso',
    URL__c: `${origin}/links/verDetalleCaso/`,
    Activo__c: true,
    Tipo__c: 'Web',
  });
  seed.add('Enlaces__c', {
    Name: 'TF',
    URL__c: `${origin}/tfwebapi/api/`,
    Activo__c: true,
    Velmo_fld_param1__c: tradeAccount.user,
    Velmo_fld_param2__c: tradeAccount.password,
  });
  seed.add('Velmo_obj_version__c', {
    Name: '1.0.0',
    Velmo_fld_version__c: '1.0.0',
    Velmo_fld_descripciondelaversion__c: 'Primera versión',
    Velmo_fld_activa__c: true,
    Velmo_fld_disponible__c: true,
  });
  return { gca, gcc, pro, colleagues: colleagueIds };
}

const linkNames =
  `sfdcInstance sfdcCases workflow eventos sosMovilidad dravinOnline tapforge appTessaro
  SalesforceVelmo powerBi deduplicados mostrarAAEE mostrarIdb crearIdb crearEvento encuestaVisita
  powerBIaaee powerBIfidelizacion expMorosidad ticketsQDK crearTicketQDK zuntar`.split(/\s+/);
