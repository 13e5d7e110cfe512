import { computed, signal } from '@angular/core';
import type { GastoExcepcionalDetalle } from '../../../../models/expense';
import { withSelection } from '../../../../services/utils/lists';
import { linesOfPack } from './expense-shares';

type Line = GastoExcepcionalDetalle;

/** Rows of the table with the products of an expense. They can be selected, and filtered by pack format. */
export class ExpenseRows {
  readonly pack = signal('');
  /** IDs of the products in the selected rows. */
  private readonly selectedIds = signal<ReadonlySet<string>>(new Set());
  /**
   * IDs of products that the user has just added. Their rows stay at the end of the table until `rebuild` is
   * called.
   */
  private readonly addedIds = signal<ReadonlySet<string>>(new Set());

  readonly visibleRows = computed(() => {
    const isAdded = ({ idProducto }: Line) => this.addedIds().has(idProducto);
    const others = this.lines().filter((line) => !isAdded(line));
    return [...linesOfPack(others, this.pack()), ...this.lines().filter(isAdded)];
  });
  readonly selectedRows = computed(() => this.visibleRows().filter((row) => this.isSelected(row)));
  readonly areAllSelected = computed(
    () => !!this.visibleRows().length && this.selectedRows().length === this.visibleRows().length,
  );

  constructor(private readonly lines: () => Line[]) {}

  isSelected({ idProducto }: Line): boolean {
    return this.selectedIds().has(idProducto);
  }

  select(rows: Line[], isSelected: boolean): void {
    const productIds = rows.map(({ idProducto }) => idProducto);
    this.selectedIds.update((selectedIds) => withSelection(selectedIds, productIds, isSelected));
  }

  append({ idProducto }: Line): void {
    this.addedIds.update((addedIds) => new Set([...addedIds, idProducto]));
  }

  /** Filters and sorts the rows again, and clears the selection. */
  rebuild(pack = this.pack()): void {
    this.pack.set(pack);
    this.selectedIds.set(new Set());
    this.addedIds.set(new Set());
  }
}
