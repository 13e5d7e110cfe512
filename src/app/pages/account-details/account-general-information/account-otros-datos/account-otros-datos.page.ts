/*
 * Displays the segmentation of one account and passes edits on to SegmentationChangeService,
 * marked with the origin 'tab'. The displayed values are signals computed from that service, so
 * the page keeps no copy of the segmentation and needs no refresh after a change. The page's own
 * state is limited to whether the channel can be picked from a list. Both the way to the segmenter
 * and the switch to that list run an access check first. Moving to the segmenter means setting
 * segmentSelected in AccountDetailsService.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { SelectInputComponent } from '../../../../components/basics/inputs/select-input/select-input.component';
import { editIconPath } from '../../../../constants/pictures';
import type { Account } from '../../../../models/account';
import type { Segmentacion } from '../../../../models/segmentation';
import { SegmentationChangeService } from '../../../../services/accounts/segmentation-change/segmentation-change.service';
import {
  getAvailableFrentes,
  type SegmentationChanges,
} from '../../../../services/accounts/segmentation-change/segmentation-rules';
import { SegmentacionDataService } from '../../../../services/data/segmentacion-data.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { getLabelByPicklistValue } from '../../../../services/utils/picklists';
import { AccountDetailsService } from '../../account-details.service';

/** "Segmentación": profile, channel, front and execution of a point of sale. */
@Component({
  selector: 'page-account-otros-datos',
  templateUrl: 'account-otros-datos.page.html',
  styleUrl: 'account-otros-datos.page.css',
  host: { class: 'card fields' },
  imports: [IonButton, SelectInputComponent],
})
export class AccountOtrosDatosPage {
  readonly account = input.required<Account>();

  private readonly details = inject(AccountDetailsService);
  private readonly notifications = inject(NotificationsService);
  /**
   * Class fields are initialized from top to bottom, and picklist() reads this service and
   * segmentations. Both must stay above the first select field, or creating the page would throw.
   */
  private readonly picklists = inject(PicklistsService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly segmentationChange = inject(SegmentationChangeService);

  protected readonly editIconPath = editIconPath;
  protected readonly canalSelect = this.picklist('KX_fld_canal__c');
  protected readonly canalGestorSelect = this.picklist('Velmo_fld_canalSegunGestor__c');
  protected readonly ejecucionSelect = this.picklist('KX_fld_ejecucion__c');
  private readonly frenteSelect = this.picklist('KX_fld_frente__c');
  protected readonly opbSelect = this.picklist('KX_fld_opb__c');

  protected readonly segmentacion = computed(() =>
    this.segmentationChange.currentSegmentationOf(this.account().Id),
  );
  /**
   * Depends on the current front as well as on the picklist, so the options are computed again as
   * soon as the front changes.
   */
  protected readonly frentes = computed(() =>
    getAvailableFrentes(this.frenteSelect(), this.segmentacion().KX_fld_frente__c),
  );
  protected readonly hasSegmentador = computed(() => this.details.hasPage('segmentador-canal'));
  /** Whether the user selects the channel from a list, instead of answering the segmenter's questions. */
  protected readonly modificar = signal(false);

  protected readonly label = getLabelByPicklistValue;

  protected changeSegmentacion(changes: SegmentationChanges): void {
    void this.segmentationChange.change(this.account().Id, changes, 'tab');
  }

  protected async goToSegmentador(): Promise<void> {
    if (await this.checkSegmenterAccess()) this.details.segmentSelected.set('segmentador-canal');
  }

  protected async modificarCanalSegunGestor(): Promise<void> {
    if (!(await this.checkSegmenterAccess())) return;
    // Without a segmenter page, the && stops at false, so no dialog opens and the channel list is
    // unlocked directly. With one, the value is the user's answer to the recommendation.
    const prefersSegmentador =
      this.hasSegmentador() &&
      (await this.notifications.showAlertAceptarCancelarSegmentador(
        'Aviso',
        'Recomendamos que modifiques el canal respondiendo al segmentador',
      ));
    // The comparison with false is deliberate: an answer that is neither true nor false, such as
    // undefined, changes nothing, whereas a plain else would unlock the list.
    if (prefersSegmentador) this.details.segmentSelected.set('segmentador-canal');
    else if (prefersSegmentador === false) this.modificar.set(true);
  }

  private checkSegmenterAccess(): Promise<boolean> {
    return this.segmentationChange.checkSegmenterAccess(this.account(), 'tab');
  }

  private picklist(field: keyof Segmentacion) {
    return this.picklists.of(this.segmentations.apiName, field);
  }
}
