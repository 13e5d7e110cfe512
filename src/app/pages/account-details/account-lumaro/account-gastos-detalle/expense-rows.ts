import { computed, signal } from '@angular/core';
import type { GastoExcepcionalDetalle } from '../../../../models/expense';
import { withSelection } from '../../../../services/utils/lists';
import { linesOfPack } from './expense-shares';

type Line = GastoExcepcionalDetalle;

/** Table rows of an expense: its lines, filtered by pack, and which of them are selected. */
export class ExpenseRows {
  readonly pack = signal('');
  /** IDs of the products in the selected rows. */
  private readonly ticked = signal<ReadonlySet<string>>(new Set());
  /** IDs of products that the user has just added. Their rows stay at the end until the next `rebuild`. */
  private readonly added = signal<ReadonlySet<string>>(new Set());

  readonly shown = computed(() => {
    const isAdded = ({ idProducto }: Line) => this.added().has(idProducto);
    const others = this.lines().filter((line) => !isAdded(line));
    return [...linesOfPack(others, this.pack()), ...this.lines().filter(isAdded)];
  });
  readonly selected = computed(() => this.shown().filter((row) => this.isSelected(row)));
  readonly areAllSelected = computed(
    () => !!this.shown().length && this.selected().length === this.shown().length,
  );

  constructor(private readonly lines: () => Line[]) {}

  isSelected({ idProducto }: Line): boolean {
    return this.ticked().has(idProducto);
  }

  select(rows: Line[], isSelected: boolean): void {
    const products = rows.map(({ idProducto }) => idProducto);
    this.ticked.update((ticked) => withSelection(ticked, products, isSelected));
  }

  append({ idProducto }: Line): void {
    this.added.update((added) => new Set([...added, idProducto]));
  }

  /** Filters and sorts the rows again, and clears the selection. */
  rebuild(pack = this.pack()): void {
    this.pack.set(pack);
    this.ticked.set(new Set());
    this.added.set(new Set());
  }
}
