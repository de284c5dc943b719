/*
 * Renders a collection as a list with one card for each model, or a single item with a message
 * when it is empty. The cards all get the list's own subscribable flag.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View } from '@/lib/mvc';
import SourceCardView, { type CardOptions } from './source-card.view';

class NothingOffered extends View {
  tagName() {
    return 'li';
  }

  className() {
    return 'source-card-set__empty';
  }

  template() {
    return html`${t('cairnel:no-types')}`;
  }
}

/** Categories or types, as cards. */
export default class SourcesCollectionView extends CollectionView<CardOptions> {
  static childView = SourceCardView;
  static emptyView = NothingOffered;

  tagName() {
    return 'ul';
  }

  className() {
    return 'source-card-set';
  }

  childViewOptions() {
    // Without the option, cards behave as categories.
    return { subscribable: this.options.subscribable ?? false };
  }
}
