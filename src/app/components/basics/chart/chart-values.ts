/** Line of a chart. */
export interface ChartSeries {
  name: string;
  /** Colour of the theme: green for this year, `ink-soft` for last year, amber for a target. */
  color: 'green' | 'ink-soft' | 'amber' | 'red';
  /** Value for each label of the chart. Null if unknown. */
  values: (number | null)[];
}

export const hasValues = ({ values }: ChartSeries) => values.some((value) => value !== null);

/**
 * Returns the message for a chart that has no values or only zeros, otherwise an empty text. `reason` says
 * why there are no values.
 */
export function emptyText(series: ChartSeries[], reason: string): string {
  if (!series.some(hasValues)) return reason;
  return series.some(({ values }) => values.some(Boolean)) ? '' : 'Todos los valores son 0.';
}

/** Point of a line, with its value as text and the width of that text in pixels. */
interface Dot {
  x: number;
  y: number;
  text: string;
  width: number;
}

/** Text on the chart. `x` and `y` are its centre. */
interface Label {
  line: number;
  x: number;
  y: number;
  text: string;
  width: number;
}

const lineHeight = 14;
const labelDistance = 14;
const labelGap = 3;

/**
 * Chooses which values are written on the chart, and where. The highest value of a month is above its point,
 * the others are below. If labels would overlap, earlier lines take precedence. Within a line, its last,
 * highest and lowest value do.
 */
export function placeLabels(lines: (Dot | null)[][], bottom: number): Label[] {
  const labels: Label[] = [];
  lines.forEach((dots, line) => {
    for (const dot of byPriority(dots)) {
      const month = dots.indexOf(dot);
      const isHighest = lines.every((otherLine, index) => {
        const y = otherLine[month]?.y ?? Infinity;
        return dot.y < y || (dot.y === y && line <= index);
      });
      // On a slope, move the label sideways so that it doesn't cover the line.
      const slope = (dots[month + 1] ?? dot).y - (dots[month - 1] ?? dot).y;
      const sideShift = Math.max(-8, Math.min(8, slope / 6));
      const positions = (isHighest ? [-1] : [1, -1]).flatMap((side) =>
        [sideShift, 0].map((shift) => ({
          ...dot,
          line,
          x: dot.x - side * shift,
          y: dot.y + side * labelDistance,
        })),
      );
      const freePosition = positions.find(
        (label) =>
          label.y + lineHeight / 2 <= bottom && !labels.some((other) => overlaps(label, other)),
      );
      if (freePosition) labels.push(freePosition);
    }
  });
  return labels;
}

function byPriority(line: (Dot | null)[]): Set<Dot> {
  const dots = line.filter((dot) => dot !== null);
  const fromTop = [...dots].sort((a, b) => a.y - b.y);
  return new Set([...dots.slice(-1), ...fromTop.slice(0, 1), ...fromTop.slice(-1), ...dots]);
}

const overlaps = (a: Label, b: Label) =>
  Math.abs(a.x - b.x) < (a.width + b.width) / 2 + labelGap && Math.abs(a.y - b.y) < lineHeight;
