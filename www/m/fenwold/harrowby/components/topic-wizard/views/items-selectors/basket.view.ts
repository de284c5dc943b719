/*
 * Shows a collection of picked items as chips under a title that depends on the kind of item. A
 * chip doesn't remove itself: it raises an event, and the view that owns the collection takes the
 * model out.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { AnyModel } from '@/lib/mvc';
import Chip from '@/ui/Chip/Chip.view';
import { emptyList } from './empty-list.view';
import PickedItemsView from './picked-items.view';

class PickedItemView extends Chip {
  onBeforeRender() {
    // Filled in before rendering, so the chip shows the name that the model has by then.
    Object.assign(this.options, {
      label: this.model.get('name'),
      // The chip passes itself along, so that the handler can read its model.
      onRequestDelete: () => void this.triggerMethod('item:delete', this),
    });
  }
}

/** What the user has picked, as chips that can be put back. */
export default class SelectorBasketView<M extends AnyModel = AnyModel> extends PickedItemsView<
  M,
  PickedItemView
> {
  static childView = PickedItemView;
  static emptyView = emptyList('korvane:topic-wizard.selector-basket-empty');

  className() {
    return 'wizard-form-basket';
  }

  childViewContainer() {
    return '.wizard-form-basket-container';
  }

  template() {
    return html`<h3 class="wizard-form-selector__title">
        ${t(`korvane:topic-wizard.selector-basket-${this.kind}`)}
      </h3>
      <div class="wizard-form-basket-container"></div>`;
  }
}
