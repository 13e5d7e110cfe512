import {
  afterRenderEffect,
  Component,
  computed,
  inject,
  input,
  NgZone,
  signal,
  viewChild,
  type ElementRef,
} from '@angular/core';
import { fixNumber } from '../../../services/utils/numbers';
import { emptyText, hasValues, type ChartSeries } from './chart-values';

/**
 * Line chart over several months, for a card:
 * `<app-chart caption="Total formatos" [labels]="months" [series]="total()" />`.
 * The values are written next to the points. A tap on a month shows them with their decimals.
 */
@Component({
  selector: 'app-chart',
  templateUrl: 'chart.component.html',
  styleUrl: 'chart.component.css',
})
export class ChartComponent {
  /** Description for screen readers. */
  readonly caption = input.required<string>();
  readonly labels = input.required<string[]>();
  readonly series = input.required<ChartSeries[]>();
  /** Minimum upper end of the scale, so that charts side by side can have the same scale. */
  readonly top = input(0);
  readonly format = input<(value: number) => string>(fixNumber);
  /** Message for a chart without values. Pages that know the reason should set it. */
  readonly reason = input('No hay datos de estos meses.');

  protected readonly hasValues = hasValues;
  protected readonly text = computed(() =>
    this.hasFailed()
      ? 'No se ha podido dibujar la gráfica.'
      : emptyText(this.series(), this.reason()),
  );

  private readonly canvas = viewChild<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly hasFailed = signal(false);

  constructor() {
    const zone = inject(NgZone);
    afterRenderEffect((onCleanup) => {
      const canvas = this.canvas()?.nativeElement;
      if (!canvas) return;
      const data = {
        labels: this.labels(),
        series: this.series(),
        top: this.top(),
        format: this.format(),
      };
      let isCancelled = false;
      let chart: { destroy(): void } | undefined;
      onCleanup(() => {
        isCancelled = true;
        chart?.destroy();
      });
      // Moving a finger over the chart changes nothing else on the page, so it needs no change detection.
      void zone.runOutsideAngular(async () => {
        try {
          const { drawChart } = await import('./draw-chart');
          if (isCancelled) return;
          chart = drawChart(canvas, data);
          this.hasFailed.set(false);
        } catch {
          this.hasFailed.set(true);
        }
      });
    });
  }

  protected formatValue(value: number | null): string {
    return value === null ? '–' : this.format()(value);
  }
}
