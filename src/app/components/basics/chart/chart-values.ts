/** A line in a chart. */
export interface ChartSeries {
  name: string;
  /** Colour from the theme: green for this year, `ink-soft` for the previous year, amber for a target. */
  color: 'green' | 'ink-soft' | 'amber' | 'red';
  /** Value for each label on the chart's horizontal axis. Null if the value is unknown. */
  values: (number | null)[];
}

export const hasValues = ({ values }: ChartSeries) => values.some((value) => value !== null);

/**
 * Returns the message to show instead of a chart: `reason` if there are no values, and a fixed message if all
 * values are zero. Returns an empty text if the chart can be shown.
 */
export function emptyText(series: ChartSeries[], reason: string): string {
  if (!series.some(hasValues)) return reason;
  return series.some(({ values }) => values.some(Boolean)) ? '' : 'Todos los valores son 0.';
}

/** Point of a chart line, with its value as text and the width of that text in pixels. */
interface Dot {
  x: number;
  y: number;
  text: string;
  width: number;
}

/** Text of a value on the chart. `x` and `y` are the centre of the text. */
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
 * Chooses which values are written on the chart, and where. Each month's highest value is written above its
 * point, other values below theirs. If there isn't space for all texts, the first line has priority over the
 * second one, and so on. Within a line, the priority is: the final value, the highest, the lowest, then the
 * others.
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
      // If the line is steep at this point, move the text sideways, so that it doesn't cover the line.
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
