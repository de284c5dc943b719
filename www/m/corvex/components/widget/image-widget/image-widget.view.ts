import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';
import { cleanHtml, html, safeUrl } from '@/lib/html';
import { addHttpIfneeded, getDynamicUrl } from '@/lib/helpers-urls';
import WidgetContentView from '@/corvex/components/widget/widget-content.view';

export interface ImageAttributes extends WidgetAttributes {
  src: string;
  /** Lengths of a style sheet, such as "50%". */
  width?: string;
  height?: string;
  linkTo?: string;
  comment?: string;
}

/** "example.org" is a site, not a page beside this one. */
const addressOf = (typed: string) => safeUrl(/^[/#?.]/.test(typed) ? typed : addHttpIfneeded(typed));

/** A picture, with a caption and a link if it has them. */
export default class ImageWidgetView extends WidgetContentView<ImageAttributes> {
  className() {
    return 'image-widget';
  }

  template() {
    const { src, linkTo, comment = '', name } = this.model.attributes;
    const caption = cleanHtml(comment);
    const picture = html`<img src="${safeUrl(getDynamicUrl(src))}" alt="${comment ? '' : name}" />`;
    return html`<figure>
      ${
        linkTo
          ? html`<a href="${addressOf(linkTo)}" target="_blank" rel="noopener noreferrer" aria-label="${name}"
              >${picture}</a
            >`
          : picture
      }
      ${comment && html`<figcaption>${caption}</figcaption>`}
    </figure>`;
  }

  onAttach() {
    const picture = this.el.querySelector('img')!;
    const { width = '', height = '' } = this.model.attributes;
    Object.assign(picture.style, { width, height });
    const finish = () => sayIsDrawn(this);
    if (picture.complete) return finish();
    // Nobody is to wait for a picture that doesn't come.
    for (const event of ['load', 'error']) picture.addEventListener(event, finish, { once: true });
  }
}
