/*
 * Presents the back-to-top button in a live example. The example is a box 12rem high with sixty
 * paragraphs, which scrolls within itself and gives its own element to the button's service.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import UIView from '@/ui/UIView/UIView.view';
import ScrollTop from './ScrollTop.view';

class LongList extends UIView {
  declare private scrollTop: ScrollTop;

  attributes() {
    return { style: 'height: 12rem; overflow: auto', tabindex: '0' };
  }

  template() {
    return html`${Array.from({ length: 60 }, (_, index) => html`<p>Document ${index + 1}</p>`)}`;
  }

  onRender() {
    this.scrollTop = new ScrollTop({ scrollableContainer: this.$el });
  }

  /**
   * The service is no child view, so the list has to end it, which takes away its button and its
   * scroll listener.
   */
  onBeforeDestroy() {
    this.scrollTop.destroy();
  }
}

export default {
  name: 'Back to the top',
  set: 'Services',
  text: 'A button that appears in something long while the user scrolls back up. It goes with the object that made it.',
  examples: [{ title: 'Scroll down, then up', view: () => new LongList() }],
  options: [
    { name: 'scrollableContainer', text: 'What is scrolled, as a jQuery object.' },
    { name: 'windowScroll', text: 'The whole page is scrolled.' },
  ],
} satisfies WidgetDoc;
