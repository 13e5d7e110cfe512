import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  signal,
} from '@angular/core';

/** Column of a table whose figures are aligned. */
class Column {
  private readonly cells = signal<readonly AmountCellComponent[]>([]);
  /** Longest decimals in the column, with their comma. */
  readonly decimals = computed(() =>
    this.cells()
      .map((cell) => cell.decimals())
      .reduce((longest, decimals) => (decimals.length > longest.length ? decimals : longest), ''),
  );

  add(cell: AmountCellComponent): void {
    this.cells.update((cells) => [...cells, cell]);
  }

  remove(cell: AmountCellComponent): void {
    this.cells.update((cells) => cells.filter((other) => other !== cell));
  }
}

const columnsByTable = new WeakMap<Element, Column[]>();

/**
 * Returns the column of a cell. Adds up the spans of the cells before it, which can cover several columns.
 */
function columnOf(cell: HTMLTableCellElement): Column {
  const table = cell.closest('table')!;
  const columns = columnsByTable.get(table) ?? [];
  columnsByTable.set(table, columns);
  const previousCells = [...cell.parentElement!.children].slice(0, cell.cellIndex);
  const columnIndex = previousCells.reduce(
    (sum, previousCell) => sum + (previousCell as HTMLTableCellElement).colSpan,
    0,
  );
  return (columns[columnIndex] ??= new Column());
}

/**
 * Table cell for a formatted figure: `<td [amount]="litros" unit="L"></td>`. Figures in a column are aligned
 * by their commas and units, because invisible text replaces missing decimals. The content of the cell is
 * shown before the figure. An unknown figure is "–", without a unit.
 */
@Component({
  selector: 'td[amount]',
  template: `<ng-content />{{ amount()
    }}<span [attr.data-room]="padding()"
      ><small>{{ isAmountKnown() ? suffix() : '' }}</small></span
    >`,
  styles: `
    span::before {
      content: attr(data-room);
      visibility: hidden;
    }

    small {
      font-size: var(--unit-size, inherit);
    }
  `,
  host: { class: 'number', '[class.negative]': "amount().startsWith('-')" },
})
export class AmountCellComponent {
  readonly amount = input.required<string>();
  /** Text directly after the figure, before the unit. */
  readonly sign = input('');
  readonly unit = input('');

  protected readonly isAmountKnown = computed(() => this.amount() !== '–');
  /** Decimals of the figure, with their comma. */
  readonly decimals = computed(() => /,.*/.exec(this.amount())?.[0] ?? '');

  private readonly column = signal<Column | undefined>(undefined);
  protected readonly suffix = computed(
    () => this.sign() + (this.unit() ? `\u00a0${this.unit()}` : ''),
  );
  /**
   * Invisible text in place of decimals that other figures of the column have and this one lacks. For an
   * unknown figure, it also replaces the unit.
   */
  protected readonly padding = computed(() => {
    const missingDecimals = (this.column()?.decimals() ?? '').slice(this.decimals().length);
    return this.isAmountKnown() ? missingDecimals : missingDecimals + this.suffix();
  });

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLTableCellElement>>(ElementRef);
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const column = columnOf(nativeElement);
      column.add(this);
      destroyRef.onDestroy(() => column.remove(this));
      this.column.set(column);
    });
  }
}
