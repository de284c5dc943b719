/*
 * Draws a contribution as a reader will see it, from the model's texts, its main attachment and a
 * collection of videos. The template decides which places exist, and the render step puts child
 * views only into those. A main attachment is shown instead of the body. Each change of the model
 * redraws the whole view, child views included.
 */
import AttachmentReaderView from '@/corvex/components/attachment/attachment-reader/attachment-reader.view';
import type Attachment from '@/corvex/models/attachment.model';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { cleanHtml, html, type HtmlValue } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Collection } from '@/lib/mvc';
import MediaListView from './contribute-media-list.view';

function drawText(name: string, text?: HtmlValue, isFormatted = false) {
  const placeholder = t(`main:contribute.preview.form.placeholder.${name}`);
  // An undefined or empty text gives way to the placeholder, so an empty field can still be
  // clicked. The "reading" class below depends on the same text and is never put on a placeholder.
  const shown = text || html`<span class="contribute-reading__empty">${placeholder}</span>`;
  return html`<section
    class="contribute-reading__part contribute-reading__part--${name}"
    data-field="${name}"
  >
    <h3>${t(`main:contribute.preview.title.${name}`)}</h3>
    <div class="${isFormatted && text && 'reading'}">${shown}</div>
  </section>`;
}

/** A contribution as it will read. A click on one of its texts triggers "edit" with the name of that field. */
export default class ReadingView extends View<{ videos: Collection<Attachment> }, CapitalizedDocument> {
  className() {
    return 'contribute-reading';
  }

  regions() {
    return { videos: '.js-videos', file: '.js-file' };
  }

  events() {
    return { 'click [data-field]': 'onClickText' };
  }

  modelEvents() {
    return { change: 'render' };
  }

  template() {
    const { title, summary, authorComment, body } = this.model.attributes;
    const file = this.model.getMainAttachment();
    // The check before cleanHtml passes an empty summary on as it is, which lets drawText fall
    // back to the placeholder.
    return html`${drawText('title', title)} ${drawText('summary', summary && cleanHtml(summary), true)}
    ${
      this.options.videos.length > 0 &&
      html`<section>
        <h3>${t('main:document-viewer.video-list.header-title')}</h3>
        <div class="js-videos"></div>
      </section>`
    }
    ${drawText('authorComment', authorComment)}
    ${
      file
        ? html`<section>
            <h3>[${file.get('name')}]</h3>
            <div class="js-file"></div>
          </section>`
        : drawText('body', body && cleanHtml(body), true)
    }`;
  }

  onRender() {
    const { videos } = this.options;
    const file = this.model.getMainAttachment();
    // This condition and the next mirror those in the template; a child view shown without its
    // place would have no element to go into.
    if (videos.length > 0) this.showChildView('videos', new MediaListView({ collection: videos }));
    if (file) this.showChildView('file', new AttachmentReaderView({ model: file }));
  }

  onClickText(event: JQuery.ClickEvent): void {
    // A link that was followed would take the unsaved contribution away.
    event.preventDefault();
    // The handler is bound to [data-field], so currentTarget is the section even when the click
    // hits a heading or a link inside it.
    this.trigger('edit', (event.currentTarget as HTMLElement).dataset.field);
  }
}
