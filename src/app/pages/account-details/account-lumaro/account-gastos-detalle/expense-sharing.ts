import { computed, inject, resource, signal } from '@angular/core';
import {
  ExpenseState,
  type GastoExcepcionalDetalle,
  type ListedExpense,
} from '../../../../models/expense';
import { GastoExcepcionalDetalleDataService } from '../../../../services/data/gasto-excepcional-detalle-data.service';
import { LoadingService } from '../../../../services/loading.service';
import { NotificationsService } from '../../../../services/notifications.service';
import { withOwn } from '../own-lines';
import { ChangedShares } from './changed-shares';
import { changedOf } from './expense-shares';

type Line = GastoExcepcionalDetalle;

/** How an expense is shared out over products, as the org has it and as the user has changed it. */
export class ExpenseSharing {
  private readonly changed = inject(ChangedShares);
  private readonly data = inject(GastoExcepcionalDetalleDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);

  readonly held = resource({ loader: ({ abortSignal }) => this.read(abortSignal) });
  readonly lines = computed(() => {
    const held = this.held.value();
    return held ? withOwn(held, this.changed.of(this.expense.id).lines ?? []) : [];
  });
  readonly isUnsaved = computed(() => !!this.changed.of(this.expense.id).lines);
  private readonly isNew = signal(false);
  /** Nothing is shared out over lines that could not be read. */
  readonly editable = computed(() => this.isNew() && !!this.held.value());

  /** It may have made lines whose ids are not known here, even where its answer was lost. */
  private isOutdated = false;

  constructor(private readonly expense: ListedExpense) {
    this.isNew.set(expense.estado === ExpenseState.New);
  }

  change(lines: Line[]): void {
    this.keep(changedOf(lines, this.held.value() ?? []));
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
    if (this.isOutdated) {
      const held = await this.read();
      if (!held) return false;
      this.held.set(held);
      // It has taken them before: only its answer was lost, or what was to follow has failed.
      if (!this.isUnsaved()) return true;
    }
    const lines = this.lines();
    const sent = this.changed.of(this.expense.id);
    this.isOutdated = true;
    if (!(await this.data.guardarReparto(this.expense.id, lines, task))) return false;
    this.held.set(lines);
    this.changed.forget(this.expense.id, sent);
    return true;
  }

  private async read(left?: AbortSignal): Promise<Line[] | undefined> {
    const held = await this.data.getGastoExcepcionalDetalle(this.expense.id, left);
    if (!held) return undefined;
    this.isOutdated = false;
    const { lines } = this.changed.of(this.expense.id);
    if (!lines) return held;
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
    if (lines.length) this.changed.note(this.expense.id, { lines });
    else this.changed.forget(this.expense.id);
  }
}
