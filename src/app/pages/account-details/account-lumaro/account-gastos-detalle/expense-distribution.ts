import { computed, inject, signal } from '@angular/core';
import type { Account } from '../../../../models/account';
import {
  ExpenseState,
  type GastoExcepcionalDetalle,
  type ListedExpense,
} from '../../../../models/expense';
import { GastoExcepcionalDetalleDataService } from '../../../../services/programme/gasto-excepcional-detalle-data.service';
import type { ReadOptions } from '../../../../services/programme/read-options';
import { LoadingService } from '../../../../services/screen/loading.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { Stores } from '../../../../services/screen/stores';
import { OrgResource } from '../org-resource';
import { withUserLines } from '../user-lines';
import { ExpenseShareDrafts } from './expense-share-drafts';
import { changedLines, hasSameShares } from './expense-shares';

type Line = GastoExcepcionalDetalle;

/**
 * Division of an exceptional expense among products: the share of each product as the org has it, or as the
 * user has changed it.
 */
export class ExpenseDistribution extends OrgResource<Line[]> {
  protected readonly service = inject(GastoExcepcionalDetalleDataService);
  private readonly drafts = inject(ExpenseShareDrafts);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);

  private readonly unsavedLines = computed(() => this.drafts.of(this.id()).reparto?.lines);
  readonly isUnsaved = computed(() => !!this.unsavedLines());
  readonly lines = computed(() => {
    const orgLines = this.orgData.value();
    return orgLines ? withUserLines(orgLines, this.unsavedLines() ?? []) : [];
  });
  /**
   * Whether the expense still has to be sent for approval. Afterwards, the shares of its products can't be
   * changed.
   */
  readonly isNew = signal(false);
  /** Whether a colleague has deleted the expense. If so, the user was already told. */
  isDeleted = false;
  /**
   * Whether the user can edit the shares of the products. They have to be downloaded first, and can't be
   * changed after the expense was sent for approval.
   */
  readonly editable = computed(() => this.isNew() && !!this.orgData.value());

  constructor(
    private readonly expense: ListedExpense,
    private readonly account: () => Account,
  ) {
    super(() => expense.id);
    this.updateState(expense.estado);
  }

  /**
   * Stores products that the user has added, and product shares that the user has changed, as unsaved. A
   * share that the user changes back to the downloaded value no longer counts as unsaved. After a failed save
   * it still does, because the org may have another value by then.
   */
  change(lines: Line[]): void {
    const unsavedProductIds = new Set(this.unsavedLines()?.map(({ idProducto }) => idProducto));
    const confirmedLines = this.orgData
      .value()!
      .filter(({ idProducto }) => !this.isOutdated() || !unsavedProductIds.has(idProducto));
    this.updateDraft(changedLines(lines, confirmedLines));
  }

  async save(): Promise<boolean> {
    const shownLines = this.lines();
    const isChanged = this.isUnsaved();
    const isSaved = await this.loading.during('Guardando reparto...', () =>
      this.stores.whileSaving(() => this.saveLines(shownLines, 'guardar el reparto de gastos')),
    );
    if (!isSaved) return false;
    if (!isChanged) {
      await this.notifications.showToast('No hay cambios que guardar.');
      return true;
    }
    await this.notifications.showAlertAceptar(
      'Guardado',
      'El reparto se ha guardado correctamente.',
    );
    this.orgData.reload();
    return true;
  }

  async send(): Promise<boolean> {
    const shownLines = this.lines();
    const isSent = await this.loading.during('Enviando reparto...', () =>
      this.stores.whileSaving(
        async () =>
          (await this.saveLines(shownLines, 'enviar los gastos')) &&
          this.service.enviarReparto(this.expense.id),
      ),
    );
    if (!isSent) return false;
    this.updateState(ExpenseState.Sent);
    this.orgData.reload();
    return true;
  }

  /**
   * Saves the shares of the products as the user sees them, and returns whether the org has them now. If a
   * colleague has changed the shares, or has deleted the expense or sent it for approval, saves nothing and
   * returns false.
   */
  private async saveLines(shownLines: Line[], task: string): Promise<boolean> {
    const state = await this.service.getEstado(this.id(), task);
    if (state === undefined) return false;
    this.isDeleted = state === null;
    if (this.isDeleted) {
      this.stores.forgetRecord(this.id());
      this.showNotice('El gasto ya no existe: alguien lo ha eliminado.');
      return false;
    }
    if (state) this.updateState(state);
    const orgLines = await this.refreshBeforeSave(task);
    if (!orgLines) return false;
    const lines = withUserLines(orgLines, this.unsavedLines() ?? []);
    if (!hasSameShares(shownLines, lines)) {
      if (this.isNew())
        this.showNotice(
          'El reparto ha cambiado desde que lo abrió. Revíselo e inténtelo de nuevo.',
        );
      return false;
    }
    if (!this.isNew()) {
      this.showNotice('El gasto ya se ha enviado.');
      return false;
    }

    // Skip the save if there are no unsaved changes. This can also mean that an earlier save has succeeded
    // although its response was lost.
    if (!this.isUnsaved()) return true;
    const sentDraft = this.drafts.of(this.id());
    const isSaved = (currentLines: Line[]) => hasSameShares(lines, currentLines);
    if (!(await this.service.guardarReparto(this.id(), lines, task, isSaved))) return false;
    this.orgData.set(lines.map((line) => ({ ...line, repartoOriginal: line.repartoModif ?? 0 })));
    this.drafts.forget(this.id(), sentDraft);
    return true;
  }

  protected async read(id: string, options: ReadOptions): Promise<Line[] | undefined> {
    const orgLines = await this.service.getGastoExcepcionalDetalle(id, options);
    if (!orgLines) return undefined;
    const unsavedLines = this.unsavedLines() ?? [];
    const shownLines = withUserLines(this.orgData.value() ?? orgLines, unsavedLines);
    this.updateDraft(
      this.isNew() ? changedLines(withUserLines(orgLines, unsavedLines), orgLines) : [],
    );
    if (!this.isNew() && !hasSameShares(shownLines, orgLines))
      this.showNotice('El gasto ya se ha enviado con otro reparto. Se muestra el actual.');
    return orgLines;
  }

  /**
   * Sets the state of the expense. The list of expenses shows the new state, too, because it uses the same
   * object.
   */
  private updateState(state: string): void {
    this.expense.estado = state;
    this.isNew.set(state === (ExpenseState.New as string));
  }

  private updateDraft(lines: Line[]): void {
    const { Id: accountId, Name } = this.account();
    const name = `${Name}, ${this.expense.detalle}`;
    if (lines.length) this.drafts.update(this.id(), { reparto: { accountId, name, lines } });
    else this.drafts.forget(this.id());
  }

  private showNotice(message: string): void {
    void this.notifications.showAlertAceptar('Aviso', message);
  }
}
