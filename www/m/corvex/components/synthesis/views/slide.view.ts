/*
 * Shows a single annex with buttons to go back or on to its neighbours. It first has only the
 * summary; the document is requested on creation, and its arrival renders the view again with the
 * body. Moving on doesn't change this view: it asks the parent, which puts a new slide in its
 * place.
 */
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { cleanHtml, html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { iconButton } from '@/ui/core/icon-button';
import type { NumberedAnnex } from '@/corvex/components/synthesis/annexes';

/** One annex in full. */
export default class SynthesisSlide extends View<{ annex: NumberedAnnex }> {
  declare private document?: CapitalizedDocument;

  className() {
    return 'synthesis-slide';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  initialize({ annex }: { annex: NumberedAnnex }) {
    mainChannel.request('store:capitalized-document:getItem', {
      id: annex.id,
      context: this,
      success: (document) => {
        this.document = document;
        this.render();
      },
    });
  }

  template() {
    const { annex } = this.options;
    // Both neighbours count from 1. The second of two annexes has previous 1 and next 3: 1 < 1 is
    // false, so the way back is open, while 3 > 2 disables the way on.
    const { numAnnexTitle, next, previous, title, totalAnnexCount } = annex;
    const button = (action: string, icon: string, disabled: boolean) =>
      iconButton(`icon-${icon}`, t(`main:synthesis.${action}`), {
        'mdc-icon-button': true,
        'on-click': action,
        disabled,
      });
    return html`<div class="synthesis-slide__bar">
        ${button('back', 'arrow-back', false)}
        <b>${numAnnexTitle}</b> (${annex.numAnnexId + 1} / ${totalAnnexCount})
        ${button('previous', 'angle-left', previous < 1)}
        ${button('next', 'angle-right', next > totalAnnexCount)}
      </div>
      <article class="reading" dir="auto">
        <h3>${title}</h3>
        ${cleanHtml(this.document?.get('body') || annex.summary)}
      </article>`;
  }

  back(): void {
    this.triggerMethod('closeSlideView');
  }

  previous(): void {
    // Turns the place from 1 into the index from 0 that the parent takes: from the second annex, 1
    // - 1 opens index 0.
    this.triggerMethod('openSlideView', this.options.annex.previous - 1);
  }

  next(): void {
    this.triggerMethod('openSlideView', this.options.annex.next - 1);
  }
}
