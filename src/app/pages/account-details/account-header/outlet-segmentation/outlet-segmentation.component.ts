/*
 * Shows the segmentation of a point of sale in the account header and starts changes of its front
 * or channel. Labels and medal are computed from the segmentation that SegmentationChangeService
 * reports, so they follow a change without a reload. A new front is picked in a dialog and saved
 * here, whereas the channel is changed on the segmenter tab, to which this component only leads
 * after an access check. Both paths end by setting segmentSelected in AccountDetailsService.
 */
import { Component, computed, inject, input } from '@angular/core';
import { selectableOptions } from '../../../../components/basics/inputs/select-input/select-option';
import { medals } from '../../../../constants/segmentation';
import type { Account } from '../../../../models/account';
import { AccountEditsService } from '../../../../services/accounts/account-edits/account-edits.service';
import { SegmentationChangeService } from '../../../../services/accounts/segmentation-change/segmentation-change.service';
import { frontsInHeader } from '../../../../services/accounts/segmentation-change/segmentation-rules';
import { SegmentacionDataService } from '../../../../services/data/segmentacion-data.service';
import { DocumentsService } from '../../../../services/org/documents.service';
import { DownloadsService } from '../../../../services/org/downloads.service';
import { PicklistsService } from '../../../../services/org/picklists.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { once } from '../../../../services/utils/once';
import { getLabelByPicklistValue } from '../../../../services/utils/picklists';
import { AccountDetailsService } from '../../account-details.service';
import { SegmentationBoxComponent } from './segmentation-box/segmentation-box.component';

/** Segmentation of a point of sale, with buttons to change it. */
@Component({
  selector: 'app-outlet-segmentation',
  templateUrl: 'outlet-segmentation.component.html',
  styleUrl: 'outlet-segmentation.component.css',
  imports: [SegmentationBoxComponent],
})
export class OutletSegmentationComponent {
  readonly account = input.required<Account>();

  protected readonly details = inject(AccountDetailsService);
  protected readonly documents = inject(DocumentsService);
  private readonly segmentationChange = inject(SegmentationChangeService);
  private readonly edits = inject(AccountEditsService);
  private readonly downloads = inject(DownloadsService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  /**
   * This service and segmentations must be declared above frenteSelect and the labels, whose
   * initializers call picklistOf() and read both.
   */
  private readonly picklists = inject(PicklistsService);
  private readonly segmentations = inject(SegmentacionDataService);

  protected readonly segmentacion = computed(() =>
    this.segmentationChange.currentSegmentationOf(this.account().Id),
  );
  protected readonly medal = computed(() => medals[this.segmentacion().KX_fld_opb__c]);

  private readonly frenteSelect = this.picklistOf('KX_fld_frente__c');
  protected readonly frente = this.labelOf('KX_fld_frente__c');
  protected readonly canalSegunGestor = this.labelOf('Velmo_fld_canalSegunGestor__c');
  protected readonly canal = this.labelOf('KX_fld_canal__c');

  protected async changeFrente(): Promise<void> {
    // The dialog for a new front lists the options of a picklist. If the picklist is missing, download it
    // first.
    if (!this.frenteSelect().length && !(await this.downloads.ensureComplete('picklists'))) return;
    // The account is read once, before the dialog opens. Even if the input changes while the
    // dialog is open, the new front goes to the account for which it was chosen.
    const account = this.account();
    const { KX_fld_frente__c: current } = this.segmentacion();
    // Asks the edits service instead of reading the account, so that a seasonal mark that is still
    // being saved already widens the choice of fronts.
    const isSeasonal = this.edits.currentValueOf(account, 'KX_fld_temporalidad__c');
    const KX_fld_frente__c = await this.notifications.showChoice(
      'Modificación del Frente',
      frontsInHeader(selectableOptions(this.frenteSelect(), current), current, isSeasonal),
      current,
    );
    // A cancelled dialog ends here, before any loading indicator appears. Selecting the current
    // front again is not a cancellation: it is saved too, which renews the date of the last front
    // change.
    if (!KX_fld_frente__c) return;
    const isChanged = await this.loading.during('Guardando…', () =>
      this.segmentationChange.change(account.Id, { KX_fld_frente__c }, 'header'),
    );
    // If the change was refused, the user stays on the current tab.
    if (isChanged) this.details.segmentSelected.set('vision');
  }

  /**
   * The access check is asynchronous, so once() keeps a double tap from starting a second check
   * while the first one runs.
   */
  protected goToSegmentador(): Promise<void> {
    return once(this, async () => {
      if (await this.segmentationChange.checkSegmenterAccess(this.account(), 'header'))
        this.details.segmentSelected.set('segmentador-canal');
    });
  }

  private picklistOf(field: PicklistField) {
    return this.picklists.of(this.segmentations.apiName, field);
  }

  /**
   * Looks up the picklist once, but reads its entries inside computed(). The label is thus updated
   * both when the value changes and when the picklist arrives later. For example, CH4 becomes
   * "Cafetería".
   */
  private labelOf(field: PicklistField) {
    const entries = this.picklistOf(field);
    return computed(() => getLabelByPicklistValue(this.segmentacion()[field], entries()));
  }
}

type PicklistField = 'KX_fld_frente__c' | 'KX_fld_canal__c' | 'Velmo_fld_canalSegunGestor__c';
