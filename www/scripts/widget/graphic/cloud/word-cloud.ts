/*
 * Draws words at random angles as SVG links, packed around a centre. render measures the words and
 * pulls their places from the placeWords generator in short slices, so that a long layout does not
 * block the page. Once the last word has its place, drawWords updates the picture in one go. Link
 * elements are reused by index from one drawing to the next, and the surplus ones move to the
 * background group until they are removed.
 */
import { T } from '@classic/shell/labels';
import type { Owner } from '@classic/shell/owner';
import { html } from '@/lib/html';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import type { CloudWord } from '@classic/widget/graphic/data';
import { add, runOn, titleLine } from '@classic/widget/graphic/drawing';
import { placeWords, scaleToFit, type Place, type Word } from './word-layout';

/**
 * The size is that of the font, while width and height are those of the box that the layout keeps
 * free.
 */
type Measured = CloudWord & Word & { size: number };

const [WIDTH, HEIGHT] = [500, 300];
const ANGLES = [-60, -30, 0, 30, 60];
/** The layout gives the page a turn after this many milliseconds. */
const TIME_STEP = 10;
/**
 * Milliseconds that a surplus link remains in the background group.
 */
const FADE_TIME = 1000;
const SVG = 'http://www.w3.org/2000/svg';

/**
 * The list must have an entry; for an empty one the result is undefined despite its type.
 */
const anyOf = <Item>(list: Item[]) => list[Math.floor(Math.random() * list.length)]!;

/** Words at angles, fitted into each other. Drawn again, they move to their new places. */
export class TagCloud_D3 extends AbstractGraphic<CloudWord[]> {
  label?: string;
  private layers?: { background: SVGGElement; words: SVGGElement; owner: Owner };
  /**
   * Cancels the slice that was scheduled last.
   */
  private stopLayout?: () => void;

  constructor(cfg: GraphicConfig<CloudWord[]> & { label?: string }) {
    super(cfg, 'TagCloud');
    this.label = cfg.label;
    this.loadGraph();
  }

  render(): void {
    // The frame is kept between drawings, which lets the words move, and is made anew once its
    // owner has ended.
    if (!this.layers || this.layers.owner.hasEnded) this.drawFrame();
    if (!this.layers) return;
    const { owner } = this.layers;
    const places = placeWords(this.measure(this.getData() ?? []), WIDTH / HEIGHT);
    const placed: (Measured & Place)[] = [];
    const step = () => {
      const end = performance.now() + TIME_STEP;
      for (let next = places.next(); !next.done; next = places.next()) {
        placed.push(next.value);
        // Checked after a word was placed, so even a slow slice gets one word further.
        if (performance.now() < end) continue;
        this.stopLayout = owner.later(0, step);
        return;
      }
      // Reached only when the generator is done, so a half-finished layout is not drawn.
      this.drawWords(placed);
      super.render();
    };
    // Otherwise the slices of an earlier call would go on and draw their words over the new ones.
    this.stopLayout?.();
    step();
  }

  private drawFrame(): void {
    const drawing = this.beginDrawing();
    if (!drawing) return;
    if (this.label) add(drawing.node, titleLine(this.label));
    const frame = add(
      drawing.node,
      html`<div class="word-cloud">
        <svg
          width="${WIDTH}"
          height="${HEIGHT}"
          viewBox="0 0 ${WIDTH} ${HEIGHT}"
          role="group"
          aria-label="${this.label ?? T('graphic_cloud')}"
        >
          <g class="word-cloud__leaving" aria-hidden="true"></g>
          <g class="word-cloud__words"></g>
        </svg>
      </div>`,
    );
    const [background, words] = frame.querySelectorAll('g');
    frame.style.fontFamily = this.baseFont;
    this.layers = { background: background!, words: words!, owner: drawing.owner };
  }

  private measure(words: CloudWord[]): Measured[] {
    const context = words.length > 0 ? document.createElement('canvas').getContext('2d') : null;
    // In one size for all: the browser prepares a font for each size that it is asked about.
    if (context) context.font = `100px ${this.baseFont}`;
    return words.map((word) => {
      // A level that is missing, not a number or rounded to 0 gives 10.
      const size = Math.round(Number(word.level)) || 10;
      const width = context?.measureText(word.concept).width ?? word.concept.length * 60;
      // A word measured at 250 in the 100px font, with size 20, gets a box 54 wide and 21 high.
      return { ...word, size, width: (width * size) / 100 + 4, height: size + 1, angle: anyOf(ANGLES) };
    });
  }

  private drawWords(placed: (Measured & Place)[]): void {
    const { background, words, owner } = this.layers!;
    const shown = [...words.querySelectorAll('a')];
    // Copied before the words get their new transform, so that leaving links stay where they were.
    background.style.transform = words.style.transform;
    // With 30 links shown and 20 words placed, the last 10 leave.
    for (const link of shown.slice(placed.length)) {
      background.append(link);
      owner.later(FADE_TIME, () => link.remove());
    }
    for (const [index, word] of placed.entries()) this.drawWord(shown[index] ?? this.addWord(words), word);
    // The layout counts from the middle of the cloud, so its origin moves to the middle of the
    // picture.
    words.style.transform = `translate(${WIDTH / 2}px, ${HEIGHT / 2}px) scale(${scaleToFit(placed, WIDTH, HEIGHT)})`;
  }

  private addWord(layer: SVGGElement): SVGAElement {
    // Without the SVG namespace the browser would make an HTML link, which is not drawn inside an
    // svg.
    const link = layer.appendChild(document.createElementNS(SVG, 'a'));
    link.append(document.createElementNS(SVG, 'text'));
    return link;
  }

  private drawWord(
    link: SVGElement | HTMLElement,
    { concept, size, x, y, angle, onclick }: Measured & Place,
  ): void {
    const text = link.querySelector('text')!;
    text.textContent = concept;
    Object.assign(text.style, {
      fontSize: `${size}px`,
      fill: `#${anyOf(this.paletteCustom)}`,
      transform: `translate(${x}px, ${y}px) rotate(${angle}deg)`,
    });
    if (onclick) link.setAttribute('href', '#');
    else link.removeAttribute('href');
    // As a property: the element may have stood for another word before.
    link.onclick = (event) => {
      event.preventDefault();
      runOn(link, onclick, event);
    };
  }
}
