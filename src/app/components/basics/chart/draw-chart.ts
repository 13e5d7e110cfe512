import {
  CategoryScale,
  Chart,
  Filler,
  LinearScale,
  LineController,
  LineElement,
  PointElement,
  Tooltip,
  type Plugin,
} from 'chart.js';
import { color } from 'chart.js/helpers';
import { placeLabels, type ChartSeries } from './chart-values';

Chart.register(
  CategoryScale,
  Filler,
  LinearScale,
  LineController,
  LineElement,
  PointElement,
  Tooltip,
);

interface ChartData {
  labels: string[];
  series: ChartSeries[];
  top: number;
  format: (value: number) => string;
}

/**
 * Draws a chart in the theme's colours and font. Chart.js redraws it when its parent element changes its
 * size.
 */
export function drawChart(
  canvas: HTMLCanvasElement,
  { labels, series, top, format }: ChartData,
): Chart<'line', ChartSeries['values']> {
  const style = getComputedStyle(canvas);
  const theme = (name: string) => style.getPropertyValue(`--${name}`).trim();
  const [ink, softInk, paper] = ['ink', 'ink-soft', 'paper'].map(theme);
  const font = { family: style.fontFamily, size: parseFloat(theme('text-small')) };

  const valueLabels: Plugin<'line'> = {
    id: 'writtenValues',
    afterDatasetsDraw(chart) {
      const { ctx, chartArea } = chart;
      ctx.save();
      ctx.font = `600 ${font.size}px ${font.family}`;
      ctx.textAlign = 'center';
      ctx.textBaseline = 'middle';
      ctx.lineJoin = 'round';
      ctx.lineWidth = 3;
      ctx.strokeStyle = color(paper).alpha(0.7).rgbString()!;
      const dots = series.map((line, index) =>
        chart.getDatasetMeta(index).data.map(({ x, y }, month) => {
          const value = line.values[month] ?? null;
          // The line of a target is horizontal, so its value is written only once, at the right end of the
          // line.
          const isRepeated = line.color === 'amber' && month < line.values.length - 1;
          if (value === null || isRepeated) return null;
          // Write rounded values, because decimals would need too much space.
          const text = format(Math.round(value));
          return { x, y, text, width: ctx.measureText(text).width };
        }),
      );
      for (const label of placeLabels(dots, chartArea.bottom)) {
        const colorName = series[label.line].color;
        ctx.fillStyle = colorName === 'amber' ? softInk : theme(colorName);
        ctx.strokeText(label.text, label.x, label.y);
        ctx.fillText(label.text, label.x, label.y);
      }
      ctx.restore();
    },
  };

  return new Chart(canvas, {
    type: 'line',
    data: {
      labels,
      datasets: series.map((line, index) => {
        const stroke = theme(line.color);
        const isTarget = line.color === 'amber';
        return {
          label: line.name,
          data: line.values,
          borderColor: stroke,
          // Use an opaque colour. If the areas below two lines were transparent, they would mix to a third
          // colour.
          backgroundColor: color(stroke).mix(color(paper), 0.2).rgbString(),
          fill: !isTarget,
          pointBackgroundColor: index ? paper : stroke,
          pointRadius: isTarget ? 0 : 4,
        };
      }),
    },
    options: {
      animation: false,
      maintainAspectRatio: false,
      clip: false,
      layout: { padding: { top: 22 } },
      elements: {
        line: { borderWidth: 2, tension: 0.1 },
        point: { borderWidth: 2, hoverBorderWidth: 2, hoverRadius: 5 },
      },
      interaction: { mode: 'index', intersect: false },
      plugins: {
        filler: { drawTime: 'beforeDatasetsDraw' },
        tooltip: {
          backgroundColor: ink,
          displayColors: false,
          padding: 10,
          bodyFont: font,
          titleFont: font,
          callbacks: { label: ({ dataset, parsed }) => `${dataset.label}: ${format(parsed.y!)}` },
        },
      },
      scales: {
        x: {
          offset: true,
          border: { color: theme('line') },
          grid: { display: false },
          ticks: { color: softInk, font, maxRotation: 0, autoSkipPadding: 0 },
        },
        // Hide the vertical axis, because the values are written next to the points.
        y: { display: false, beginAtZero: true, bounds: 'data', suggestedMax: top },
      },
    },
    plugins: [valueLabels],
  });
}
