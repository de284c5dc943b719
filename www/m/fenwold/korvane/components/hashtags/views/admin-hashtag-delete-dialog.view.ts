import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { hashtagText } from '@/fenwold/korvane/components/hashtags/messages';

export interface DeleteDialogOptions {
  message: string;
  /** The number of documents and sources that would lose a hashtag. */
  hashtagDocsSources: number;
  newsletters: readonly string[];
}

/** Asks before a deletion, and tells who would miss what is deleted. */
export default class AdminHashtagDeleteDialog extends View<DeleteDialogOptions> {
  className() {
    return 'admin-hashtags__question';
  }

  template() {
    const { message, hashtagDocsSources: count, newsletters } = this.options;
    return html`<p>${message}</p>
      ${
        (count > 0 || newsletters.length > 0) &&
        html`<div class="admin-hashtags__warning">
          ${count > 0 && html`<p>${hashtagText('usedByDocuments', { count })}</p>`}
          ${
            newsletters.length > 0 &&
            html`<p>${hashtagText('usedByNewsletters', { count: newsletters.length })}</p>
              <ul>
                ${newsletters.map((name) => html`<li>${name}</li>`)}
              </ul>`
          }
        </div>`
      }`;
  }
}
