import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import EntityTypeSelector from './entity-type-select.view';

const EVENTS = { SELECTED: 'selected' } as const;

/** The first step to a new entity: its type. Triggers `EVENTS.SELECTED` with it. */
export default class EntityCreationTypeSelector extends View {
  static readonly EVENTS = EVENTS;

  get EVENTS(): typeof EVENTS {
    return EVENTS;
  }

  className() {
    return 'mdc-layout-grid mdc-layout-grid--align-left entity-wizard-type-grid flex-center';
  }

  /** The choice opens the form, which can be left at once. */
  attributes() {
    return { 'data-no-input': '' };
  }

  regions() {
    return { selector: { el: '.js-selector', replaceElement: true } };
  }

  template() {
    return html`<div class="js-selector"></div>`;
  }

  onRender() {
    const selector = new EntityTypeSelector({ twoLines: true });
    this.listenTo(selector, 'change', () => this.triggerMethod(EVENTS.SELECTED, selector.getValue()));
    this.showChildView('selector', selector);
  }
}
