import { Qiv } from '@classic/page/controller';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { byId } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import type { Id } from '@/lib/mvc';
import { isShown, setShown } from './elements';

export type ViewMode = 'read' | 'original' | 'edit';

declare module '@classic/shell/events' {
  interface ClassicPayloads {
    /** A document's fragment is ready to be shown, in that mode. */
    [ClassicEvents.ON_DISPLAYED_SWITCH_VIEW]: [id: Id, mode: ViewMode];
  }
}

declare module '@classic/page/controller' {
  interface Controller {
    [name: `switcher_${string}`]: ViewSwitcher | undefined;
  }
}

/** Its buttons are named by their mode and the document's id. */
export const switcherOf = (id: Id) => Qiv[`switcher_view_${id}`];

/** Its buttons are named by their property tab and the document's id. */
export const infoSwitcherOf = (id: Id) => Qiv[`switcher_info_view_${id}`];

/** Buttons that the server drew, of which one is selected. The page keeps it on `Qiv`, under its element's id. */
export class ViewSwitcher {
  private readonly buttons = new Map<string, HTMLElement>();

  /** `actions` holds what each button does, by its id; the first ones are preferred. */
  constructor(
    name: `switcher_${string}`,
    private readonly actions: Record<string, () => unknown>,
  ) {
    const node = byId(name);
    if (!node) return;
    for (const id of Object.keys(actions)) {
      const button = [...node.querySelectorAll('button')].find((other) => other.id === id);
      if (!button) continue;
      this.buttons.set(id, button);
      button.addEventListener('click', () => this.checkStateById(id) || this.changeSelectById(id));
    }
    const owner = ownerOf(node);
    // Another context may show the same document, under the same name.
    hub.listen(
      ClassicEvents.ON_CONTEXT_CHANGED,
      () => byId(name) === node && (Qiv[name] = this),
      owner.signal,
    );
    owner.onEnd(() => Qiv[name] === this && delete Qiv[name]);
  }

  /** Tells the page that the document can be shown. */
  display(id: Id, mode: ViewMode): void {
    hub.fire(ClassicEvents.ON_DISPLAYED_SWITCH_VIEW, id, mode);
  }

  isButton(id: string): boolean {
    return this.buttons.has(id);
  }

  isVisible(id: string): boolean {
    const button = this.buttons.get(id);
    return button !== undefined && isShown(button);
  }

  showButton(id: string, visible: boolean): void {
    setShown(this.buttons.get(id), visible);
  }

  checkStateById(id: string): boolean {
    return this.buttons.get(id)?.getAttribute('aria-pressed') === 'true';
  }

  /** Selects a button, and does what it stands for. */
  changeSelectById(id: string): void {
    this.selectById(id, true);
  }

  /** `silent` only brings the buttons in line with what is shown already. */
  selectById(id: string, state: boolean, silent = false): void {
    if (!this.isButton(id)) return;
    for (const [other, button] of this.buttons) {
      if (state || other === id) button.setAttribute('aria-pressed', String(state && other === id));
    }
    if (state && !silent) this.actions[id]!();
  }

  /** Leaves a mode for another one, unless another one is selected. */
  selectFirstAvailableMode(leaving: string): void {
    const others = [...this.buttons.keys()].filter((id) => id !== leaving && this.isVisible(id));
    if (others[0] && !others.some((id) => this.checkStateById(id))) this.changeSelectById(others[0]);
  }
}
