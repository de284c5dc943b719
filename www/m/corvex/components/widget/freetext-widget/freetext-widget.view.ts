/*
 * Renders the `item_content` of a widget as the whole of its markup, passed through `cleanHtml`
 * because it is HTML and not plain text.
 */
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';
import { cleanHtml } from '@/lib/html';
import WidgetContentView from '@/corvex/components/widget/widget-content.view';

interface FreeTextAttributes extends WidgetAttributes {
  item_content?: string;
}

/** A text as its author laid it out. */
export default class FreeTextWidgetView extends WidgetContentView<FreeTextAttributes> {
  className() {
    return 'freetext-widget';
  }

  template() {
    return cleanHtml(this.model.get('item_content'));
  }
}
