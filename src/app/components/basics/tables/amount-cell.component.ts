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

/** Figures that stand below each other. */
class Column {
  private readonly cells = signal<readonly AmountCellComponent[]>([]);
  /** The longest ones, with their comma. */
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

const tables = new WeakMap<Element, Column[]>();

/** What stands before the figures may span several columns. */
function columnOf(cell: HTMLTableCellElement): Column {
  const table = cell.closest('table')!;
  const columns = tables.get(table) ?? [];
  tables.set(table, columns);
  const before = [...cell.parentElement!.children].slice(0, cell.cellIndex);
  const place = before.reduce((sum, other) => sum + (other as HTMLTableCellElement).colSpan, 0);
  return (columns[place] ??= new Column());
}

/**
 * A figure in a table, already written: `<td [amount]="litros" unit="L"></td>`. The figures of a column are aligned
 * by their commas and by their units: invisible text takes the place of missing decimals. The
 * cell's content stands before the figure. An unknown figure is "–", without a unit.
 */
@Component({
  selector: 'td[amount]',
  template: `<ng-content />{{ amount()
    }}<span [attr.data-room]="room()"
      ><small>{{ isKnown() ? end() : '' }}</small></span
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
  /** Follows the figure at once, before the unit. */
  readonly sign = input('');
  readonly unit = input('');

  protected readonly isKnown = computed(() => this.amount() !== '–');
  /** The decimals of the figure, with their comma. */
  readonly decimals = computed(() => /,.*/.exec(this.amount())?.[0] ?? '');

  private readonly column = signal<Column | undefined>(undefined);
  protected readonly end = computed(
    () => this.sign() + (this.unit() ? `\u00a0${this.unit()}` : ''),
  );
  /** Invisible text that is as wide as the decimals that other figures of the column have in addition. */
  protected readonly room = computed(() => {
    const missing = (this.column()?.decimals() ?? '').slice(this.decimals().length);
    return this.isKnown() ? missing : missing + this.end();
  });

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLTableCellElement>>(ElementRef);
    const life = inject(DestroyRef);
    afterNextRender(() => {
      const column = columnOf(nativeElement);
      column.add(this);
      life.onDestroy(() => column.remove(this));
      this.column.set(column);
    });
  }
}
