import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import Menu from '@/ui/Menu/Menu.view';

/** Leads to the other places where a document stands. Triggers `BTN_CLICK` with the chosen action. */
export default class MenuButton extends View<object, Document> {
  tagName() {
    return 'button';
  }

  className() {
    return 'btn menu-btn dropdown';
  }

  attributes() {
    return { type: 'button', 'aria-haspopup': 'true', 'aria-label': t('quillet:articleViewer.menu') };
  }

  events() {
    return { click: 'openMenu' };
  }

  template() {
    return html`<i class="icon icon-dots-vertical" aria-hidden="true"></i>`;
  }

  onRender() {
    this.el.hidden = this.getLinks().length === 0;
  }

  openMenu(): void {
    const links = this.getLinks().map(
      ([action, url]) =>
        html`<a
          class="mdc-list-item"
          data-action="${action}"
          href="${url}"
          target="_blank"
          rel="noopener noreferrer"
        >
          ${t(`quillet:articleViewer.open.${action}`)}
        </a>`,
    );
    const content = new View({ template: () => html`${links}` });
    const menu = new Menu({ content, referenceElement: this.el, positionX: 'before', width: '240px' });
    content.$el.on('click', 'a', ({ currentTarget }) => {
      menu.closeMenu();
      this.trigger(Events.BTN_CLICK, { action: currentTarget.dataset.action });
    });
    this.own(menu, 'menu').render().openMenu();
  }

  private getLinks(): [action: string, url: string][] {
    const { model } = this;
    const portal = model instanceof CapitalizedDocument ? safeUrl(model.get('permalink')) : '';
    return Object.entries({ original: model.getForDisplay('url'), portal }).filter(([, url]) => url);
  }
}
