import { html, type Html } from '@/lib/html';

export type AlignedWord = [word: string, weight: number | string];

const TOP_LEVEL = 5;

const weightOf = ([, weight]: AlignedWord) => Math.trunc(Number(weight)) || 0;

function levelScale(weights: number[]): (weight: number) => number {
  const [least, most] = [Math.min(...weights), Math.max(...weights)];
  const range = Math.log(most) - Math.log(least);
  if (!Number.isFinite(range) || range < 1) return () => 2;
  return (weight) =>
    weight === most ? TOP_LEVEL : Math.trunc(((Math.log(weight) - Math.log(least)) * TOP_LEVEL) / range);
}

/** The first in the middle, the next ones above and below it in turn. */
const aroundMiddle = <Item>(items: Item[]): Item[] => [
  ...items.filter((_, index) => index % 2 === 1).toReversed(),
  ...items.filter((_, index) => index % 2 === 0),
];

/** The phrases that carry a buzz, as columns of words that are as large as they are frequent. */
export function buzzRender(columns: AlignedWord[][], leftToRight = true): Html {
  const levelOf = levelScale(columns.flat().map(weightOf));
  const cell = (column: AlignedWord[]) => {
    const words = column
      .map((entry) => ({ word: entry[0], level: levelOf(weightOf(entry)) }))
      .toSorted((one, other) => other.level - one.level);
    const lines = aroundMiddle(words).map(
      ({ word, level }) => html`<span style="font-size: ${100 + 50 * level}%">${word}</span><br />`,
    );
    return html`<td>${lines}</td>`;
  };
  return html`<div class="buzz-alignment" tabindex="0">
    <table role="presentation">
      <tr>
        ${(leftToRight ? columns : columns.toReversed()).map(cell)}
      </tr>
    </table>
  </div>`;
}
