/*
 * Writes words as spans whose font size grows with the logarithm of their weight. The constructor
 * draws at once: it derives a scale from all weights, then turns each word's level into a
 * percentage. Tree maps use it on a detached element and take over the markup.
 */
import { showFragment } from '@classic/shell/markup/fragments';
import { html } from '@/lib/html';
import { capFirstLetter } from './cards';

export interface LabTag {
  name: string;
  /** A whole number. */
  value: number | string;
}

export interface LabTagCloudConfig {
  data?: LabTag[];
  levels?: number;
  /** By name; true unless said. */
  sorting?: boolean;
  /** Of the weights; taken from the data unless both are given. */
  minvalue?: number | false;
  maxvalue?: number | false;
  /** Background colours, used in turn. */
  bgcolormap?: string | string[] | false;
  color?: string;
}

/**
 * "12.7" counts as 12, and what isn't a number as 0.
 */
const weightOf = ({ value }: LabTag) => Math.trunc(Number(value)) || 0;

/** A compact cloud of words, drawn at once. */
export class LabTagCloud {
  /** In percent, by level. */
  readonly tagFontSize = [100, 125, 150, 175, 200, 225, 250, 275, 300];
  readonly levels: number;

  constructor(
    readonly parentNode: Element | null,
    private readonly cfg: LabTagCloudConfig = {},
  ) {
    // No levels, or 0, means 4; more than 9 are cut to 9.
    this.levels = Math.min(cfg.levels || 4, this.tagFontSize.length);
    this.draw();
  }

  draw(): void {
    const { data, sorting = true, bgcolormap, color } = this.cfg;
    if (!data || !this.parentNode) return;
    // toSorted copies, so the caller's data keep their order.
    const tags = sorting ? data.toSorted((one, other) => one.name.localeCompare(other.name)) : data;
    const grounds = [bgcolormap || []].flat();
    const levelOf = this.levelScale(data.map(weightOf));
    const word = (tag: LabTag, index: number) => {
      const ground = grounds.length > 0 ? `; background-color: ${grounds[index % grounds.length]}` : '';
      // The heaviest word gets the level `levels` itself. With 9 that lies past the last size, so
      // the largest one is taken.
      const size = this.tagFontSize[levelOf(weightOf(tag))] ?? this.tagFontSize.at(-1);
      const style = `font-size: ${size}%; color: ${color || 'black'}${ground}`;
      return html`<span style="${style}">${capFirstLetter(tag.name)}</span> `;
    };
    // Appends, so a second draw adds a second cloud.
    showFragment(this.parentNode, html`<div class="lab-tag-cloud">${tags.map(word)}</div>`, 'append');
  }

  private levelScale(weights: number[]): (weight: number) => number {
    const { minvalue, maxvalue } = this.cfg;
    const isGiven = typeof minvalue === 'number' && typeof maxvalue === 'number';
    const [least, most] = isGiven ? [minvalue, maxvalue] : [Math.min(...weights), Math.max(0, ...weights)];
    const range = Math.log(most) - Math.log(least);
    // Weights that lie too close together, a least weight of 0 and an empty list all lead here:
    // with 4 levels each word gets level 2, or 150%.
    if (!Number.isFinite(range) || range < 1) return () => Math.trunc(this.levels / 2);
    // From 1 to 100 with 4 levels, a weight of 20 gives 2.6 and so level 2, and 100 gives level 4,
    // or 200%.
    return (weight) => {
      if (weight <= least) return 0;
      return weight >= most
        ? this.levels
        : Math.trunc((Math.log(weight) - Math.log(least)) * (this.levels / range));
    };
  }
}
