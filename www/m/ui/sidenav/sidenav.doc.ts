/*
 * Describes the side navigation as data that is checked against WidgetDoc, with one live example.
 * Explorer lists MdSidenavContainer among its own behaviours, so its root is the container and the
 * template needs only the child with md-sidenav. A press on the button runs onOpen, which opens
 * the panel through mdComponent.
 */
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import MdSidenavContainer from './md-sidenav.behavior';

class Explorer extends View {
  /**
   * Only a type: declare emits no field, so nothing here can reset a value that was assigned while
   * the parent constructor ran.
   */
  declare mdComponent: MdSidenavContainer;
  behaviors() {
    return { AutoInstanciateUi, MdSidenavContainer };
  }
  template() {
    return html`<nav md-sidenav>
        <div mdc-list-item>Energy</div>
        <div mdc-list-item>Mobility</div>
      </nav>
      <button md-button on-click="onOpen"><span md-icon>menu</span> Sections</button>
      <p style="min-height: 8em">The panel lies over this text.</p>`;
  }
  onOpen() {
    this.mdComponent.open();
  }
}

export default {
  name: 'Side navigation',
  set: 'Material',
  text: 'A panel that slides over the content beside it. For a whole screen take the layout with its drawers.',
  examples: [{ title: 'Closed until it is wanted', view: () => new Explorer() }],
  attributes: [
    {
      name: 'md-sidenav-container',
      text: 'Makes the container; a view can also declare MdSidenavContainer.',
    },
    { name: 'md-sidenav', text: 'On one child: the panel.' },
  ],
  methods: [{ name: 'mdComponent.open, close, toggle(opened)', text: 'Move the panel.' }],
} satisfies WidgetDoc;
