import type { Segmentacion } from '../../../models/segmentation';
import { failedRequest, reasonOf, withReason } from '../../utils/messages';

type Field = keyof Segmentacion;

/** Differences between the screens that change a segmentation. */
export interface SegmentationScreen {
  /** Fields that the screen can change in the org, in the order in which they are sent. */
  sent: Field[];
  /** Fields that change only on the tablet. */
  kept?: Field[];
  /** Message after a failure: the end of "Error en la peticion para …", or the title and text of an alert. */
  refused: string | ((failure: unknown) => [title: string, message: string]);
  /** Whether the screen closes before the org has answered. */
  closesAtOnce?: boolean;
}

export type SegmentationScreenName = 'header' | 'tab' | 'barometer' | 'channelSegmenter';

export const segmentationScreens: Record<SegmentationScreenName, SegmentationScreen> = {
  /** Header of the account page. */
  header: {
    sent: ['KX_fld_frente__c', 'Velmo_fld_fechaModificacionFrente__c'],
    refused: (failure) => [
      'Fallo',
      withReason('Algo ha salido mal durante la modificacion del frente', failure),
    ],
  },
  /** Tab "Segmentación" of the account page. */
  tab: {
    sent: [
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
    refused: 'modificar la segmentación',
  },
  barometer: {
    sent: ['KX_fld_perfil__c', 'Velmo_fld_subsegmento__c'],
    kept: ['Velmo_fld_fechaModificacionPerfil__c'],
    refused: (failure) => [
      'Error a la hora de subir a SF',
      reasonOf(failure) || failedRequest('modificar el perfil', failure),
    ],
  },
  channelSegmenter: {
    sent: [
      'KX_fld_ejecucion__c',
      'KX_fld_canal__c',
      'Velmo_fld_canalSegunGestor__c',
      'Velmo_fld_canalModificadoPor__c',
      'Velmo_fld_fechaModificacionCanal__c',
    ],
    refused: 'modificar el canal',
    closesAtOnce: true,
  },
};
