/*
 * Keeps a strip of tabs in step with the contexts of the page view. Hub events add a tab for each
 * opened context and mark the current one; presses go the other way, through leaveView to the page
 * view, whose event then moves the mark. The main context gets its tab from initTabs, once the
 * strip's anchor is in the page. A map from tab to look ties the two sides together.
 */
import { html } from '@/lib/html';
import { leaveView } from '@/lib/navigation/leaving';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { localization, T, TF } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { Menu } from '@classic/shell/menus/menu';
import { whenPresent } from '@classic/shell/nodes';
import { MAIN_CONTEXT, type ContextLook } from './context';
import { pageView } from './page-view';
import { addTabMenu } from '@classic/shell/tabs/menu-tabs';
import type { Tab } from '@classic/shell/tabs/tab';
import { TabView } from '@classic/shell/tabs/tab-view';

/** The tabs of the page's parallel contexts. */
export class ContextsTab extends TabView {
  /**
   * One menu serves all tabs, so it is filled anew for the tab that opens it.
   */
  private readonly menu = new Menu('contexts');
  private readonly contexts = new Map<Tab, { look: ContextLook; openMenu?: () => void }>();

  constructor() {
    super('contextTab');
    // The contexts have panes of their own, so the panels of a tab view have no use here.
    this.panels.remove();
    pageView.hasContextTabs = true;
    // Both listeners and the wait for the anchor end with this view's owner.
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
    // A new context changes what is in view, so it goes through leaveView as a press on a tab
    // does.
    opener.addEventListener('click', () => leaveView(() => pageView.duplicateContext()));
    this.strip.node.append(opener);
  }

  /**
   * The key defaults to the id. The main context has the id main and the key default, so its label
   * becomes contextdefault while data-context stays main. A name without a label is shown as it
   * stands; without a name the tab gets a number, counted before it is added, hence the + 1.
   */
  addQivContext(look: ContextLook): Tab {
    const { id, key = id, name, disabletab } = look;
    const text = name ? (localization.find(name) ?? name) : TF('main_context_number', this.size() + 1);
    const tab = this.addTab({
      label: html`<span class="context" id="context${key}" name="${key}" data-context="${id}">${text}</span>`,
      idTab: id,
      disabled: disabletab,
    });
    // Without sections there is no opener, and a press on a noclick tab then does nothing.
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

  /**
   * Answers the key before the id, so default for the main context, and -1 for no tab or one that
   * the map doesn't hold.
   */
  getIdAreaFromTab(tab?: Tab): string | -1 {
    const look = tab && this.contexts.get(tab)?.look;
    return look ? (look.key ?? look.id) : -1;
  }

  /**
   * The current tab is left alone, so pressing it neither asks anything nor reloads.
   */
  protected onClickTab(tab: Tab): void {
    const { look, openMenu } = this.contexts.get(tab)!;
    if (look.noclick) openMenu?.();
    else if (look.id !== pageView.getCurrentContextId()) leaveView(() => pageView.setCurrentContext(look.id));
  }
}
