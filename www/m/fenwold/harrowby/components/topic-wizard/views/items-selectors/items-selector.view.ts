/*
 * Shows two views side by side, a list to pick from and a basket of what is picked, both given by
 * the options. They don't know each other: a row or chip raises an event, this step changes the
 * basket's collection, and the basket draws that same collection.
 */
import WizardStep from '@/corvex/components/wizard-generic/wizard-step.view';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { AnyModel, Collection, View, ViewClass } from '@/lib/mvc';

interface ItemsSelectorOptions {
  /** What kind of item it is about, as the texts name it: "company". */
  type: string;
  itemListView: ViewClass;
  itemListViewOptions?: object;
  itemBasketView: ViewClass;
  /** The `collection` is what the user picks. */
  itemBasketViewOptions: { collection: Collection };
}

type ItemView = View<object, AnyModel>;

/** A step that fills a basket from a list. */
export default class ItemsSelectorStepView extends WizardStep<ItemsSelectorOptions> {
  className() {
    return 'wizard-form-items';
  }

  regions() {
    return {
      'wizard-form-item-list': '.wizard-form-item-list',
      'wizard-form-item-basket': '.wizard-form-item-basket',
    };
  }

  childViewEvents() {
    // This is the very collection that the basket view receives in onRender, so a change here
    // concerns what it shows.
    const { collection } = this.options.itemBasketViewOptions;
    return {
      'item:add': ({ model }: ItemView) => void collection.add(model),
      'item:delete': ({ model }: ItemView) => void collection.remove(model),
    };
  }

  template() {
    // The type is put in lower case for the text's key: "Company" gives selector-company.
    return html`<h2 class="wizard-form-items__title">
        ${t(`korvane:topic-wizard.selector-${this.options.type.toLowerCase()}`)}
      </h2>
      <div class="wizard-form-item-list"></div>
      <div class="wizard-form-item-basket"></div>`;
  }

  onRender() {
    const { type, itemListView, itemListViewOptions, itemBasketView, itemBasketViewOptions } = this.options;
    // The type comes last, so it wins over a type in the view's own options, here and for the
    // basket.
    this.showChildView('wizard-form-item-list', new itemListView({ ...itemListViewOptions, type }));
    this.showChildView('wizard-form-item-basket', new itemBasketView({ ...itemBasketViewOptions, type }));
  }
}
