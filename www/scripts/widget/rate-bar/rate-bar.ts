import { createNode } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';

export interface RateBarOptions {
  idContainer: string;
  id: Id;
  /** Of the hidden field. */
  name?: string;
  title?: string;
  /** Below 0 for none. */
  value?: number | string | null;
  editable?: boolean;
  /** The highest state. */
  nbStates?: number;
  imgHeight?: number;
  imgWidth?: number;
  /** Top, right, bottom and left, inside the picture. */
  margins?: number[] | false;
  /** The bar of a document that the platform doesn't hold is drawn faint. */
  capitalized?: boolean;
  capitalizedId?: Id | false;
  imagesPrefix: string;
  displayValue?: boolean;
  minValue?: number;
  /** The score out of 100 that the label shows. */
  originalValue?: number | string;
}

/** An area of the picture, or a face; `alt` is its state. */
export type Choice = HTMLElement & { alt: string };

export const UNSET = -1;

const STEPS: Record<string, number | undefined> = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 };

const bars = new WeakMap<Element, qivRateBar>();

export const rateBarIn = (container: Element | null | undefined) =>
  container ? bars.get(container) : undefined;

/** The bar of that id that the page shows. */
export function rateBarOf(id: string): qivRateBar | undefined {
  return rateBarIn(byId(`h_${id}`)?.parentElement ?? byId(`rate_${id}`));
}

/** A rating as one picture of a series. The user picks a part of the picture, or steps by the arrow keys. */
export class qivRateBar {
  readonly id: string;
  readonly title: string;
  readonly editable: boolean;
  readonly nbStates: number;
  readonly minValue?: number;
  readonly useMap = true;
  value: number;
  capitalized: boolean;
  /** Gives the picture an area that takes the value away. */
  unsetState = false;
  protected input?: HTMLInputElement;
  protected picture?: HTMLImageElement;

  constructor(protected readonly cfg: RateBarOptions) {
    this.id = String(cfg.id);
    this.title = cfg.title ?? '';
    this.editable = cfg.editable ?? true;
    this.nbStates = cfg.nbStates ?? 4;
    this.minValue = cfg.minValue;
    this.capitalized = cfg.capitalized ?? true;
    const given = Number.parseFloat(String(cfg.value));
    const isKept = Boolean(given) && (!this.minValue || given >= this.minValue);
    this.value = isKept ? given : (this.minValue ?? (Number.isNaN(given) ? UNSET : given));
  }

  /** Runs after a pick. When its promise answers false, the bar goes back to the value that it had. */
  onChange(_event: Event, _area: Choice): unknown {
    return undefined;
  }

  display(): void {
    const { cfg, id } = this;
    const container = this.claimContainer();
    if (!container) return;
    this.input = createNode(
      html`<input type="hidden" id="h_${id}" name="${cfg.name}" class="nofocus" value="${this.value}" />`,
    );
    this.picture = createNode(
      html`<img
        id="img_${id}"
        alt="${this.title}"
        width="${cfg.imgWidth ?? 50}"
        height="${cfg.imgHeight ?? 14}"
      />`,
    );
    container.append(this.input, this.picture);
    if (this.editable) container.append(this.makeEditable(this.picture));
    else this.picture.title = this.title;
    this.draw(this.value, this.capitalized);
    if (!cfg.displayValue) return;
    const score = this.value < 0 ? 'n/a' : `${cfg.originalValue}/100`;
    container.append(createNode(html`<span class="documentinfo_font">&nbsp;&nbsp;${score}</span>`));
  }

  /** Shows a value that was set elsewhere. */
  setValue(value: number): void {
    this.value = value;
    if (this.input) this.input.value = String(value);
    this.onOut();
  }

  /** The platform no longer holds the document. */
  showUncaptured(): void {
    this.capitalized = false;
    this.setValue(0);
  }

  onOver(_event: Event, area: Choice): void {
    this.draw(this.stateOf(area), true);
  }

  onOut(): void {
    const stored = Number.parseFloat(this.input?.value ?? '');
    this.draw(stored >= 0 ? stored : this.minValue || UNSET, this.capitalized);
  }

  onClick(_event: Event, area: Choice): void {
    this.value = this.stateOf(area);
    if (this.input) this.input.value = String(this.value);
    this.capitalized = true;
  }

  getElement(_area: Element, type: string): Element | null {
    return this.input?.parentElement?.querySelector(type) ?? null;
  }

  /** Nothing when it is missing, or shows this bar already. */
  protected claimContainer(): HTMLElement | undefined {
    const container = byId(this.cfg.idContainer);
    if (!container || [...container.children].some(({ id }) => id === `h_${this.id}`)) return undefined;
    container.classList.add('rate-bar');
    bars.set(container, this);
    return container;
  }

  protected pictureOf(state: number): string {
    return `${this.cfg.imagesPrefix}${state < 0 ? 'n' : Math.round(state)}.gif`;
  }

  protected nameOf(state: number): string {
    return state < 0 ? 'n/a' : `${state} / ${this.nbStates}`;
  }

  protected pick(event: Event, area: Choice): void {
    const { value: former, capitalized } = this;
    // The areas and faces can't have it: a press on them would lead the keyboard away.
    this.picture?.focus({ preventScroll: true });
    this.onClick(event, area);
    this.onOut();
    const picked = this.value;
    const takeBack = () => {
      if (this.value !== picked) return;
      this.capitalized = capitalized;
      this.setValue(former);
    };
    Promise.resolve(this.onChange(event, area)).then((isTaken) => isTaken === false && takeBack(), takeBack);
  }

  protected onPressArea(event: Event, area: Choice): void {
    this.pick(event, area);
  }

  private stateOf({ alt }: Choice): number {
    return this.minValue ? Math.max(Number(alt), this.minValue) : Number(alt);
  }

  private draw(state: number, isOpaque: boolean): void {
    const { picture, value } = this;
    if (!picture) return;
    picture.setAttribute('src', this.pictureOf(state));
    picture.style.opacity = isOpaque ? '1' : '0.5';
    if (!this.editable) picture.alt = `${this.title} ${this.nameOf(value)}`.trim();
    else {
      picture.setAttribute('aria-valuenow', String(Math.max(value, UNSET)));
      picture.setAttribute('aria-valuetext', this.nameOf(value));
    }
  }

  /** The left and right edge of a state's area. The first picture is shared by 0 and 1. */
  private spanOf(state: number, width: number): [number, number] {
    const step = Math.round((width * 10) / this.nbStates) / 10;
    if (state === UNSET) return [0, step / 4];
    if (state === 0) return [this.unsetState ? step / 4 : 0, step / 2];
    return [state === 1 ? step / 2 : (state - 1) * step, state * step];
  }

  private makeEditable(picture: HTMLImageElement): HTMLMapElement {
    const { cfg, id, nbStates } = this;
    const [top = 0, right = 0, bottom = 0, left = 0] = cfg.margins || [];
    const [width, height] = [picture.width - left - right, picture.height - top - bottom];
    const map = createNode<HTMLMapElement>(html`<map id="map_${id}" name="map_${id}"></map>`);
    for (let state = this.unsetState ? UNSET : 0; state <= nbStates; state++) {
      const [from, to] = this.spanOf(state, width);
      const area = createNode<HTMLAreaElement>(
        html`<area id="map_${state}_${id}" alt="${state}" shape="RECT" coords="${from},0,${to},${height}" />`,
      );
      area.addEventListener('click', (event) => this.onPressArea(event, area));
      area.addEventListener('mouseover', (event) => this.onOver(event, area));
      area.addEventListener('mouseout', () => this.onOut());
      map.append(area);
    }
    const attributes = {
      name: `img_${id}`,
      class: 'cursor',
      usemap: `#map_${id}`,
      role: 'slider',
      tabindex: 0,
    };
    const range = { 'aria-valuemin': this.minValue || UNSET, 'aria-valuemax': nbStates };
    for (const [name, value] of Object.entries({ ...attributes, ...range }))
      picture.setAttribute(name, String(value));
    picture.addEventListener('keydown', (event) => {
      const step = STEPS[event.key];
      if (!step) return;
      event.preventDefault();
      // The readers say "not captured" by a value below "none".
      const state = Math.max(Math.round(this.value), UNSET) + step;
      const area = map.querySelector<HTMLAreaElement>(`[alt="${state}"]`);
      if (area && this.stateOf(area) !== this.value) this.pick(event, area);
    });
    return map;
  }
}
