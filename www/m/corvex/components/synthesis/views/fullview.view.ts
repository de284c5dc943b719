/*
 * Renders the annexes below one another, each with its number, title and summary and a button that
 * asks the parent, by "openSlideView", for the full text.
 */
import { cleanHtml, html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import type { NumberedAnnex } from '@/corvex/components/synthesis/annexes';

interface FullviewOptions {
  annexes: readonly NumberedAnnex[];
}

/** All annexes with what they say in short. */
export default class SynthesisFullview extends View<FullviewOptions> {
  className() {
    return 'synthesis-previews';
  }

  events() {
    return { 'click [data-annex]': 'openAnnex' };
  }

  template() {
    // The summary may hold markup and therefore goes through cleanHtml. The button carries the
    // place from 0, which is the index that the parent expects.
    return html`${this.options.annexes.map(
      ({ numAnnexTitle, numAnnexId, title, summary }) =>
        html`<article>
          <p class="synthesis-previews__number">
            ${numAnnexTitle}
            <button type="button" data-annex="${numAnnexId}">
              ${t('main:synthesis.read_full_document')}
            </button>
          </p>
          <h3 dir="auto">${title}</h3>
          <div dir="auto">${cleanHtml(summary)}</div>
        </article>`,
    )}`;
  }

  openAnnex({ currentTarget }: JQuery.ClickEvent): void {
    this.triggerMethod('openSlideView', Number((currentTarget as HTMLElement).dataset.annex));
  }
}
