/*
 * Draws each tag of a collection as a span reading name:value, with a delete button where the list
 * was created with isRemovable. A click goes from the button to the tag's own view, which triggers
 * the event with its model, and the list passes it on under the same name. Nothing here takes the
 * tag out of the collection; that is left to whoever listens.
 */
import type { TagAttributes } from '@/corvex/models/tag.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type AnyModel, type Collection, type Model } from '@/lib/mvc';

export type ShownTag = Model<TagAttributes>;

interface TagOptions {
  isRemovable: boolean;
}

class TagItem extends View<TagOptions, ShownTag> {
  tagName() {
    return 'span';
  }

  className() {
    return 'tag';
  }

  events() {
    return { 'click .btn-delete': () => this.trigger(Events.BTN_DELETE_CLICK, this.model) };
  }

  template() {
    const { tag, value } = this.model.attributes;
    // A tag "country" with the value "France" reads "country:France", and the button's label
    // carries the same text, since its icon is hidden from screen readers.
    const name = `${tag.name}:${value}`;
    return html`${name}
    ${
      this.options.isRemovable &&
      html`<button type="button" class="btn btn-delete" aria-label="${t('quillet:tags.remove', { name })}">
        <i class="icon-cancel-1" aria-hidden="true"></i>
      </button>`
    }`;
  }
}

/** The tags of a document. Triggers `BTN_DELETE_CLICK` with the one that is to go. */
export default class FeedTagListView extends CollectionView<TagOptions, AnyModel, Collection<ShownTag>> {
  static childView = TagItem;

  className() {
    return 'tag-list';
  }

  childViewOptions() {
    return { isRemovable: this.options.isRemovable };
  }

  childViewTriggers() {
    return { [Events.BTN_DELETE_CLICK]: Events.BTN_DELETE_CLICK };
  }
}
