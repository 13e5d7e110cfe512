import { choose } from '../fixtures';
import { ana, countWhere, openOutlet, text, type Save } from './save';

export const segmenters: Save[] = [
  {
    title: 'Changing the profile of a point of sale',
    user: ana,
    open: async (page) => {
      await openOutlet(page);
      await text(page, 'BARómetro').click();
      await choose(page, 'digitalización', 'Alto');
      await choose(page, 'visión', 'Crecer');
      await choose(page, 'contacto comercial', 'Principalmente en persona');
      await choose(page, 'servicios', 'Básicos');
    },
    save: (page) => text(page, 'Guardar').dblclick(),
    request: 'PATCH',
    errorMessage: 'Error a la hora de subir a SF',
    countRecords: countWhere('KX_obj_segmentacion__c', 'Velmo_fld_subsegmento__c'),
    countChange: 1,
  },
  {
    title: 'Changing the channel of a point of sale',
    user: ana,
    open: openOutlet,
    // Open the questionnaire again for each attempt, because it closes before the org has responded.
    save: async (page) => {
      await text(page, 'SEGMENTAR').click();
      await choose(page, '¿A qué se viene', 'desayunar');
      await text(page, 'Guardar').dblclick();
    },
    request: 'PATCH',
    errorMessage: 'Error en la peticion para modificar el canal',
    countRecords: countWhere('KX_obj_segmentacion__c', 'Velmo_fld_canalModificadoPor__c'),
    countChange: 1,
  },
];
