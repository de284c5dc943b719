import { T } from '@classic/shell/labels';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { ownerOf, removeNode } from '@classic/shell/owner';
import { html } from '@/lib/html';

const GAP = 10;

const keptWithin = (start: number, size: number, room: number) =>
  start + size > room ? Math.max(0, room - size - GAP) : start;

/** With `reset` the box is emptied too. */
export function hideLabTooltip(boxId: string, reset = false): void {
  const [box, content] = [byId(boxId), byId(`${boxId}_ct`)];
  if (box) box.hidden = true;
  if (reset && content) showFragment(content, html``);
}

/** A box that floats over the page, for as long as the element of `anchor` is there. */
export class LabTooltip {
  tooltip?: HTMLElement;

  constructor(
    readonly anchor: string,
    readonly reset_close = false,
  ) {}

  draw(): void {
    const place = byId(this.anchor);
    if (!place) return;
    const id = `${this.anchor}_tl`;
    removeNode(this.tooltip);
    const box = (this.tooltip = createNode(
      html`<div id="${id}" class="geo-map-tooltip lab-tooltip" role="status" hidden>
        <button type="button" class="mdc-button click">${T('close')}</button>
        <div id="${id}_tit" class="title"></div>
        <div id="${id}_he" class="prologue"></div>
        <div id="${id}_ct" class="content"></div>
      </div>`,
    ));
    const close = () => hideLabTooltip(id, this.reset_close);
    box.firstElementChild!.addEventListener('click', close);
    box.addEventListener('keydown', ({ key }) => key === 'Escape' && close());
    (place.closest('.bodyStyle') ?? document.body).append(box);
    ownerOf(place).onEnd(() => removeNode(box));
  }

  update(content: Markup, nocenter = false, showIt = true): void {
    const box = this.tooltip;
    if (!box) return;
    showFragment(box.lastElementChild!, asHtml(content));
    // The style sheet centres it.
    if (!nocenter) box.removeAttribute('style');
    if (showIt) box.hidden = false;
  }

  /** A box of `tw` by `th` is wanted at `x`, `y` in an area of `w` by `h`. */
  position({ x, y, tw, th, w, h }: Record<'x' | 'y' | 'tw' | 'th' | 'w' | 'h', number>): void {
    const place = { left: `${keptWithin(x, tw, w)}px`, top: `${keptWithin(y, th, h)}px`, translate: 'none' };
    if (this.tooltip) Object.assign(this.tooltip.style, place);
  }
}
