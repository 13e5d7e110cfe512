/** One line of a chart. */
export interface ChartSeries {
  name: string;
  /** Of the theme: this year is green, last year `ink-soft`, a target amber. */
  color: 'green' | 'ink-soft' | 'amber' | 'red';
  /** One for each label of the chart, null where none is known. */
  values: (number | null)[];
}

export const hasValues = ({ values }: ChartSeries) => values.some((value) => value !== null);

/** What a chart says that has no curve to show. `reason` is why it has no values. */
export function emptyText(series: ChartSeries[], reason: string): string {
  if (!series.some(hasValues)) return reason;
  return series.some(({ values }) => values.some(Boolean)) ? '' : 'Todos los valores son 0.';
}

/** A point of a line, and its value as it would be written beside it. */
interface Dot {
  x: number;
  y: number;
  text: string;
  width: number;
}

/** A text to write, by its middle. */
interface Label {
  line: number;
  x: number;
  y: number;
  text: string;
  width: number;
}

const lineHeight = 14;
const distance = 14;
const gap = 3;

/**
 * Which values are written, and where: the higher one of a month above its point, the others below. Where they
 * would cover each other, the first line comes before the second, and a line's last, highest and lowest value
 * before its others.
 */
export function placeLabels(lines: (Dot | null)[][], bottom: number): Label[] {
  const labels: Label[] = [];
  lines.forEach((dots, line) => {
    for (const dot of byWeight(dots)) {
      const month = dots.indexOf(dot);
      const isHighest = lines.every((other, index) => {
        const y = other[month]?.y ?? Infinity;
        return dot.y < y || (dot.y === y && line <= index);
      });
      // On a slope, rather beside the line than on it.
      const slope = (dots[month + 1] ?? dot).y - (dots[month - 1] ?? dot).y;
      const aside = Math.max(-8, Math.min(8, slope / 6));
      const places = (isHighest ? [-1] : [1, -1]).flatMap((side) =>
        [aside, 0].map((shift) => ({
          ...dot,
          line,
          x: dot.x - side * shift,
          y: dot.y + side * distance,
        })),
      );
      const free = places.find(
        (label) =>
          label.y + lineHeight / 2 <= bottom && !labels.some((other) => covers(label, other)),
      );
      if (free) labels.push(free);
    }
  });
  return labels;
}

function byWeight(line: (Dot | null)[]): Set<Dot> {
  const dots = line.filter((dot) => dot !== null);
  const fromTop = [...dots].sort((a, b) => a.y - b.y);
  return new Set([...dots.slice(-1), ...fromTop.slice(0, 1), ...fromTop.slice(-1), ...dots]);
}

const covers = (a: Label, b: Label) =>
  Math.abs(a.x - b.x) < (a.width + b.width) / 2 + gap && Math.abs(a.y - b.y) < lineHeight;
