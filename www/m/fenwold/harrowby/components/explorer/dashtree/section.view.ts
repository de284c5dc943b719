import App from '@/app';
import Groups from '@/corvex/collections/groups.coll';
import SortableBehavior from '@/corvex/components/sortable/sortable.behavior';
import Group from '@/corvex/models/group.model';
import type Section from '@/corvex/models/section.model';
import { whileLoading } from '@/corvex/helpers/while-loading';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import type { Collection } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import CardListViewerView from '@/fenwold/harrowby/components/card-list/views/card-list-viewer.view';
import CardListView, {
  type CardListOptions,
} from '@/fenwold/harrowby/components/card-list/views/card-list.view';
import GroupCardView, {
  drawDistantGroups,
} from '@/fenwold/harrowby/components/explorer/cards/group-card.view';

interface GroupListOptions extends CardListOptions {
  /** Tells whether cards may be moved now; only administrators have it. */
  canBeSorted?(): boolean;
}

class GroupListView extends CardListView<Group, Groups, GroupListOptions> {
  behaviors() {
    const { canBeSorted: isAllowed } = this.options;
    const area = '.explorer-section';
    return isAllowed ? [{ behaviorClass: SortableBehavior, handle: '', area, isAllowed }] : [];
  }
}

/** The section whose buttons the user is at, until it is drawn in its new place; the keyboard then goes on there. */
let moved: { id: string; button: string | null } | undefined;

/** Moves follow each other, since each one counts from where the last one has led. The page is drawn anew after them all. */
const moves = { last: Promise.resolve(), waiting: 0, haveChanged: false };

const [UP, DOWN] = ['harrowby:explorer.move-up', 'harrowby:explorer.move-down'];

function showMoved(section: Section): void {
  moves.haveChanged = false;
  // The user may have gone on elsewhere, also to the next section that he moves.
  const button = document.activeElement?.closest('.explorer-section .card-list-viewer--actions button');
  if (button) moved = { id: button.closest('.explorer-section')!.id, button: button.ariaLabel };
  section.trigger('section:reorder', section);
}

/** A section of the portal with the cards of its groups. Its collection holds all sections. */
export default class SectionView extends CardListViewerView<Section, Collection<Section>> {
  static cardView = GroupCardView;
  static collectionView = GroupListView;

  declare private groups: Groups;
  declare private isMoving: boolean;
  declare private isNear: boolean;

  preinitialize() {
    this.isMoving = false;
    this.isNear = false;
  }

  className() {
    return `${super.className()} explorer-section`;
  }

  initialize() {
    this.groups = new Groups(this.model.get('groups').models);
    this.listenTo(this.groups, 'update', this.updateWidth);
    this.updateWidth();
  }

  onRender() {
    if (this.isNear) super.onRender();
  }

  onBeforeDestroy() {
    // The groups live on, and would tell this list of every change.
    this.groups.reset([], { silent: true });
  }

  /** Shows the cards and buttons for which only plain markup stood so far. */
  comeNear(): void {
    this.isNear = true;
    const focused = this.el.querySelector('a:focus')?.getAttribute('href');
    super.onRender();
    if (focused) this.el.querySelector<HTMLElement>(`a[href="${focused}"]`)!.focus();
    if (moved?.id === this.el.id) this.returnToButton();
  }

  drawWaitingCards() {
    return this.isNear ? undefined : drawDistantGroups(this.groups);
  }

  drawAdminButtons() {
    // A deleted section still hears of the list that it has just left.
    if (this.isNear && !this.isDestroyed()) super.drawAdminButtons();
  }

  collectionEvents() {
    return { update: 'drawAdminButtons' };
  }

  childViewEvents() {
    return { reorder: 'onReorderGroups' };
  }

  getCollectionViewOptions() {
    return {
      ...super.getCollectionViewOptions(),
      collection: this.groups,
      canBeSorted: this.canAdmin() ? () => App.isInEditMode && !this.isMoving : undefined,
    };
  }

  addAdminButtons() {
    super.addAdminButtons();
    if (this.canAdmin()) {
      const { model, collection } = this;
      if (model !== collection.first()) {
        this._createIconButton('up-dir', () => this.moveSection(-3), t(UP));
      }
      if (model !== collection.last()) {
        this._createIconButton('down-dir', () => this.moveSection(3), t(DOWN));
      }
    }
    if (this.canAdd()) {
      this._createIconButton('plus', () => this.addGroup(), t('harrowby:explorer.add-group'));
    }
  }

  // The platform numbers sections and groups in steps of two: an odd number lies between two neighbours.

  private moveSection(step: number): void {
    moves.waiting += 1;
    const moving = moves.last.then(() => this.sendMove(step));
    moves.last = whileLoading(moving).catch(() => {});
  }

  private async sendMove(step: number): Promise<void> {
    const { model } = this;
    const orderIndex = model.get('orderIndex');
    try {
      await mainChannel.request('store:section:update', { model, data: { orderIndex: orderIndex + step } });
      moves.haveChanged ||= model.get('orderIndex') !== orderIndex;
    } finally {
      moves.waiting -= 1;
      if (moves.haveChanged && moves.waiting === 0) showMoved(model);
    }
  }

  /** At the end of the page the button has gone, and the other one is there. */
  private returnToButton(): void {
    const find = (label: string | null) => this.el.querySelector<HTMLElement>(`[aria-label="${label}"]`);
    const button = find(moved!.button) ?? find(t(UP)) ?? find(t(DOWN));
    // Not from a dialog that the user has opened meanwhile.
    if (document.activeElement?.contains(this.el)) button?.focus({ preventScroll: true });
    moved = undefined;
  }

  private addGroup(): void {
    const group = new Group({ section: this.model });
    group.collection = this.groups;
    group[Events.CALLBACK_EDIT]();
  }

  async onReorderGroups(group: Group, to: number, from: number) {
    this.isMoving = true;
    try {
      await whileLoading(this.moveGroup(group, 2 * to + (to > from ? 1 : -1)));
    } catch {
      // The store has told the user why.
    }
    this.isMoving = false;
  }

  private async moveGroup(group: Group, orderIndex: number): Promise<void> {
    const hasFocus = document.activeElement?.matches('.handler');
    const sort = () => {
      if (this.isDestroyed()) return;
      this.groups.sort();
      if (hasFocus) this.$(`[data-id="${group.id}"] .handler`).trigger('focus');
    };
    const request = { model: group, data: { orderIndex }, context: this };
    // A card that couldn't be moved goes back to its place.
    await mainChannel.request('store:group:update', request).fail(sort);
    if (this.isDestroyed()) {
      // The page was drawn anew after a section had been moved.
      this.model.trigger('section:reorder', this.model);
      return;
    }
    const sectionId = group.get('section')!.id!;
    const { models } = await mainChannel.request('store:group:getCollection', { useCache: false, sectionId });
    if (!this.isDestroyed()) this.groups.set(models);
    sort();
  }

  /** A section is as wide as its cards. */
  private updateWidth(): void {
    this.el.style.setProperty('--cards', String(Math.max(this.groups.length, 1)));
  }
}
