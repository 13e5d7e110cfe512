import { Component, computed, inject, input, resource } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { RetryComponent } from '../../../../components/basics/retry.component';
import { SwitchComponent } from '../../../../components/basics/switch.component';
import { channels, profiles, type SegmentationEntry } from '../../../../constants/segmentation';
import type { Account } from '../../../../models/account';
import { SegmentationChangeService } from '../../../../services/accounts/segmentation-change/segmentation-change.service';
import { ApexService } from '../../../../services/org/apex.service';
import { DocumentsService } from '../../../../services/org/documents.service';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { once } from '../../../../services/utils/once';
import { VisibilityDrafts } from './visibility-drafts';
import {
  bodyOf,
  key,
  statesOf,
  withKeys,
  withChanges,
  type ElementStates,
  type VisibilityElement,
  type VisibilityGroup,
  type VisibilityLists,
} from './visibility-lists';

/**
 * "Propuesta de Valor" section of the PICOS tab, in which the user notes which brand elements, such as
 * awnings, a point of sale has.
 */
@Component({
  selector: 'page-visibilidad-picos',
  templateUrl: 'visibilidad-picos.page.html',
  styleUrl: 'visibilidad-picos.page.css',
  host: { class: 'full-height' },
  imports: [IonButton, RetryComponent, SwitchComponent, TranslatePipe],
})
export class VisibilidadPicosPage {
  readonly account = input.required<Account>();

  private readonly apex = inject(ApexService);
  protected readonly documents = inject(DocumentsService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly segmentations = inject(SegmentationChangeService);
  private readonly drafts = inject(VisibilityDrafts);

  private readonly accountId = computed(() => this.account().Id);
  protected readonly segmentacion = computed(() =>
    this.segmentations.currentSegmentationOf(this.accountId()),
  );
  /**
   * Label and picture for the profile of the point of sale. Undefined if the application doesn't know the
   * profile's code.
   */
  protected readonly perfil = computed(
    (): SegmentationEntry | undefined => profiles[this.segmentacion().KX_fld_perfil__c],
  );
  protected readonly canal = computed(
    (): SegmentationEntry | undefined => channels[this.segmentacion().KX_fld_canal__c],
  );

  /** Lists of brand elements as the org has them, without the user's unsaved changes. */
  protected readonly orgLists = resource({
    params: () => this.accountId(),
    loader: ({ params, abortSignal }) =>
      this.read(params, {
        abortSignal,
        loading: 'Descargando visibilidad',
        task: 'obtener la visibilidad',
      }),
  });
  private readonly changedStates = computed(() => this.drafts.of(this.accountId()));
  protected readonly isUnsaved = computed(() => !!Object.keys(this.changedStates()).length);
  protected readonly lists = computed(() =>
    withChanges(this.orgLists.value() ?? {}, this.changedStates()),
  );
  protected readonly columns: { title: string; group: VisibilityGroup }[] = [
    { title: 'visibilidadPicos.calidad', group: 'CALIDAD' },
    { title: 'visibilidadPicos.visibilidad', group: 'VISIBILIDAD' },
    { title: 'visibilidadPicos.experiencia', group: 'EXPERIENCIA' },
  ];

  protected toggle(element: VisibilityElement): void {
    const id = element[key]!;
    const lists = this.orgLists.value()!;
    const orgState = statesOf(lists)[id];
    const isActive = !element.Velmo_fld_activado__c;
    // A brand element that nobody has checked yet has the value null or undefined, and its switch is off. If
    // the user turns the switch on and off again, restore this value. With the value false, the element would
    // count as changed.
    this.drafts.update(this.accountId(), { [id]: isActive === !!orgState ? orgState : isActive });
    this.forgetSaved(this.accountId(), lists);
  }

  protected posVisibilidad(): Promise<void> {
    return once(this, async () => {
      const isSaved = await this.loading.during('Grabando visibilidad', () =>
        this.save(this.accountId(), this.changedStates()),
      );
      if (isSaved)
        await this.notifications.showAlertAceptar(
          'Grabación realizada',
          'La visibilidad se ha grabado correctamente. Puede seguir haciendo modificaciones hasta que finalice la visita',
        );
    });
  }

  /**
   * Downloads the lists of brand elements again, and sends them with the user's changes. Each save replaces
   * the lists in the org, so without the new download, changes by colleagues would be lost.
   */
  private async save(accountId: string, changedStates: ElementStates): Promise<boolean> {
    const options = { task: 'grabar la visibilidad' };
    const orgLists = await this.read(accountId, options);
    if (!orgLists) return false;
    this.orgLists.set(orgLists);
    const lists = withChanges(orgLists, changedStates);
    if (!(await this.apex.post(`postVisibilidad/${accountId}`, bodyOf(lists), options)))
      return false;
    this.orgLists.set(lists);
    this.drafts.forget(accountId, changedStates);
    return true;
  }

  /** Fetches the lists of brand elements. Tells the user about a failure, and then resolves with null. */
  private async read(
    accountId: string,
    options: { task: string; loading?: string; abortSignal?: AbortSignal },
  ): Promise<VisibilityLists | null> {
    const response = await this.apex.get<{ mapaVisibilidad: VisibilityLists }>(
      `getVisibilidad/${accountId}`,
      { ...options, requiredFields: ['mapaVisibilidad'] },
    );
    if (!response) return null;
    const lists = withKeys(response.mapaVisibilidad);
    this.forgetSaved(accountId, lists);
    return lists;
  }

  /** Discards the user's changes to brand elements if the org already has the same values. */
  private forgetSaved(accountId: string, lists: VisibilityLists): void {
    this.drafts.forget(accountId, statesOf(lists));
  }
}
