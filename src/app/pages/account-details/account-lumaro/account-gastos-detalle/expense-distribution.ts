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
import { withUserLines } from '../own-lines';
import { ExpenseShareDrafts } from './expense-share-drafts';
import { changedLines, hasSameShares } from './expense-shares';

type Line = GastoExcepcionalDetalle;

/** Distribution of an expense over products: the org's lines with the user's unsaved changes. */
export class ExpenseDistribution extends OrgResource<Line[]> {
  protected readonly data = inject(GastoExcepcionalDetalleDataService);
  private readonly changed = inject(ExpenseShareDrafts);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);

  private readonly unsaved = computed(() => this.changed.of(this.id()).reparto?.lines);
  readonly isUnsaved = computed(() => !!this.unsaved());
  readonly lines = computed(() => {
    const held = this.held.value();
    return held ? withUserLines(held, this.unsaved() ?? []) : [];
  });
  /** Whether the expense is new. Once it was sent, its shares can't be changed. */
  readonly isNew = signal(false);
  /** Whether a colleague has deleted the expense. The user has been told. */
  isDeleted = false;
  /** Whether the user can edit the shares: the expense is new, and its lines were downloaded. */
  readonly editable = computed(() => this.isNew() && !!this.held.value());

  constructor(
    private readonly expense: ListedExpense,
    private readonly account: () => Account,
  ) {
    super(() => expense.id);
    this.noteState(expense.estado);
  }

  /**
   * Stores the lines that differ from the org's as unsaved changes. After a save with an unknown result,
   * lines that were already unsaved stay so, because the org may have other shares than were read.
   */
  change(lines: Line[]): void {
    const own = new Set(this.unsaved()?.map(({ idProducto }) => idProducto));
    const known = this.held
      .value()!
      .filter(({ idProducto }) => !this.isOutdated() || !own.has(idProducto));
    this.keep(changedLines(lines, known));
  }

  async save(): Promise<boolean> {
    const seen = this.lines();
    const isChanged = this.isUnsaved();
    const isSaved = await this.loading.during('Guardando reparto...', () =>
      this.stores.whileSaving(() => this.saveLines(seen, 'guardar el reparto de gastos')),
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
    this.held.reload();
    return true;
  }

  async send(): Promise<boolean> {
    const seen = this.lines();
    const isSent = await this.loading.during('Enviando reparto...', () =>
      this.stores.whileSaving(
        async () =>
          (await this.saveLines(seen, 'enviar los gastos')) &&
          this.data.enviarReparto(this.expense.id),
      ),
    );
    if (!isSent) return false;
    this.noteState(ExpenseState.Sent);
    this.held.reload();
    return true;
  }

  /**
   * Saves the lines, and returns whether the org has them as the user has seen them. Saves nothing if a
   * colleague has changed, sent or deleted the expense.
   */
  private async saveLines(seen: Line[], task: string): Promise<boolean> {
    const state = await this.data.getEstado(this.id(), task);
    if (state === undefined) return false;
    this.isDeleted = !state;
    if (this.isDeleted) {
      this.stores.forgetRecord(this.id());
      this.notice('El gasto ya no existe: alguien lo ha eliminado.');
      return false;
    }
    this.noteState(state);
    const held = await this.readAgain(task);
    if (!held) return false;
    const lines = withUserLines(held, this.unsaved() ?? []);
    if (!hasSameShares(seen, lines)) {
      if (this.isNew())
        this.notice('El reparto ha cambiado desde que lo abrió. Revíselo e inténtelo de nuevo.');
      return false;
    }
    if (!this.isNew()) {
      this.notice('El gasto ya se ha enviado.');
      return false;
    }

    // Without unsaved changes there is nothing to save. The org may have the lines from an earlier attempt.
    if (!this.isUnsaved()) return true;
    const sent = this.changed.of(this.id());
    const isTaken = (now: Line[]) => hasSameShares(lines, now);
    if (!(await this.data.guardarReparto(this.id(), lines, task, isTaken))) return false;
    this.held.set(lines.map((line) => ({ ...line, repartoOriginal: line.repartoModif ?? 0 })));
    this.changed.forget(this.id(), sent);
    return true;
  }

  protected async read(id: string, reading: ReadOptions): Promise<Line[] | undefined> {
    const held = await this.data.getGastoExcepcionalDetalle(id, reading);
    if (!held) return undefined;
    const own = this.unsaved() ?? [];
    const seen = withUserLines(this.held.value() ?? held, own);
    this.keep(this.isNew() ? changedLines(withUserLines(held, own), held) : []);
    if (!this.isNew() && !hasSameShares(seen, held))
      this.notice('El gasto ya se ha enviado con otro reparto. Se muestra el actual.');
    return held;
  }

  /** Updates the state here and in the list of expenses, which uses the same object. */
  private noteState(state: string): void {
    this.expense.estado = state;
    this.isNew.set(state === (ExpenseState.New as string));
  }

  private keep(lines: Line[]): void {
    const { Id: accountId, Name } = this.account();
    const name = `${Name}, ${this.expense.detalle}`;
    if (lines.length) this.changed.note(this.id(), { reparto: { accountId, name, lines } });
    else this.changed.forget(this.id());
  }

  private notice(message: string): void {
    void this.notifications.showAlertAceptar('Aviso', message);
  }
}
