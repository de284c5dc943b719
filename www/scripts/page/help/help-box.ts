/*
 * Puts a labelled help icon into the element a selector finds, and attaches a tooltip with the
 * longer message to it.
 */
import { html } from '@/lib/html';
import RichTooltip from '@/ui/Tooltip/RichTooltip.view';
import { asHtml, createNode, type Markup } from '@classic/shell/markup/fragments';
import { whenPresent } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';

/** An icon with a few words, which tells more while the pointer or the focus rests on it. */
export class HelpBoxView {
  readonly key = 'helpboxview';

  constructor(
    readonly selector: string,
    readonly label: Markup,
    readonly message: Markup,
  ) {}

  draw(): void {
    whenPresent(this.selector, (holder) => {
      const tooltip = new RichTooltip({ position: 'top', primaryHtml: asHtml(this.message) }).render();
      // `cid` differs from view to view, so several boxes on one page keep distinct ids for
      // `aria-describedby` to point to.
      tooltip.el.id = `${this.key}-${tooltip.cid}`;
      const box = createNode(
        html`<div
          class="${this.key} richTooltip_relativeWrapper"
          tabindex="0"
          aria-describedby="${tooltip.el.id}"
        >
          <span class="icon icon-help-circle" aria-hidden="true"></span>
          <span class="label">${asHtml(this.label)}</span>
        </div>`,
      );
      box.append(tooltip.el);
      holder.append(box);
      // The tooltip is a view of its own, so it has to be destroyed when the owner of the box
      // ends.
      ownerOf(box).onEnd(() => tooltip.destroy());
    });
  }
}
