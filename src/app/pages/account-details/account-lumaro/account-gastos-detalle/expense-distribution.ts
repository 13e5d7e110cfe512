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
 * Products among which an exceptional expense is divided: the org's lines with the user's unsaved changes.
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
  /** Whether the expense is new. After it was sent for approval, its shares can't be changed. */
  readonly isNew = signal(false);
  /** Whether a colleague has deleted the expense. If so, the user was already told. */
  isDeleted = false;
  /** Whether the user can edit the shares. The expense has to be new, and its lines have to be downloaded. */
  readonly editable = computed(() => this.isNew() && !!this.orgData.value());

  constructor(
    private readonly expense: ListedExpense,
    private readonly account: () => Account,
  ) {
    super(() => expense.id);
    this.updateState(expense.estado);
  }

  /**
   * Stores the lines whose share differs from the org's as unsaved. If a save has failed since the latest
   * download, the org may have other shares than were downloaded. Lines that were already unsaved therefore
   * stay unsaved, even if the user changes their shares back.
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
   * Saves the shares that the user has seen. Returns whether the org has them. If a colleague has changed,
   * sent or deleted the expense meanwhile, saves nothing and returns false.
   */
  private async saveLines(shownLines: Line[], task: string): Promise<boolean> {
    const state = await this.service.getEstado(this.id(), task);
    if (state === undefined) return false;
    this.isDeleted = !state;
    if (this.isDeleted) {
      this.stores.forgetRecord(this.id());
      this.showNotice('El gasto ya no existe: alguien lo ha eliminado.');
      return false;
    }
    this.updateState(state);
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

    // Skip the save if there are no unsaved changes. An earlier save may have succeeded although its response
    // was lost.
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
