/*
 * Draws a group's name with a follow button and keeps the buttons of the same group in step. A
 * click sends the change to the server; when that succeeds, an event carries the new state to the
 * listening instances, and those with the same id redraw. A failure is reported and fires no
 * event, so the buttons keep their state. Call setAnchor before draw, which does nothing without a
 * node.
 */
import { tellFailure } from '@classic/dialogs/tell-failure';
import type { FollowState } from '@classic/document/conversation/protocol';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { htmlLabel } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { outsideHtml } from '@classic/shell/markup/outside';
import { one } from '@classic/shell/nodes';
import { Owner, ownerOf } from '@classic/shell/owner';
import { isOn, type Flag } from '@classic/shell/settings';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { setFollowed } from './groups';

type Given = Omit<FollowState, 'followed'> & { followed: Flag };

/** A group's name with the button that follows or leaves it. All those of one group show the same. */
export class GroupFollow {
  id: Id = 0;
  name = '';
  followed = false;
  node: HTMLElement | null = null;
  private readonly owner = new Owner();
  private isSwitching = false;

  constructor(state: Given) {
    this.init(state);
    const onChange = (changed: FollowState) => {
      // Ids may come as numbers or as text, so 4 and "4" have to match.
      if (String(changed.id) !== String(this.id)) return;
      this.init(changed);
      this.draw();
    };
    hub.listen(ClassicEvents.GROUP_FOLLOW_CHANGED, onChange, this.owner.signal);
  }

  init({ id, name, followed }: Given): void {
    Object.assign(this, { id, name, followed: isOn(followed) });
  }

  setAnchor(selector: string): void {
    this.node = one(selector);
    // Ties the listener to the place: when the owner of the node ends, the signal given to the hub
    // ends too, and later events no longer redraw a node that is gone.
    if (this.node) ownerOf(this.node).onEnd(() => this.owner.end());
    else console.error(`GroupFollow  : node "${selector}" not found.`);
  }

  draw(): void {
    const { node, followed } = this;
    if (!node) return;
    // Asked before the fragment replaces the old button, which would take the focus with it. The
    // new button needs its own click listener for the same reason.
    const hadFocus = node.contains(document.activeElement);
    node.classList.add('diffusion_group', 'clearfix');
    showFragment(
      node,
      html`<div class="name">${htmlLabel('conso_category')} ${outsideHtml(this.name)}</div>
        <button type="button" class="${followed ? 'unfollow' : 'follow'} mdc-button mdc-button--outlined">
          <i class="${followed ? 'icon-minus' : 'icon-plus'}" aria-hidden="true"></i>
          ${followed ? htmlLabel('conso_group_unsubscription') : htmlLabel('conso_group_subscription')}
        </button>`,
    );
    const button = node.querySelector<HTMLElement>(':scope > button')!;
    button.addEventListener('click', () => void this.switchFollow());
    if (hadFocus) button.focus();
  }

  async switchFollow(): Promise<void> {
    if (this.isSwitching) return;
    // Fixed before the wait, so the event tells exactly what the server was asked for, even if
    // followed changes meanwhile.
    const state = { name: this.name, id: this.id, followed: !this.followed };
    this.isSwitching = true;
    try {
      await setFollowed(state.id, state.followed);
      // This one hears it too.
      hub.fire(ClassicEvents.GROUP_FOLLOW_CHANGED, state);
    } catch (error) {
      tellFailure(error);
    } finally {
      this.isSwitching = false;
    }
  }
}
