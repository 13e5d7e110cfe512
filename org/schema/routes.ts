import { object } from './define';

/** Weekly routes and their stops. Times of day are texts such as "09:00:00.000Z". */
export const routes = [
  object('Velmo_obj_ruta__c', 'a1i', { texts: 'Name Velmo_fld_descripcion__c' }),
  object('Velmo_obj_rutaPdv__c', 'a1j', {
    texts: 'Velmo_fld_horaInicio__c Velmo_fld_horaFin__c',
    lookups: { Velmo_fld_ruta__c: 'Velmo_obj_ruta__c', Velmo_fld_pdv__c: 'Account' },
    picklists: {
      Velmo_fld_dia__c: [
        ['1', 'Lunes'],
        ['2', 'Martes'],
        ['3', 'Miércoles'],
        ['4', 'Jueves'],
        ['5', 'Viernes'],
      ],
    },
  }),
];
