/*
 * Shows the page tool bar in the widget docs with one example and lists its classes, event and
 * methods. The example is a subclass with a template, since MDCToolbar brings no content of its
 * own. Its behavior takes care of the widget attributes in that template.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import MDCToolbar from './mdc-toolbar.view';

class PageToolbar extends MDCToolbar {
  behaviors() {
    return { AutoInstanciateUi };
  }
  /**
   * There is no mdc-toolbar__row in here, so normalizeUiTemplate moves all three elements, in this
   * order, into a single new row.
   */
  template() {
    return html`<button mdc-icon-button aria-label="Back"><i class="icon-arrow-back"></i></button>
      <span class="mdc-toolbar__title">Battery recycling</span>
      <button mdc-button>Follow</button>`;
  }
}

export default {
  name: 'Tool bar of a page',
  set: 'Material',
  text: 'Extend MDCToolbar with a template of your own; what it writes outside of rows becomes one.',
  examples: [{ title: 'One row', view: () => new PageToolbar() }],
  attributes: [
    { name: 'mdc-toolbar--fixed', text: 'Class: stays in sight at the top of the window.' },
    { name: 'mdc-toolbar--flexible', text: 'Class: begins high, and shrinks as the page scrolls.' },
    { name: 'mdc-toolbar__row, mdc-toolbar__title', text: 'Classes of its parts.' },
  ],
  events: [
    {
      name: 'strings.CHANGE_EVENT',
      text: 'A flexible one shrank or grew: { flexibleExpansionRatio }, 1 to 0.',
    },
  ],
  methods: [
    { name: 'setFixedAdjustElement(element)', text: 'The content that makes room for a fixed one.' },
    { name: 'show(), close()', text: 'Bring it back, and take it away.' },
  ],
} satisfies WidgetDoc;
