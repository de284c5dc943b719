/*
 * Describes the code menus for a catalogue of widgets, with four live examples and tables of
 * options, events and methods. A view function builds its widget anew when it is called, so an
 * example shares no view with another. The first two examples go through a small wrapper view that
 * draws a button, hands that button's element to the menu as its reference and wires the clicks;
 * the other two use the menus that bring their own button or field.
 */
import { html } from '@/lib/html';
import FlatButton from '@/ui/Button/FlatButton.view';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import ListItem from '@/ui/List/ListItem.view';
import UIView from '@/ui/UIView/UIView.view';
import ActionMenu from './ActionMenu.view';
import DropdownMenu from './DropdownMenu.view';
import Menu, { type MenuOptions } from './Menu.view';
import MenuItem from './MenuItem.view';
import MenuOld from './MenuOld.view';

/** A button and the menu that it opens. */
class Opener extends UIView<{ label: string; menu: MenuOptions }> {
  template() {
    return html`<span class="opener"></span><span class="place"></span>`;
  }

  regions() {
    return { button: '.opener', menu: '.place' };
  }

  onRender() {
    const { label, menu: options } = this.options;
    // The handler names a constant that is declared further down. That works because it is read on
    // a click, when onRender has long finished; calling it while rendering would throw.
    const button = new FlatButton({ label, onClick: () => menu.openMenu() });
    const content = ['Send by mail', 'Put in a newsletter', 'Recommend'].map((primaryText) => {
      const item = new ListItem({ primaryText });
      item.on('click', () => menu.closeMenu());
      return item;
    });
    // The content comes after the spread, so a content given in the options is overridden. The
    // button's element exists before the button is shown, which lets the menu take it as its
    // reference here.
    const menu = new Menu({ ...options, content, referenceElement: button.el });
    this.showChildView('button', button);
    this.showChildView('menu', menu);
  }
}

/**
 * A function and not a list, so that a new menu gets items of its own. The text serves as the
 * value too, which makes the chosen value readable.
 */
const choices = () =>
  ['Newest first', 'Oldest first', 'By relevance'].map(
    (primaryText) => new MenuItem({ primaryText, value: primaryText, menuItemSelectable: true }),
  );

export default {
  name: 'Menu (code)',
  set: 'Material look',
  text: 'Any view in a pane beside an element. ActionMenu is the ready-made button with actions, DropdownMenu a field with a choice.',
  examples: [
    {
      title: 'Over its button',
      view: () => new Opener({ label: 'Share', menu: { width: '220px' } }),
    },
    {
      title: 'Below it, to the left',
      // With these options Menu asks for the placement bottom-end and for no covering.
      view: () =>
        new Opener({
          label: 'Share',
          menu: { width: '220px', positionX: 'before', overlapReferenceElement: false },
        }),
    },
    {
      title: 'Actions',
      view: () => new ActionMenu({ options: { edit: { label: 'Edit' }, copy: { label: 'Copy' } } }),
    },
    {
      title: 'A choice',
      view: () => new DropdownMenu({ placeholder: 'Order', menu: new MenuOld({ children: choices() }) }),
    },
  ],
  options: [
    { name: 'content', text: 'A view, or a list of them.' },
    { name: 'referenceElement', text: 'The element beside which the menu opens.' },
    { name: 'overlapReferenceElement', text: 'Covers the element, unless false.' },
    { name: 'positionX, positionY', text: 'after or before, below or above.' },
    { name: 'width', text: 'A CSS width, or fill for the element’s own.' },
    {
      name: 'options, menuOptions',
      text: 'Of an ActionMenu: { label, callback } by key, and its menu’s options.',
    },
    {
      name: 'menu, placeholder, value',
      text: 'Of a DropdownMenu: a MenuOld, and what is shown or chosen first.',
    },
  ],
  events: [
    { name: 'opened, closed', text: 'The menu’s state.' },
    { name: 'menu:opened, menu:closed', text: 'Of a DropdownMenu.' },
    { name: 'state:change', text: 'Of a DropdownMenu: { value } of the chosen item.' },
  ],
  methods: [{ name: 'openMenu, closeMenu, toggleMenu', text: 'Open it and close it.' }],
} satisfies WidgetDoc;
