import { routeOf } from './route';

it("Weekly route: has an empty text for each value that is missing in the org's response", () => {
  const line = {
    Id: 's1',
    Velmo_fld_horaInicio__c: '09:00:00.000Z',
    Velmo_fld_horaFin__c: '09:40:00.000Z',
    Velmo_fld_pdv__c: 'sol',
    Velmo_fld_dia__c: '1',
  };
  expect(routeOf({ idRuta: 'r1', nombreRuta: null, rutasPdv: [line] })).toEqual({
    descrip: '',
    idRuta: 'r1',
    nombreRuta: '',
    rutasPdv: [
      {
        nameRutaPdv: '',
        idRutaPdv: 's1',
        idRuta: '',
        pdv: 'sol',
        horaInicio: '09:00',
        horaFin: '09:40',
        dia: '1',
      },
    ],
  });
});
