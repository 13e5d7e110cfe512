/*
 * Lists exceptions in a table and saves or sends policy lines for those the user selects. The
 * chosen distributor and point of sale go into the filter of the list, whose discounts feed the
 * rows, the counters and the selection. Selected IDs and edited lines live in a root service, so
 * they survive a change of page, while the filter belongs to this component. Both buttons run the
 * same method, which waits for products, saves the exceptions that have a policy line and reports
 * the rest.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { IonButton, IonCheckbox } from '@ionic/angular';
import { FilterButtonComponent } from '../../../components/basics/filter-button.component';
import { SelectInputPoliticaComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { RetryComponent } from '../../../components/basics/retry.component';
import { AmountCellComponent } from '../../../components/basics/tables/amount-cell.component';
import { ListEndComponent } from '../../../components/basics/tables/list-end.component';
import { RenderedRows } from '../../../components/basics/tables/rendered-rows';
import { RowMenuComponent } from '../../../components/basics/tables/row-menu/row-menu.component';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import { EditarPoliticaModalComponent } from '../../../components/programme/editar-politica-modal/editar-politica-modal.component';
import { editarPolitica } from '../../../constants/pictures';
import { medals } from '../../../constants/segmentation';
import { copyOf } from '../../../models/record';
import { AccountDataService } from '../../../services/data/account-data.service';
import { DownloadsService } from '../../../services/org/downloads.service';
import { PicklistsService } from '../../../services/org/picklists.service';
import { MatrizDescuentoService } from '../../../services/programme/matriz-descuento.service';
import { DiscountUnit } from '../../../services/programme/policy/discounts';
import { isSameOffer, PolicyState } from '../../../services/programme/policy/policy-lines';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { Stores } from '../../../services/screen/stores';
import { once } from '../../../services/utils/once';
import type { DistributorChoice } from '../distribuidores.service';
import { EleccionDistribuidorComponent } from '../eleccion-distribuidor.component';
import { mergeChoices, type FilterChoice } from '../filter-choices';
import {
  FiltrarGastosDetailsModalComponent,
  noFiltros,
} from '../filtrar-gastos-details-modal/filtrar-gastos-details-modal.component';
import { discountsIn, nameOf, type Excepcion } from './excepcion';
import { ExceptionEdits } from './exception-edits';
import { ExceptionList } from './exception-list';
import { noticeOf } from './exception-notice';
import { ExceptionPoliciesService } from './exception-policies.service';

/**
 * "Excepciones" tab: exceptions to the commercial policy, which are discounts that were granted without a
 * policy line. On this tab, the user can create the missing policy lines.
 */
@Component({
  selector: 'app-excepciones',
  templateUrl: 'excepciones.component.html',
  styleUrls: ['../part.css', 'excepciones.component.css'],
  imports: [
    AmountCellComponent,
    EleccionDistribuidorComponent,
    FilterButtonComponent,
    IonButton,
    IonCheckbox,
    ListEndComponent,
    RetryComponent,
    RowMenuComponent,
    SelectInputPoliticaComponent,
    WhenReadDirective,
  ],
})
export class ExcepcionesComponent {
  private readonly accounts = inject(AccountDataService);
  private readonly downloads = inject(DownloadsService);
  private readonly loading = inject(LoadingService);
  private readonly matrix = inject(MatrizDescuentoService);
  private readonly notifications = inject(NotificationsService);
  private readonly policies = inject(ExceptionPoliciesService);
  private readonly stores = inject(Stores);

  protected readonly edits = inject(ExceptionEdits);
  /**
   * Stays undefined if the user only sets a filter, since the list can be filtered without a
   * distributor.
   */
  protected readonly choice = signal<DistributorChoice | undefined>(undefined);
  /**
   * Has to be initialised before the fields below, because class fields are set in order and the
   * next one already reads it.
   */
  protected readonly list = new ExceptionList();
  /**
   * Only the table uses these rows. Counters, selection and saving read the discounts of the list
   * directly, so they do not depend on how many rows are rendered.
   */
  protected readonly renderedRows = new RenderedRows(this.list.discounts, {
    source: this.list.filter,
  });
  protected readonly rows = computed(() =>
    this.renderedRows.rows().map((discount) => {
      const exception = this.list.exceptionOf(discount);
      const edit = {
        name: 'EDITAR',
        icon: editarPolitica,
        color: 'var(--ink-soft)',
        // The action keeps the exception from this computation, so the dialog opens with the line
        // and the medal that the row shows.
        act: () => this.editarPolitica(exception),
      };
      return { ...exception, name: nameOf(exception), actions: [edit] };
    }),
  );

  protected readonly seleccionados = this.edits.selectedIds;
  /** Selected discounts that also match the filter. Only these are saved or sent. */
  private readonly marcados = computed(() =>
    this.list.discounts().filter(({ Id }) => this.seleccionados().has(Id)),
  );
  /**
   * Comparing the two lengths is enough, because the selected discounts are a subset of the listed
   * ones. For an empty list, 0 equals 0 and the result is true.
   */
  protected readonly checkAll = computed(
    () => this.marcados().length === this.list.discounts().length,
  );
  /**
   * Text with the number of exceptions to the policy that the buttons save or send. Empty if none is
   * selected.
   */
  protected readonly seleccion = computed(() => {
    // With two of ten listed exceptions selected, the text is "Marcadas: 2 de 10". Selected
    // exceptions that the filter hides are not counted.
    const { length } = this.marcados();
    return length ? `Marcadas: ${length} de ${this.list.discounts().length}` : '';
  });

  protected readonly formatoSelect = inject(PicklistsService).of(
    'Lum_obj_politicacomercial__c',
    'Lum_fld_unidadesBonificacion__c',
  );
  /**
   * The methods that save or send do not read this unit.
   */
  protected readonly formatoSeleccionado = signal<string>(DiscountUnit.EurosPerLitre);
  protected readonly sign = computed(() =>
    this.formatoSeleccionado() === DiscountUnit.Percent ? '%' : '',
  );

  /**
   * Points of sale offered in the filter dialog, collected over all lists that were shown when the
   * user opened it.
   */
  private pdvs: FilterChoice[] = [];
  private filtros = noFiltros;

  protected readonly discountsIn = discountsIn;
  protected readonly medals = medals;

  /**
   * Lists all exceptions to the commercial policy that belong to the selected distributor, and ignores the
   * previous filter.
   */
  protected obtenerDescuentos(choice: DistributorChoice): void {
    // The choice has to be set first, because listar() reads the distributor from it.
    this.choice.set(choice);
    this.listar();
  }

  /**
   * Lets the user pick a point of sale and lists its exceptions within the selected distributor.
   * If the dialog closes without a result, the filter and the list stay as they are.
   */
  protected async filtrarDes(): Promise<void> {
    const newChoices = this.list
      .discounts()
      .map(({ Lum_fld_Pdv__r: { KX_fld_id__c: id, Name: nombre } }) => ({ id, nombre }));
    // The current list holds only points of sale that match the filter. Merging keeps the earlier
    // ones, so the user can switch directly from one to another.
    this.pdvs = mergeChoices(this.pdvs, newChoices);
    const filtros = await this.notifications.openModal(FiltrarGastosDetailsModalComponent, {
      filtros: this.filtros,
      pdvs: this.pdvs,
    });
    if (!filtros) return;
    this.filtros = filtros;
    this.listar(filtros.pdv);
  }

  /**
   * Sets both parts of the filter together. A call without an argument drops the point of sale but
   * keeps the distributor.
   */
  private listar(pdv = ''): void {
    this.list.filter.set({ distribuidor: this.choice()?.id ?? '', pdv });
  }

  protected onChangedCheck(id: string, isSelected: boolean): void {
    this.edits.setSelected([id], isSelected);
  }

  /**
   * Passes only the IDs that match the filter, so the selection of hidden exceptions does not
   * change.
   */
  protected selectAll(areSelected: boolean): void {
    const ids = this.list.discounts().map(({ Id }) => Id);
    this.edits.setSelected(ids, areSelected);
  }

  protected guardarDes(): Promise<void> {
    return this.descuentosSeleccionados(PolicyState.New, 'guardar', 'Guardando descuentos...');
  }

  /**
   * Unlike guardarDes(), this submits the lines for approval. The verb completes the sentence of
   * the toast and selects the wording of the notice.
   */
  protected enviarDes(): Promise<void> {
    return this.descuentosSeleccionados(PolicyState.Pending, 'enviar', 'Enviando descuentos...');
  }

  /**
   * Edits the policy line of one exception without saving it. The result is kept as a draft until
   * the user saves or sends the exception.
   */
  private async editarPolitica({ discount, line, medal }: Excepcion): Promise<void> {
    if (!line)
      return this.notifications.showToast(
        'No se puede editar la política: no se conoce su producto.',
      );
    // The account and the discount matrix are read from downloaded data, so they have to be
    // complete before the lookups below.
    if (!(await this.downloads.ensureComplete('accounts', 'matrizDescuento', 'segmentacion')))
      return;
    const account = this.accounts.getAccountById(discount.Lum_fld_Pdv__c);
    if (!account)
      return this.notifications.showToast(
        'No se puede editar la política: el punto de venta no está entre sus cuentas.',
      );
    // The dialog gets a copy to edit, so closing it leaves the line unchanged. The original goes
    // along as the main line: after an edit from 15 to 0.35, it still has 15.
    const offer = await this.notifications.openModal(EditarPoliticaModalComponent, {
      politica: copyOf(line),
      opb: medal ?? '',
      matriz: this.matrix.getMatrizDescuento(),
      politicaPrincipal: [line],
      accountId: account.Id,
    });
    if (!offer) return;
    // An offer equal to the proposed line is no change, so the draft is dropped and the row no
    // longer counts as edited. Without a proposal to compare with, the offer is kept.
    const proposal = this.list.proposalOf(discount);
    if (proposal && isSameOffer(offer, proposal)) this.edits.forget(discount.Id);
    else this.edits.update(discount.Id, { line: offer, isSaved: false });
  }

  /**
   * Saves or sends the selected exceptions to the commercial policy. Exceptions that the org rejects or whose
   * product is unknown stay selected.
   */
  private descuentosSeleccionados(
    state: string,
    verb: 'guardar' | 'enviar',
    message: string,
  ): Promise<void> {
    // Both buttons pass this component as the key, so saving and sending count as the same action.
    return once(this, async () => {
      // Taken before the first wait, so later changes to the selection or the filter do not affect
      // this run.
      const discounts = this.marcados();
      if (!discounts.length)
        return this.notifications.showToast(`Marque las excepciones que quiere ${verb}.`);
      const result = await this.loading.during(message, () =>
        this.stores.whileSaving(async () => {
          // An exception gets its policy line from its product, so the exceptions may only be
          // built after this wait. Otherwise, a quick tap would report them as having an unknown
          // product.
          await this.list.waitForProducts(discounts);
          const exceptions = discounts.map((discount) => this.list.exceptionOf(discount));
          // An exception without a line does not hold up the others. If one of three has a known
          // product, that one is saved and the other two are reported.
          const completeExceptions = exceptions.filter(({ line }) => line);
          return {
            withUnknownProduct: exceptions.filter(({ line }) => !line),
            areProductsMissing: this.list.details.status() === 'error',
            ...(await this.policies.save(completeExceptions, state)),
          };
        }),
      );
      // Runs before the alert, so the table is already up to date when the user reads the message.
      this.actualizarDescuentos();
      const notice = noticeOf(result, verb);
      if (notice) await this.notifications.showAlertAceptar(...notice);
    });
  }

  /**
   * Clears the filter after the user has sent all exceptions to the policy that match it, so that the table
   * shows the remaining ones. If a distributor is selected, the filter stays.
   */
  private actualizarDescuentos(): void {
    // Saved exceptions stay in the list, so only sending can normally empty it. A choice without
    // an ID counts as no distributor.
    if (this.choice()?.id || this.list.discounts().length) return;
    // The stored filter is reset together with the list, so the dialog does not open with the old
    // values next time.
    this.filtros = noFiltros;
    this.listar();
  }
}
