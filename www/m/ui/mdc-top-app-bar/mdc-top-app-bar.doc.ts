/*
 * Shows the top bar in the widget docs with one example, a subclass that supplies a way out and a
 * title. The texts below it name the two classes a template can use and the event that reports the
 * press.
 */
import { html } from '@/lib/html';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import MDCTopAppBar from './mdc-top-app-bar.view';

class VideoBar extends MDCTopAppBar {
  behaviors() {
    return { AutoInstanciateUi };
  }
  /**
   * The class on the button is what the bar looks for, so a press on the icon inside it counts as
   * well.
   */
  template() {
    return html`<button mdc-icon-button class="mdc-top-app-bar__navigation-icon" aria-label="Close">
        <i class="icon-cancel"></i>
      </button>
      <span class="mdc-top-app-bar__title">Interview with the plant’s director</span>`;
  }
}

export default {
  name: 'Top bar',
  set: 'Material',
  text: 'The bar of a full-screen view, with the way out of it. Extend MDCTopAppBar with a template of your own.',
  examples: [{ title: 'With a title', view: () => new VideoBar() }],
  attributes: [
    { name: 'mdc-top-app-bar__navigation-icon', text: 'Class of the button that leaves.' },
    { name: 'mdc-top-app-bar__title', text: 'Class of the title.' },
  ],
  events: [{ name: 'MDCTopAppBar:nav', text: 'That button was pressed. Also as strings.NAVIGATION_EVENT.' }],
} satisfies WidgetDoc;
