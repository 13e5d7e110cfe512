import type { Segmentacion } from '../../../models/segmentation';
import { failedRequestMessage, reasonOf, withReason } from '../../utils/messages';

type Field = keyof Segmentacion;

/** Properties of a screen on which the user can change a segmentation. */
export interface SegmentationScreen {
  /** Fields that the screen can change in the org, in the order in which they are sent to the org. */
  sentFields: Field[];
  /** Fields that the screen changes only on the tablet, not in the org. */
  localFields?: Field[];
  /**
   * Error message if a change can't be saved. A text is the end of "Error en la peticion para …". A function
   * returns the title and the text of an alert.
   */
  failureMessage: string | ((failure: unknown) => [title: string, message: string]);
  /** Whether the screen closes before the org has answered. */
  closesAtOnce?: boolean;
}

export type SegmentationScreenName = 'header' | 'tab' | 'barometer' | 'channelSegmenter';

export const segmentationScreens: Record<SegmentationScreenName, SegmentationScreen> = {
  /** Header of the account page, where the user can change the front. */
  header: {
    sentFields: ['KX_fld_frente__c', 'Velmo_fld_fechaModificacionFrente__c'],
    failureMessage: (failure) => [
      'Fallo',
      withReason('Algo ha salido mal durante la modificacion del frente', failure),
    ],
  },
  /** Tab "Segmentación" of the account page. */
  tab: {
    sentFields: [
      'KX_fld_frente__c',
      'Velmo_fld_fechaModificacionFrente__c',
      'Velmo_fld_canalSegunGestor__c',
      'Velmo_fld_fechaModificacionCanal__c',
      'KX_fld_ejecucion__c',
      'Velmo_fld_fechaModificacionEjecucion__c',
      'KX_fld_ensena__c',
      'KX_fld_opb__c',
      'Velmo_fld_fechaModificacionOPB__c',
      'KX_fld_tipoEstablecimiento__c',
    ],
    failureMessage: 'modificar la segmentación',
  },
  barometer: {
    sentFields: ['KX_fld_perfil__c', 'Velmo_fld_subsegmento__c'],
    localFields: ['Velmo_fld_fechaModificacionPerfil__c'],
    failureMessage: (failure) => [
      'Error a la hora de subir a SF',
      reasonOf(failure) || failedRequestMessage('modificar el perfil', failure),
    ],
  },
  channelSegmenter: {
    sentFields: [
      'KX_fld_ejecucion__c',
      'KX_fld_canal__c',
      'Velmo_fld_canalSegunGestor__c',
      'Velmo_fld_canalModificadoPor__c',
      'Velmo_fld_fechaModificacionCanal__c',
    ],
    failureMessage: 'modificar el canal',
    closesAtOnce: true,
  },
};
