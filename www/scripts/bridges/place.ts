import { tellFailure } from '@classic/dialogs/tell-failure';
import { htmlLabel } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { showFailure, showPageWaiting } from '@classic/shell/markup/waiting';
import { byId, one } from '@classic/shell/nodes';
import { Owner, ownerOf, removeNode } from '@classic/shell/owner';
import { noteAsk } from '@/lib/navigation/leaving';
import { coverPage } from '@/lib/navigation/steps';
import { mainChannel, uiChannel } from '@/message-channels';
import InputGuard from '@/ui/core/input-guard';
import { whenStarted } from './front-end';

/** Beside the target, in the place of its content, or before it; "over" hides that content meanwhile. */
export type Where = 'after' | 'before' | 'replace' | 'prepend' | 'append' | 'over';

/** How something shows: between the page's elements, over all below the band, or in a dialog of its own. */
export type Setting = 'inline' | 'full' | 'dialog';

/** The band at the top of the page, after which dialogs and full screens get their elements. */
export const band = () =>
  one('#layout-doc > div') ?? one('body > div') ?? document.body.appendChild(document.createElement('div'));

const places = new WeakMap<Element, Place>();

/** The element that a classic page lends to the front-end. What shows in it ends with it, or with the pane around it. */
export class Place<Shown = unknown> {
  /** The place of that id in the current context. */
  static find(id: string): Place | undefined {
    const node = one(`[data-bridged=${JSON.stringify(id)}]`);
    return node ? places.get(node) : undefined;
  }

  readonly node = document.createElement('div');
  readonly owner: Owner;
  /** Set while the content is on its way. */
  pending?: Promise<Shown>;
  /** What the user does who turns away from it. */
  cancel = () => this.close();

  /** It takes over from whatever has its id. */
  constructor(
    id: string,
    target: Element,
    where: Where,
    private readonly setting: Setting,
  ) {
    const { node } = this;
    Place.find(id)?.close();
    const namesake = byId(id);
    if (!namesake?.contains(target)) removeNode(namesake);
    node.id = node.dataset.bridged = id;
    node.className = `bridged-place bridged-place--${setting}`;
    node.classList.toggle('bridged-place--over', where === 'over');
    places.set(node, this);
    this.owner = ownerOf(node);
    this.owner.onEnd(() => removeNode(node));
    if (where === 'after' || where === 'before') target[where](node);
    else if (where === 'replace') showFragment(target, node);
    else showFragment(target, node, where === 'prepend' || where === 'over' ? 'prepend' : 'append');
  }

  close(): void {
    this.owner.end();
  }

  /**
   * Builds the content once the front-end runs. The answer rejects when the place has gone meanwhile, and after a
   * failure, of which the user has then been told.
   */
  fill(build: () => Promise<Shown>, retry: () => void): Promise<Shown> {
    const wait = new Owner(this.owner.signal);
    if (this.setting !== 'inline') wait.onEnd(showPageWaiting());
    wait.onEnd(() => (this.pending = undefined));
    if (this.setting === 'dialog') {
      noteAsk();
      const leave = () => this.close();
      uiChannel.on('page:left', leave);
      wait.onEnd(() => uiChannel.off('page:left', leave));
    }
    const load = async () => {
      try {
        await whenStarted();
        this.owner.signal.throwIfAborted();
        const shown = await build();
        this.owner.signal.throwIfAborted();
        if (this.setting === 'full') this.cover();
        return shown;
      } catch (error) {
        if (!this.owner.hasEnded) this.fail(error, retry);
        throw error;
      } finally {
        wait.end();
      }
    };
    this.pending = load();
    // Most callers don't look at the answer.
    this.pending.catch(() => {});
    return this.pending;
  }

  private cover(): void {
    const { node } = this;
    const former = document.activeElement;
    node.classList.add('bridged-cover');
    // Some modules have a page that covers panes with nothing in them.
    if (one('.active_context > *')) {
      const goBack = () => InputGuard.leave(node, () => this.cancel());
      // A page of the portal may lie over it, from which "back" leads here first.
      this.owner.onEnd(coverPage({ goBack, element: node }));
    }
    Object.assign(node, { role: 'main', tabIndex: 0 });
    if (!node.contains(former)) node.focus({ preventScroll: true });
    this.owner.onEnd(() => {
      if (document.activeElement === document.body && former instanceof HTMLElement) former.focus();
    });
  }

  private fail(error: unknown, retry: () => void): void {
    if (this.setting === 'inline') {
      console.error(error);
      showFailure(this.node, htmlLabel('bridge_failed'), retry);
    } else {
      this.close();
      tellBridgeFailure(error);
    }
  }
}

/** For what has no place in which it could say so. */
export function tellBridgeFailure(error: unknown): void {
  console.error(error);
  tellFailure(error, htmlLabel('bridge_failed'));
}

mainChannel.reply('texts:load', () =>
  whenStarted().then(
    () => true,
    (error: unknown) => {
      tellBridgeFailure(error);
      return false;
    },
  ),
);
