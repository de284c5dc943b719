/*
 * Describes the Material menu, with one example that can be tried. `Example` writes a button and a
 * menu in its template; a press on the button reaches `onClickOpen`, which finds the menu under
 * its `data-ui-name`, sets the corner where it opens and toggles it. The rest is text data checked
 * by `satisfies`.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import UIView from '@/ui/UIView/UIView.view';
import type MDCMenu from './mdc-menu.view';

class Example extends UIView {
  /**
   * The key is the `data-ui-name` in the template; the two have to stay the same, or `onClickOpen`
   * finds no menu.
   */
  declare uiComponents: { menu: MDCMenu };

  behaviors() {
    return { AutoInstanciateUi };
  }

  className() {
    return 'mdc-menu-anchor';
  }

  attributes() {
    // Keeps the anchor as wide as its button; as a plain block it would fill the row, and the menu
    // would be placed against that wider box.
    return { style: 'width: fit-content' };
  }

  template() {
    return html`<button mdc-button on-click="onClickOpen">Level</button>
      <div mdc-menu data-ui-name="menu">
        <li mdc-menu-item data-menu-item-name="all">All terms</li>
        <li mdc-menu-item data-menu-item-name="companies">Companies</li>
        <li mdc-list-divider></li>
        <li mdc-menu-item data-menu-item-name="places">Places</li>
      </div>`;
  }

  onClickOpen() {
    const { menu } = this.uiComponents;
    // Set before the menu opens, so that this opening uses it already.
    menu.setAnchorCorner(menu.Corner.BOTTOM_START);
    // Toggles, so the same button closes an open menu.
    menu.setOpen(!menu.isOpen());
  }
}

export default {
  name: 'Menu',
  set: 'Material',
  text: 'A menu that a template writes. It opens at its closest element of the class mdc-menu-anchor.',
  examples: [{ title: 'At a button', view: () => new Example() }],
  attributes: [
    { name: 'mdc-menu', text: 'Makes the menu.' },
    { name: 'mdc-menu-item, mdc-list-divider', text: 'Its items and the lines between them.' },
    { name: 'data-menu-item-name', text: 'The key of an item, which a choice reports.' },
  ],
  options: [
    { name: 'contentClass', text: 'A class of the menu.' },
    { name: 'onlyContainer', text: 'Holds a view instead of items.' },
    { name: 'persistent, noBackdropDismiss, noEscDismiss', text: 'What doesn’t close it: it shakes.' },
    { name: 'closeOnMouseLeave', text: 'Closes when the pointer leaves it or the page is scrolled.' },
    { name: 'keepsFocus', text: 'Opens beside what the user does, and leaves him the focus.' },
  ],
  events: [
    { name: 'strings.SELECTED_EVENT', text: 'A choice, with { index, item, key } in its detail.' },
    { name: 'strings.CANCEL_EVENT', text: 'Closed without a choice.' },
  ],
  methods: [
    { name: 'show, hide, setOpen, isOpen', text: 'Open it and close it.' },
    { name: 'setAnchorCorner, setAnchorMargin, setInverseOpenDirection', text: 'Where it opens.' },
    { name: 'setContainerElement', text: 'Keeps it inside an element instead of the window.' },
  ],
} satisfies WidgetDoc;
