/* Places turned words along a spiral, the largest first, so that none covers another. */

export interface Word {
  width: number;
  height: number;
  /** In degrees. */
  angle: number;
}

/** Of a word's middle, from the middle of the cloud. */
export interface Place {
  x: number;
  y: number;
}

interface Box extends Place {
  cos: number;
  sin: number;
  halfWidth: number;
  halfHeight: number;
}

function boxOf({ width, height, angle }: Word, { x, y }: Place = { x: 0, y: 0 }): Box {
  const turn = (angle * Math.PI) / 180;
  return { x, y, cos: Math.cos(turn), sin: Math.sin(turn), halfWidth: width / 2, halfHeight: height / 2 };
}

/** How far a box reaches from its middle in a direction. */
const reach = ({ cos, sin, halfWidth, halfHeight }: Box, x: number, y: number) =>
  halfWidth * Math.abs(cos * x + sin * y) + halfHeight * Math.abs(cos * y - sin * x);

const areApart = (one: Box, other: Box, x: number, y: number) =>
  Math.abs((other.x - one.x) * x + (other.y - one.y) * y) >= reach(one, x, y) + reach(other, x, y);

/** Two boxes are clear of each other when a side of one of them separates them. */
const overlap = (one: Box, other: Box) =>
  !areApart(one, other, -one.sin, one.cos) &&
  !areApart(one, other, -other.sin, other.cos) &&
  !areApart(one, other, one.cos, one.sin) &&
  !areApart(one, other, other.cos, other.sin);

/** The pixels between two turns of the spiral, and between two tries on it. */
const STEP = 4;

/** Yields each word with its place. `stretch` is how many times wider than high the cloud becomes. */
export function* placeWords<W extends Word>(words: W[], stretch: number): Generator<W & Place> {
  const placed: Box[] = [];
  for (const word of words.toSorted((one, other) => other.height - one.height)) {
    const box = boxOf(word);
    // What was in the way at the last try usually still is.
    let obstacle = placed.at(0);
    for (let turn = 0; obstacle;) {
      const radius = (STEP * turn) / (2 * Math.PI);
      turn += STEP / Math.max(radius, STEP);
      box.x = stretch * radius * Math.cos(turn + placed.length);
      box.y = radius * Math.sin(turn + placed.length);
      if (!overlap(box, obstacle)) obstacle = placed.find((other) => overlap(box, other));
    }
    placed.push(box);
    yield { ...word, x: box.x, y: box.y };
  }
}

/** The scale at which the placed words fill an area. */
export function scaleToFit(words: (Word & Place)[], width: number, height: number): number {
  const scales = words.map((word) => {
    const box = boxOf(word, word);
    return (
      Math.min(width / (Math.abs(box.x) + reach(box, 1, 0)), height / (Math.abs(box.y) + reach(box, 0, 1))) /
      2
    );
  });
  return words.length > 0 ? Math.min(...scales) : 1;
}
