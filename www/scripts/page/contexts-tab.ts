import { html } from '@/lib/html';
import InputGuard from '@/ui/core/input-guard';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { localization, T, TF } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { Menu } from '@classic/shell/menus/menu';
import { all, whenPresent } from '@classic/shell/nodes';
import { MAIN_CONTEXT, type ContextLook } from './context';
import { pageView } from './page-view';
import { addTabMenu } from '@classic/shell/tabs/menu-tabs';
import type { Tab } from '@classic/shell/tabs/tab';
import { TabView } from '@classic/shell/tabs/tab-view';

/** What the panes hold waits for the user; only views that cover them end, and pages of the portal. */
function leavePanes(go: () => void): void {
  const ending = all('.bridged-cover, .state-view').filter((view) => !view.closest('.dialogQIV'));
  const leave = ending.reduce((next, view) => () => void InputGuard.leave(view, next), go);
  leave();
}

/** The tabs of the page's parallel contexts. */
export class ContextsTab extends TabView {
  private readonly menu = new Menu('contexts');
  private readonly contexts = new Map<Tab, { look: ContextLook; openMenu?: () => void }>();

  constructor() {
    super('contextTab');
    this.panels.remove();
    pageView.hasContextTabs = true;
    const { signal } = this.owner;
    hub.listen(ClassicEvents.ON_CONTEXT_OPENED, (id) => this.addQivContext(pageView.contexts[id]!), signal);
    hub.listen(ClassicEvents.ON_CONTEXT_CHANGED, (_old, id) => this.setCurrentTabInView(id), signal);
    whenPresent(
      `#${this.anchor}`,
      () => {
        this.initTabs();
        this.show();
      },
      signal,
    );
  }

  initTabs(): void {
    this.strip.labels.setAttribute('aria-label', T('main_contexts'));
    this.addQivContext({ id: MAIN_CONTEXT, name: 'contextcurrent', key: 'default' });
    // Holding a key down while pressing isn't for everybody.
    const opener = createNode(
      html`<button type="button" class="mdc-button context-opener" title="${T('main_context_new_hint')}">
        <i class="icon-plus" aria-hidden="true"></i
        ><span class="context-opener__name">${T('main_context_new')}</span>
      </button>`,
    );
    opener.addEventListener('click', () => leavePanes(() => pageView.duplicateContext()));
    this.strip.node.append(opener);
  }

  addQivContext(look: ContextLook): Tab {
    const { id, key = id, name, disabletab } = look;
    const text = name ? (localization.find(name) ?? name) : TF('main_context_number', this.size() + 1);
    const tab = this.addTab({
      label: html`<span class="context" id="context${key}" name="${key}">${text}</span>`,
      idTab: id,
      disabled: disabletab,
    });
    const openMenu = look.sections?.length
      ? addTabMenu(tab, this.menu, () => this.createMenuForContext(look, tab.node))
      : undefined;
    this.contexts.set(tab, { look, openMenu });
    return tab;
  }

  createMenuForContext({ options = [] }: ContextLook, caller: HTMLElement): void {
    this.menu.clear();
    this.menu.addItems(options.map(({ name, separator }) => ({ text: html`${name}`, separator })));
    this.menu.setCaller(caller);
  }

  setCurrentTabInView(contextId: string): void {
    this.setCurrentTab(this.getIndexFromIdArea(contextId));
  }

  getIdAreaFromTab(tab?: Tab): string | -1 {
    const look = tab && this.contexts.get(tab)?.look;
    return look ? (look.key ?? look.id) : -1;
  }

  protected onClickTab(tab: Tab): void {
    const { look, openMenu } = this.contexts.get(tab)!;
    if (look.noclick) openMenu?.();
    else if (look.id !== pageView.getCurrentContextId())
      leavePanes(() => pageView.setCurrentContext(look.id));
  }
}
