/*
 * Draws one node as a row with its path, name, count and pin button. The template writes what
 * stays the same, and `showState` fills in the rest after rendering and whenever count, selection
 * or type change. Clicks leave the model alone: they are passed to `onClick` or to the controller,
 * and the row changes once its model does.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import {
  composedIdOf,
  type Entry,
  type QuickAccessController,
} from '@/fenwold/korvane/components/quick-access/entries';

interface QuickAccessItemOptions {
  controller: Pick<QuickAccessController, 'trigger'>;
  onClick(entry: Entry): void;
}

/** A node of a classic tree in one of its lists. The tree's controller decides what is pinned. */
export default class QuickAccessItemView extends View<QuickAccessItemOptions, Entry> {
  tagName() {
    return 'li';
  }

  className() {
    return 'quickAccessItem zelk-item zelk-item--clickable zelk-item--dense';
  }

  events() {
    return { 'click .quick-access-item__pin': 'onClickPin', click: () => this.options.onClick(this.model) };
  }

  modelEvents() {
    // A changed name or path isn't among these and wouldn't be redrawn.
    return { 'change:count change:selected change:type': 'showState' };
  }

  template() {
    const { id, name, breadCrumb } = this.model.attributes;
    // The entry's own `breadCrumb` goes before the one in a record id. With neither, the path is
    // empty and its element is left out.
    const names = (breadCrumb ?? (typeof id === 'object' ? id.breadCrumb : undefined))?.split('/') ?? [];
    // Empty parts are dropped: '/Press//Daily/' becomes 'Press / Daily'.
    const path = names.filter(Boolean).join(' / ');
    return html`<button type="button" class="quick-access-item__main" title="${path && `${path} / `}${name}">
        ${path && html`<span class="quick-access-item__path">${path}</span>`}
        <span class="quick-access-item__name">${name}</span>
      </button>
      <span class="quick-access-item__aside-text"></span>
      <button
        type="button"
        class="quick-access-item__pin"
        aria-label="${t('korvane:quick-access.pin', { name })}"
      >
        <i class="icon" aria-hidden="true"></i>
      </button>`;
  }

  onRender() {
    this.showState();
  }

  onClickPin(event: Event) {
    // The whole row listens for clicks too; without this, pinning a node would also select it.
    event.stopPropagation();
    const { attributes } = this.model;
    // Asks for the opposite of the present state, under the id that includes the parent, such as
    // '3_-_5'.
    const candidate = { pin: attributes.type !== 'pin', id: composedIdOf(attributes) };
    this.options.controller.trigger('list-item-pin-candidate', candidate);
  }

  showState(): void {
    // The defaults cover entries made from an event, which may lack a count and a selection. A
    // count of 0 is shown as no text, not as "(0)".
    const { count = 0, selected = false, type } = this.model.attributes;
    const isPinned = type === 'pin';
    this.el.classList.toggle('zelk-item--active', selected);
    this.$('.quick-access-item__main').attr('aria-current', String(selected));
    this.$('.quick-access-item__aside-text').text(count > 0 ? `(${count})` : '');
    this.$('.icon').toggleClass('icon-pinned', isPinned).toggleClass('icon-pin', !isPinned);
    this.$('.quick-access-item__pin')
      .attr('aria-pressed', String(isPinned))
      .toggleClass('toPinSelected', isPinned)
      .toggleClass('toPin', !isPinned);
  }
}
