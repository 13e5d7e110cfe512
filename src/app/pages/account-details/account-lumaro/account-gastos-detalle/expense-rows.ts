import { computed, signal } from '@angular/core';
import type { GastoExcepcionalDetalle } from '../../../../models/expense';
import { withTicked } from '../../../../services/utils/lists';
import { linesOfPack } from './expense-shares';

type Line = GastoExcepcionalDetalle;

/** What the table shows of an expense's lines: those of a pack, or all. The user ticks some. */
export class ExpenseRows {
  readonly pack = signal('');
  /** Products of the ticked rows. */
  private readonly ticked = signal<ReadonlySet<string>>(new Set());
  /** Products that the user has just added. They stand at the end until the rows are built anew. */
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
    this.ticked.update((ticked) => withTicked(ticked, products, isSelected));
  }

  append({ idProducto }: Line): void {
    this.added.update((added) => new Set([...added, idProducto]));
  }

  /** Rows that are built anew are not ticked. */
  rebuild(pack = this.pack()): void {
    this.pack.set(pack);
    this.ticked.set(new Set());
    this.added.set(new Set());
  }
}
