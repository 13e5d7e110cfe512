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

/** Column of a table, with all cells whose numbers have to be aligned. */
class Column {
  private readonly cells = signal<readonly AmountCellComponent[]>([]);
  /** Longest decimals of all numbers in the column, with the comma, such as ",25". */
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
 * Returns the column to which a cell belongs. Takes into account that previous cells of the row can cover
 * several columns.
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
 * Table cell for a formatted number: `<td [amount]="litros" unit="L"></td>`. Aligns the commas of all numbers
 * in a column, by adding invisible text after the unit if a number has fewer decimals. Content between the
 * tags appears before the number. If the number is unknown, pass "–". The unit is then hidden.
 */
@Component({
  selector: 'td[amount]',
  template: `<ng-content />{{ amount()
    }}<span [attr.data-room]="padding()"
      ><small>{{ isAmountKnown() ? suffix() : '' }}</small></span
    >`,
  styles: `
    span::after {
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
  /** Text directly after the number and before the unit, such as "%". */
  readonly sign = input('');
  readonly unit = input('');

  protected readonly isAmountKnown = computed(() => this.amount() !== '–');
  /** Decimals of the number, with the comma, such as ",5". */
  readonly decimals = computed(() => /,.*/.exec(this.amount())?.[0] ?? '');

  private readonly column = signal<Column | undefined>(undefined);
  protected readonly suffix = computed(
    () => this.sign() + (this.unit() ? `\u00a0${this.unit()}` : ''),
  );
  /**
   * Invisible text at the end of the cell. It is as wide as the decimals that other numbers of the column
   * have and this one doesn't. If the number is unknown, it also includes the width of the unit.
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
