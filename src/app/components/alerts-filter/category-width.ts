/** One of the groups into which a list is divided. */
export interface Category {
  key: number | string;
  /** What the user reads. */
  value: string;
}

/** Between two categories, in percent of the strip. */
const gap = 1.5;

/** How much of the strip a category may take: the longer its label, the more. */
export function categoryWidth(labels: string[], index: number): Record<string, string> {
  const characters = labels.join('').length;
  const label = labels[index];
  if (!characters || !label)
    return { 'max-width': `${Math.round(100 / labels.length)}%`, 'margin-right': '0%' };
  const share = (label.length * (100 - gap * (labels.length - 1))) / characters;
  const isLast = index === labels.length - 1;
  return {
    'max-width': `${Math.round(share) + 1}%`,
    'margin-right': isLast ? '0%' : `${gap}%`,
  };
}
