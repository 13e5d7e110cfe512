import { computed, inject, signal } from '@angular/core';
import {
  ExpenseState,
  type GastoExcepcionalDetalle,
  type ListedExpense,
} from '../../../../models/expense';
import { GastoExcepcionalDetalleDataService } from '../../../../services/data/gasto-excepcional-detalle-data.service';
import { LoadingService } from '../../../../services/loading.service';
import { NotificationsService } from '../../../../services/notifications.service';
import { HeldInOrg } from '../held-in-org';
import { withOwn } from '../own-lines';
import { ChangedShares } from './changed-shares';
import { changedOf, withShares } from './expense-shares';

type Line = GastoExcepcionalDetalle;

/** How an expense is shared out over products, as the org has it and as the user has changed it. */
export class ExpenseSharing extends HeldInOrg<Line[]> {
  protected readonly data = inject(GastoExcepcionalDetalleDataService);
  private readonly changed = inject(ChangedShares);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  private readonly unsaved = computed(() => this.changed.of(this.id()).lines);
  readonly isUnsaved = computed(() => !!this.unsaved());
  readonly lines = computed(() => {
    const held = this.held.value();
    return held ? withOwn(held, this.unsaved() ?? []) : [];
  });
  private readonly isNew = signal(false);
  /** Nothing is shared out over lines that could not be read. */
  readonly editable = computed(() => this.isNew() && !!this.held.value());

  constructor(private readonly expense: ListedExpense) {
    super(() => expense.id);
    this.isNew.set(expense.estado === ExpenseState.New);
  }

  /** What the org has as well is not waiting to be saved, as long as that is known. */
  change(lines: Line[]): void {
    this.keep(changedOf(lines, this.isOutdated() ? [] : this.held.value()!));
  }

  async save(): Promise<boolean> {
    if (!(await this.loading.during('Guardando reparto...', () => this.saveLines()))) return false;
    await this.notifications.showAlertAceptar(
      'Guardado',
      'El reparto se ha guardado correctamente.',
    );
    this.held.reload();
    return true;
  }

  async send(): Promise<boolean> {
    const isSent = await this.loading.during(
      'Enviando reparto...',
      async () =>
        (await this.saveLines('enviar los gastos')) && this.data.enviarReparto(this.expense.id),
    );
    if (!isSent) return false;
    this.expense.estado = ExpenseState.Sent;
    this.isNew.set(false);
    this.held.reload();
    return true;
  }

  private async saveLines(task?: string): Promise<boolean> {
    if (this.isOutdated()) {
      const shown = this.lines();
      if (!(await this.readAgain())) return false;
      // Only the shares that the user sees add up to the amount: nothing is left for other lines.
      this.change(withOwn(withShares(this.held.value()!, []), shown));
      // The org has them already: its answer was lost, or what was to follow has failed.
      if (!this.isUnsaved()) return true;
    }
    const lines = this.lines();
    const sent = this.changed.of(this.id());
    if (!(await this.data.guardarReparto(this.id(), lines, task))) return false;
    this.held.set(lines);
    this.changed.forget(this.id(), sent);
    return true;
  }

  protected async read(id: string, left?: AbortSignal): Promise<Line[] | undefined> {
    const held = await this.data.getGastoExcepcionalDetalle(id, left);
    const { lines } = this.changed.of(id);
    if (!held || !lines) return held;
    const changed = changedOf(withOwn(held, lines), held);
    this.keep(this.isNew() ? changed : []);
    if (changed.length && !this.isNew())
      void this.notifications.showAlertAceptar(
        'Aviso',
        'El gasto ya se ha enviado con otro reparto. Se muestra el actual.',
      );
    return held;
  }

  private keep(lines: Line[]): void {
    if (lines.length) this.changed.note(this.id(), { lines });
    else this.changed.forget(this.id());
  }
}
