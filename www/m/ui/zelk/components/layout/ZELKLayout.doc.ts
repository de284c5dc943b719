/*
 * Exports the WidgetDoc record of the layout together with a small screen that extends it. The
 * example needs no code for its drawer: the behavior makes the widgets, the drawer enters itself
 * in the layout's instances, and the button's on-click names the inherited toggleRight.
 */
import { html } from '@/lib/html';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import { ZELKLayout } from './ZELKLayout';

class Example extends ZELKLayout {
  /**
   * Without this behavior the drawer's element stays plain markup, instances.right is missing and
   * toggleRight() does nothing.
   */
  behaviors() {
    return { AutoInstanciateUi };
  }

  /**
   * The content is low, so the minimum height gives the drawer some room to show in.
   */
  attributes() {
    return { style: 'min-height: 12rem; background: var(--bg)' };
  }

  /**
   * Of the drawer's settings only the side, the width and the border differ from the defaults: 220
   * pixels replace 300.
   */
  template() {
    return html`<div zelk-toolbar>
        <div zelk-toolbar-title>Novalis Energy</div>
        <button zelk-btn flat icon="plus" label="Add" on-click="toggleRight"></button>
      </div>
      <p style="padding: 16px">The drawer takes its room from this text, or covers it on a phone.</p>
      <div zelk-layout-drawer side="right" width="220" bordered="true">
        <div style="padding: 16px">What can be added</div>
      </div>`;
  }
}

export default {
  name: 'Layout with drawers',
  set: 'In-house',
  text: 'The base of screens that open a panel at their side for what belongs to them.',
  examples: [{ title: 'With a drawer at the right', view: () => new Example() }],
  attributes: [
    { name: 'zelk-layout-drawer', text: 'Makes a drawer of an element in the layout’s template.' },
    { name: 'side, width', text: 'left or right, and the width in pixels: 300.' },
    { name: 'show-if-above', text: '"true": open at first where the layout is wide.' },
    { name: 'breakpoint', text: 'The drawer lies over a layout that isn’t wider than this: 600 pixels.' },
    { name: 'behavior', text: 'mobile lies over every layout, desktop over none.' },
    { name: 'bordered', text: '"true": a line at its edge.' },
  ],
  methods: [
    { name: 'toggleRight, isRightOpen', text: 'Open and close the right drawer.' },
    { name: 'setDrawerView(view)', text: 'Shows a view in it.' },
  ],
} satisfies WidgetDoc;
