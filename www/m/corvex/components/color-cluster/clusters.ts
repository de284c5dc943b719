type Rgb = [red: number, green: number, blue: number];

export interface Cluster {
  /** As CSS writes it. */
  color: string;
  /** How many of the skin's colours it stands for. */
  weight: number;
}

const rgbOf = (hex: string) => [0, 2, 4].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)) as Rgb;

function distance(one: string, other: string): number {
  const theirs = rgbOf(other);
  return Math.hypot(...rgbOf(one).map((part, index) => part - theirs[index]!));
}

/**
 * The main colours of a skin, at most `count`: those nearer to each other than `maxDistance` count as the most used
 * of them. The header's ground comes first whatever its weight, since a reader knows a skin by it.
 */
export function clusterColors(
  configuration: Record<string, string | null>,
  count: number,
  maxDistance: number,
): Cluster[] {
  const colors = Object.entries(configuration)
    .filter(([key, value]) => /_(color|background)$/.test(key) && /^[\da-f]{6}$/i.test(value ?? ''))
    .map(([, value]) => value!);
  const uses = (color: string) =>
    color === configuration.skin_header_background
      ? colors.length
      : colors.filter((used) => used === color).length;
  const groups: Cluster[] = [];
  for (const color of colors.toSorted((one, other) => uses(other) - uses(one))) {
    const near = groups.find((group) => distance(group.color, color) <= maxDistance);
    if (near) near.weight += 1;
    else groups.push({ color, weight: 1 });
  }
  return groups.slice(0, count).map(({ color, weight }) => ({ color: `#${color}`, weight }));
}
