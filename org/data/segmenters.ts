import { profiles } from '../schema/accounts';
import type { Seed } from './seed';

/**
 * Questionnaire that determines the channel of a point of sale. Its levels are questions and answers in turn.
 * The last answer on each path has the code of a channel.
 */
interface ChannelTree {
  [concept: string]: ChannelTree | string;
}

const channelTree: ChannelTree = {
  '¿A qué se viene sobre todo?': {
    'A comer o cenar en mesa': {
      '¿Qué cocina se ofrece?': {
        'Menú del día y platos caseros': 'CH1',
        'Cocina de autor o producto especial': 'CH2',
      },
    },
    'A desayunar o merendar': 'CH4',
    'A tomar algo, con o sin tapas': {
      '¿Cuándo se llena el local?': {
        'En el aperitivo y por la tarde': {
          '¿Qué lugar tiene la cerveza?': {
            'Es una bebida más': 'CH5',
            'Se cuida la caña bien tirada': 'CH6',
            'Es la protagonista, con muchos estilos': 'CH7',
          },
        },
        'Al caer el sol y de noche': 'CH8',
        'Todo el día: cambia con cada momento': 'CH3',
      },
    },
  },
};

export function makeChannelTree(
  seed: Seed,
  tree = channelTree,
  parent: string | null = null,
): void {
  for (const [concept, next] of Object.entries(tree)) {
    const channel = typeof next === 'string' ? next : null;
    const id = seed.add('Velmo_obj_segmentadorCanal__c', {
      Name: concept,
      Velmo_fld_concepto__c: concept,
      Velmo_fld_parentId__c: parent,
      Velmo_fld_canal__c: channel,
      Velmo_fld_nivelUlt__c: !!channel,
    });
    if (typeof next !== 'string') makeChannelTree(seed, next, id);
  }
}

const [ambitious, sociable, constant, traditional, mixed] = profiles;

/**
 * Profile of a point of sale for each combination of two answers: how digital the business should become, and
 * which vision the owner has for it. Contradictory answers lead to the mixed profile.
 */
const profilesOfAnswers = {
  '1A': { '2A': ambitious, '2B': sociable, '2C': mixed },
  '1B': { '2A': ambitious, '2B': sociable, '2C': constant },
  '1C': { '2A': mixed, '2B': constant, '2C': traditional },
};

export function makeBarometer(seed: Seed): void {
  for (const [digitalisation, visions] of Object.entries(profilesOfAnswers))
    for (const [vision, profile] of Object.entries(visions))
      for (const contact of ['3A', '3B', '3C'])
        for (const services of ['4A', '4B', '4C'])
          seed.add('Velmo_obj_barometroCanalVelmo__c', {
            Velmo_fld_pregunta1__c: digitalisation,
            Velmo_fld_pregunta2__c: vision,
            Velmo_fld_pregunta3__c: contact,
            Velmo_fld_pregunta4__c: services,
            Velmo_fld_segmento__c: profile,
            // Each profile has two subsegments, named after fictitious people such as "Alba" and "Bruno". The
            // second one is for owners who prefer virtual contact.
            Velmo_fld_subsegmento__c:
              profile === mixed ? null : profile.split(' / ')[contact === '3C' ? 1 : 0],
          });
}
