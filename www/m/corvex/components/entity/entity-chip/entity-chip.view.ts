import type Entity from '@/corvex/models/entity.model';
import { loadQivConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { isTouchOnly } from '@/lib/screen';
import MDCChip from '@/ui/mdc-chips/mdc-chip.view';
import EntityAvatar from '@/corvex/components/entity/entity-avatar/entity-avatar.view';

const loadHelper = lazy(() => import('@/corvex/components/entity/entity-helper'));
const HOVER_TIME = 500;

/** An entity by its picture and title. What is known of it shows when the pointer rests there. */
export default class EntityChip extends MDCChip<object, Entity> {
  declare private isHovered: boolean;
  declare private timer?: ReturnType<typeof setTimeout>;

  preinitialize() {
    super.preinitialize();
    this.isHovered = false;
  }

  className() {
    return 'entity-chip';
  }

  regions() {
    return { avatar: { el: '.entity-chip__avatar', replaceElement: true } };
  }

  events() {
    return { mouseenter: 'onPointerEnter', mouseleave: 'onPointerLeave', click: 'onPress' };
  }

  modelEvents() {
    return { 'change:title': 'showTitle' };
  }

  template() {
    const { title, entityType } = this.model.attributes;
    const type = (this.model.attributes as { type?: string }).type;
    return html`<span class="entity-chip__avatar"></span>
      <div
        class="mdc-chip__text"
        data-type="${type}"
        data-entity-type="${entityType}"
        title="${entityType}"
        zelk-chip-text
      >
        ${title}
      </div>`;
  }

  onRender() {
    this.showChildView('avatar', new EntityAvatar({ model: this.model }));
  }

  showTitle() {
    this.updateText(this.model.attributes.title);
  }

  onBeforeDestroy() {
    clearTimeout(this.timer);
  }

  onPointerEnter() {
    // What only has a name, such as a type, has no card.
    if (!this.isHovered && this.model.id) {
      clearTimeout(this.timer);
      this.timer = setTimeout(() => void this.showHoverCard().catch(console.error), HOVER_TIME);
    }
    this.isHovered = true;
  }

  /** A finger may press it again without having been elsewhere. */
  onPress() {
    if (!isTouchOnly()) return;
    this.isHovered = false;
    this.onPointerEnter();
  }

  onPointerLeave() {
    if (isTouchOnly()) return;
    this.isHovered = false;
    clearTimeout(this.timer);
  }

  private async showHoverCard(): Promise<void> {
    await loadQivConfig();
    const { displayPopupViewer } = await loadHelper();
    // It may have gone, or the pointer, while the helper was loading.
    if (!this.isHovered || this.isDestroyed()) return;
    // The pointer that presses the chip still rests there.
    const menu = { anchorElement: this.el, noBackdropDismiss: !isTouchOnly() };
    displayPopupViewer({ entity: this.model, menu });
  }
}
