import type { Segmentacion } from '../../../models/segmentation';
import { failedRequest, reasonOf, withReason } from '../../utils/messages';

type Field = keyof Segmentacion;

/** What is different on the screens that change a segmentation. */
export interface ChangingScreen {
  /** What the org gets, in this order, as far as it changes. Other fields stay as they are. */
  sent: Field[];
  /** What changes on the tablet alone. */
  kept?: Field[];
  /** Completes "Error en la peticion para …", or makes an alert. */
  refused: string | ((failure: unknown) => [title: string, message: string]);
  /** The screen closes while the org is still asked. */
  closesAtOnce?: boolean;
}

export type ChangingScreenName = 'header' | 'tab' | 'barometer' | 'channelSegmenter';

export const changingScreens: Record<ChangingScreenName, ChangingScreen> = {
  /** The header of the account page. */
  header: {
    sent: ['KX_fld_frente__c', 'Velmo_fld_fechaModificacionFrente__c'],
    refused: (failure) => [
      'Fallo',
      withReason('Algo ha salido mal durante la modificacion del frente', failure),
    ],
  },
  /** The tab "Segmentación". */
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
