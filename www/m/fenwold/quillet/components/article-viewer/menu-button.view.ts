/*
 * Draws a button that opens a menu with a link to the document's portal page and the actions that
 * `getMoreActions` answers. The actions are asked for again at each click, and that one array
 * serves both to draw the entries and to find the chosen one by its index. A chosen entry closes
 * the menu, runs its own function if it has one, and is then announced to whoever listens to this
 * view.
 */
import type { MenuItem } from '@/corvex/helpers/actions/menus';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { cleanHtml, Html, html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import Menu from '@/ui/Menu/Menu.view';

interface MenuButtonOptions {
  getMoreActions(): MenuItem[];
}

/** The way to the document in the portal, and what else can be done with it. Triggers `BTN_CLICK` with the chosen action. */
export default class MenuButton extends View<MenuButtonOptions, Document> {
  tagName() {
    return 'button';
  }

  className() {
    return 'btn menu-btn dropdown';
  }

  attributes() {
    return {
      type: 'button',
      'aria-haspopup': 'true',
      'aria-label': t('main:document-viewer.toolbar.more'),
    };
  }

  events() {
    return { click: 'openMenu' };
  }

  template() {
    return html`<i class="icon icon-dots-vertical" aria-hidden="true"></i>`;
  }

  onRender() {
    // Decided at render only: with neither a link nor an action the menu would be empty, so the
    // button hides.
    this.el.hidden = !this.getPortalUrl() && this.options.getMoreActions().length === 0;
  }

  openMenu(): void {
    const url = this.getPortalUrl();
    const actions = this.options.getMoreActions();
    const content = new View({
      template: () =>
        html`${
          url &&
          html`<a
            class="mdc-list-item"
            data-action="portal"
            href="${url}"
            target="_blank"
            rel="noopener noreferrer"
          >
            ${t('quillet:articleViewer.openInPortal')}
          </a>`
        }
        ${actions.map(drawAction)}`,
    });
    const menu = new Menu({ content, referenceElement: this.el, positionX: 'before', width: '280px' });
    // Only elements with `data-action` count as a choice. `drawAction` puts none on the wrapper of
    // custom content, so a click on plain content there leaves the menu open.
    content.$el.on('click', '[data-action]', ({ currentTarget }) => {
      const { action = '' } = currentTarget.dataset;
      menu.closeMenu();
      // For the link, Number('portal') is NaN and finds no action: the browser follows the link,
      // and only the event is triggered. An entry marked "2" finds `actions[2]`.
      const chosen = actions[Number(action)];
      if (chosen && 'fn' in chosen) chosen.fn?.();
      this.trigger(Events.BTN_CLICK, { action });
    });
    this.own(menu, 'menu').render().openMenu();
    // Runs after the menu has been rendered and opened, so `onShow` can count on its content being
    // drawn.
    for (const action of actions) if ('customContent' in action) action.onShow?.();
  }

  private getPortalUrl(): string {
    return this.model instanceof CapitalizedDocument ? safeUrl(this.model.get('permalink')) : '';
  }
}

/**
 * The index counts separators too, so it matches the place in `actions`: after a label and a
 * separator, the next label gets 2.
 */
function drawAction(action: MenuItem, index: number): Html {
  if ('separator' in action) return html`<hr />`;
  if ('label' in action)
    return html`<button class="mdc-list-item" type="button" data-action="${index}">${action.label}</button>`;
  const { customContent } = action;
  return html`<div class="menu-btn__content">
    ${customContent instanceof Html ? customContent : cleanHtml(customContent)}
  </div>`;
}
