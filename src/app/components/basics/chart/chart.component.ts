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
 * Line chart of several months:
 * `<app-chart caption="Total formatos" [labels]="months" [series]="total()" />`.
 * The chart shows rounded values next to its points. When the user taps a month, they see the exact values.
 */
@Component({
  selector: 'app-chart',
  templateUrl: 'chart.component.html',
  styleUrl: 'chart.component.css',
})
export class ChartComponent {
  /** Description of the chart for screen readers. */
  readonly caption = input.required<string>();
  readonly labels = input.required<string[]>();
  readonly series = input.required<ChartSeries[]>();
  /**
   * The vertical scale ends at this value or, if the chart has higher values, above it. Pass the same value
   * to charts next to each other, so that users can compare them.
   */
  readonly top = input(0);
  readonly format = input<(value: number) => string>(fixNumber);
  /** Message for a chart without values. Pages that know why there are none should replace it. */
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
      // Run Chart.js outside Angular's zone. Otherwise, each movement of a finger over the chart would
      // trigger change detection.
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
