import { Component, computed, DestroyRef, inject, input, type OnInit, output } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { GenericInputComponent } from '../../../components/basics/inputs/generic-input/generic-input.component';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { selectableOptions } from '../../../components/basics/inputs/select-input/select-option';
import { TextareaInputComponent } from '../../../components/basics/inputs/textarea-input.component';
import { AddImplementacionModalComponent } from '../../../components/trade/add-implementacion-modal/add-implementacion-modal.component';
import { icnArchivo } from '../../../constants/pictures';
import { AccountDataService } from '../../../services/data/account-data.service';
import { CamposObligatoriosCaseDataService } from '../../../services/data/campos-obligatorios-case-data.service';
import { CaseDataService } from '../../../services/data/case-data.service';
import { lookup } from '../../../services/data/lookup';
import { OcultarPicklistValueService } from '../../../services/data/ocultar-picklist-value.service';
import { TextoAyudaDataService } from '../../../services/data/texto-ayuda-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import {
  RefusedFieldsService,
  type MandatoryField,
} from '../../../services/screen/refused-fields.service';
import { ScreensService } from '../../../services/screen/screens.service';
import { mandatoryFieldsHeading } from '../../../services/utils/messages';
import { once } from '../../../services/utils/once';
import { getLabelByPicklistValue, withoutHidden } from '../../../services/utils/picklists';
import { AttachingService } from './attaching.service';
import { CaseDrafts } from './case-drafts';
import * as rules from './case-rules';
import { CaseSendingService } from './case-sending.service';

/**
 * Form for a new support request. The selected sub-groups decide which fields the form has, and which
 * documents the user has to attach.
 */
@Component({
  selector: 'case-create',
  templateUrl: 'case-create.component.html',
  styleUrl: 'case-create.component.css',
  imports: [
    GenericInputComponent,
    IonButton,
    SelectInputComponent,
    TextareaInputComponent,
    TranslatePipe,
  ],
})
export class CaseCreateComponent implements OnInit {
  /**
   * Code of the group to which the support request belongs. There are groups for prices and for network
   * problems, for example.
   */
  readonly group = input.required<string>();
  /** Emits when the form closes: true if the org has accepted the support request, otherwise false. */
  readonly save = output<boolean>();

  private readonly accounts = inject(AccountDataService);
  private readonly attaching = inject(AttachingService);
  private readonly drafts = inject(CaseDrafts);
  private readonly cases = inject(CaseDataService);
  private readonly fieldRows = inject(CamposObligatoriosCaseDataService);
  private readonly helpRows = inject(TextoAyudaDataService);
  private readonly hiddenValues = inject(OcultarPicklistValueService).getHidePicklistValues(
    'Velmo_fld_campoMaestro__c',
    rules.subgroupFields[0],
  );
  private readonly destroyRef = inject(DestroyRef);
  private readonly notifications = inject(NotificationsService);
  private readonly picklists = inject(PicklistsService);
  private readonly refusedFields = inject(RefusedFieldsService);
  private readonly screens = inject(ScreensService);
  private readonly sending = inject(CaseSendingService);
  private readonly translate = inject(TranslateService);

  protected readonly captionOf = rules.captionOf;
  protected readonly icnArchivo = icnArchivo;
  protected readonly usuario = inject(UserDataService).getMyUser();
  protected readonly request = computed<rules.CaseDraft>(() => ({
    Velmo_fld_grupo__c: this.group(),
    ...this.drafts.of(this.group()),
  }));

  private readonly groups = this.picklists.of(this.cases.apiName, 'Velmo_fld_grupo__c');
  protected readonly groupName = computed(() =>
    getLabelByPicklistValue(this.group(), this.groups()),
  );
  private readonly dependentPicklists = rules.subgroupFields.map((field, level) =>
    this.picklists.of(
      this.cases.apiName,
      field,
      () => this.request()[level ? rules.subgroupFields[level - 1] : 'Velmo_fld_grupo__c'] ?? '',
    ),
  );
  /** Sub-groups that the user can select, as one list for each of the three levels. */
  private readonly levelOptions = computed(() => {
    const [first, ...others] = this.dependentPicklists.map((entries, level) =>
      selectableOptions(entries(), this.request()[rules.subgroupFields[level]]),
    );
    return [withoutHidden(first, this.hiddenValues), ...others];
  });
  protected readonly levels = computed(() =>
    rules.subgroupFields.map((field, level) => ({
      field,
      value: this.request()[field] ?? '',
      entries: this.levelOptions()[level],
    })),
  );

  protected readonly textoAyuda = computed(() => {
    const row = rules.rowFor(this.helpRows.getHelpTextsByGroup(this.group()), this.request());
    return row?.['Velmo_fld_textoDeAyuda__c'] ?? '';
  });
  /** Rule of the org that defines the mandatory fields for the selected sub-groups, if there is one. */
  private readonly campo = computed(() =>
    rules.rowFor(this.fieldRows.getMandatoryFieldsByGroup(this.group()), this.request()),
  );
  protected readonly extraFields = computed(() => rules.extraFieldsOf(this.campo()));
  protected readonly documents = computed(() => rules.documentsOf(this.campo()));
  protected readonly isFileNeeded = computed(() => rules.isFileNeeded(this.campo()));
  protected readonly isOutletNeeded = computed(() => rules.isOutletNeeded(this.campo()));
  protected readonly accountName = lookup(() =>
    this.accounts.getAccountName(this.request().AccountId ?? ''),
  );

  ngOnInit(): void {
    if (!this.group()) this.save.emit(false);
  }

  /** Lets the user select a point of sale. The page also calls this method, for the button in its header. */
  async selectAccount(): Promise<void> {
    const account = await this.notifications.openModal(
      AddImplementacionModalComponent,
      { crearCaso: true },
      { isReadOnly: true },
    );
    if (account) this.change('AccountId', account.Id);
  }

  protected change<Field extends keyof rules.CaseDraft>(
    field: Field,
    value: rules.CaseDraft[Field],
  ): void {
    this.drafts.update(this.group(), { [field]: value });
  }

  protected choose(level: number, value: string): void {
    this.drafts.update(this.group(), rules.changesForChoice(level, value));
  }

  protected openAccount(): void {
    this.screens.openAccount(this.request().AccountId!);
  }

  protected selectFiles(fileInput: HTMLInputElement): Promise<void> {
    const selectedFiles = [...(fileInput.files ?? [])];
    // Clear the file input. Otherwise, the browser would not report it if the user selects the same file
    // again.
    fileInput.value = '';
    return once(this, () => this.attaching.attach(this.group(), selectedFiles));
  }

  protected saveCase(): Promise<void> {
    return once(this, async () => {
      const missingFields = this.markMissingFields();
      if (missingFields) {
        await this.notifications.showAlertAceptar(
          'Aviso',
          `${mandatoryFieldsHeading} ${missingFields}`,
        );
        return;
      }
      if (!(await this.sending.send(this.group()))) return;
      // If the user has left the page while the support request was being sent, only refresh the list of
      // support requests.
      if (this.destroyRef.destroyed) this.cases.refreshCases.next(true);
      else this.save.emit(true);
    });
  }

  /**
   * Returns the error message if the point of sale or a file is missing. Input fields show such messages by
   * themselves.
   */
  protected errorOf(field: 'AccountId' | 'files'): string | undefined {
    const isNeeded = field === 'files' ? this.isFileNeeded() : this.isOutletNeeded();
    return isNeeded && !this.request()[field]
      ? this.refusedFields.messages().get(field)
      : undefined;
  }

  protected goBack(): void {
    this.drafts.end(this.group());
    this.save.emit(false);
  }

  private markMissingFields(): string {
    const neededFields = rules
      .neededFields(this.levelOptions(), this.campo())
      .map((field): MandatoryField => [
        field,
        (field === 'files' && this.documents()) ||
          (this.translate.instant(rules.captionOf(field)) as string),
        this.request()[field],
      ]);
    return this.refusedFields.markMissing(...neededFields);
  }
}
