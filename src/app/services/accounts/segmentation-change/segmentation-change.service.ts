import { inject, Injectable, signal } from '@angular/core';
import type { Account } from '../../../models/account';
import type { Segmentacion } from '../../../models/segmentation';
import { ProfileDataService } from '../../data/profile-data.service';
import { SegmentacionDataService } from '../../data/segmentacion-data.service';
import { UserDataService } from '../../data/user-data.service';
import { HttpService } from '../../org/http.service';
import { SavingService } from '../../saving/saving.service';
import { NotificationsService } from '../../screen/notifications.service';
import { DateUtilsService } from '../../utils/date-utils.service';
import { failedRequestMessage } from '../../utils/messages';
import { AccountEditsService } from '../account-edits/account-edits.service';
import {
  segmentationScreens,
  type SegmentationScreen,
  type SegmentationScreenName,
} from './segmentation-screens';
import {
  changedSegmentation,
  segmenterAccess,
  type SegmentationChanges,
} from './segmentation-rules';

/**
 * Saves changes to the segmentation of a point of sale, from every screen on which the user can change it.
 */
@Injectable({ providedIn: 'root' })
export class SegmentationChangeService {
  private readonly edits = inject(AccountEditsService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly profiles = inject(ProfileDataService);
  private readonly users = inject(UserDataService);
  private readonly http = inject(HttpService);
  private readonly saving = inject(SavingService);
  private readonly notifications = inject(NotificationsService);
  private readonly dates = inject(DateUtilsService);
  /** Changes to segmentations that are being sent to the org, oldest first. */
  private readonly changes = signal<{ outlet: string; changes: SegmentationChanges }[]>([]);

  /**
   * Returns the segmentation of a point of sale, including the user's changes that are still being sent to
   * the org.
   */
  currentSegmentationOf(outlet: string): Segmentacion {
    const changes = this.changes().filter((change) => change.outlet === outlet);
    const storedSegmentation = this.segmentations.getSegmentacionByPdv(outlet);
    return Object.assign({}, storedSegmentation, ...changes.map((change) => change.changes));
  }

  /**
   * Sends changes to a segmentation. Returns whether the org has accepted them. If the screen closes without
   * waiting for the org, returns true immediately. After a failure, the user sees a message and the previous
   * segmentation.
   */
  async change(
    outlet: string,
    changes: SegmentationChanges,
    screenName: SegmentationScreenName,
  ): Promise<boolean> {
    const segmentation = this.segmentations.getSegmentacionByPdv(outlet);
    const screen = segmentationScreens[screenName];
    const change = { outlet, changes };
    this.changes.update((all) => [...all, change]);
    const saved = (
      segmentation.Id ? this.save(segmentation, changes, screen) : this.showMissingSegmentation()
    ).finally(() => this.changes.update((all) => all.filter((other) => other !== change)));
    return (!!segmentation.Id && screen.closesAtOnce) || saved;
  }

  /** Whether the user may open the channel segmenter now. If not, the user is told why. */
  async checkSegmenterAccess(account: Account, from: 'header' | 'tab'): Promise<boolean> {
    const isDeveloped = this.edits.currentValueOf(account, 'KX_fld_desarrollo__c');
    const segmentation = this.currentSegmentationOf(account.Id);
    const access = segmenterAccess(from, this.profiles.isPro, isDeveloped, segmentation);
    if (access === 'never')
      await this.notifications.showAlertAceptar(
        'Aviso',
        'Solo puedes segmentar los puntos de venta de tu frente que no sean ejecución compartida',
      );
    if (access !== 'in period') return access === 'always';
    return this.isSegmenterOpen();
  }

  private async isSegmenterOpen(): Promise<boolean> {
    try {
      const isOpen = await this.segmentations.getSePuedeModificarCanal();
      if (isOpen !== false) return !!isOpen;
      await this.notifications.showAlertAceptar(
        'Fuera de fecha',
        'Actualmente no se encuentra dentro de la fecha en la que se pueda segmentar',
      );
    } catch (error) {
      console.error(error);
      await this.notifications.showToast(
        failedRequestMessage('comprobar si se puede segmentar', error),
      );
    }
    return false;
  }

  private async showMissingSegmentation(): Promise<boolean> {
    void this.notifications.showAlertAceptar(
      'Error al modificar',
      'Ha fallado la modificacion en la segmentacion por que no se halla en la base de datos local, por favor, haga una sincronización completa. En caso de que persista este error, pongase en contacto con el equipo de soporte.',
    );
    // Wait until the input field shows the user's choice. If the choice were undone before that, the field
    // would not notice, and would keep showing the choice.
    await new Promise((resume) => setTimeout(resume));
    return false;
  }

  private async save(
    segmentation: Segmentacion,
    changes: SegmentationChanges,
    { sentFields, localFields = [], failureMessage }: SegmentationScreen,
  ): Promise<boolean> {
    const now = this.dates.formatCreatedDated();
    let newSegmentation = segmentation;
    const accepted = await this.saving.update(
      this.segmentations,
      segmentation,
      async () => {
        if (changes.Velmo_fld_canalSegunGestor__c) await this.readChannel(segmentation);
        newSegmentation = changedSegmentation(segmentation, changes, now, this.users.userId);
        const hasChanged = (field: keyof Segmentacion) =>
          field in changes || newSegmentation[field] !== segmentation[field];
        return pick(newSegmentation, sentFields.filter(hasChanged));
      },
      typeof failureMessage === 'string'
        ? failureMessage
        : (failure) => void this.notifications.showAlertAceptar(...failureMessage(failure)),
      { withUnchangedFields: true },
    );
    if (accepted) Object.assign(segmentation, pick(newSegmentation, localFields));
    return accepted;
  }

  /**
   * Fetches the channel of the point of sale if the tablet has none, because a colleague may have set it
   * since the sign-in. The channel that the user selects in the segmenter must not replace an existing one.
   */
  private async readChannel(segmentation: Segmentacion): Promise<void> {
    if (segmentation.KX_fld_canal__c) return;
    const orgRow = await this.http
      .getRecord<Segmentacion>(this.segmentations.apiName, segmentation.Id, ['KX_fld_canal__c'])
      .catch(() => undefined);
    if (orgRow?.KX_fld_canal__c)
      this.segmentations.noteUpdated(segmentation, { KX_fld_canal__c: orgRow.KX_fld_canal__c });
  }
}

const pick = <T extends object>(record: T, fields: (keyof T)[]) =>
  Object.fromEntries(fields.map((field) => [field, record[field]])) as Partial<T>;
