import { html } from '@/lib/html';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { T } from '@classic/shell/labels';
import { asHtml, createNode, type Markup } from '@classic/shell/markup/fragments';
import { Menu, type MenuItem } from '@classic/shell/menus/menu';
import { whenPresent } from '@classic/shell/nodes';
import { settings } from '@classic/shell/settings';
import { addTabMenu } from '@classic/shell/tabs/menu-tabs';
import type { Tab } from '@classic/shell/tabs/tab';
import { TabView } from '@classic/shell/tabs/tab-view';
import { restoreLastPlace } from './last-place';
import type { Module } from './module';
import { setCurrentModule } from '@classic/page/registry';
import { isBasket, modules, type NavigationRequest, type Section } from '@classic/page/sections';

function itemOf(
  { key, text, separator, disabled, subsections }: Section,
  request: NavigationRequest,
): MenuItem {
  const inner = Object.values(subsections || {}).map((one) =>
    itemOf(one, { ...request, sub_section: one.key }),
  );
  return {
    key,
    text,
    separator,
    disabled,
    onclick: { fn: () => setCurrentModule(request) },
    ...(inner.length > 0 && { submenu: { itemdata: inner } }),
  };
}

/** The last list of documents may be long gone. A place beside it is named in a field of its own. */
function backToDocuments(last: NavigationRequest): NavigationRequest {
  if (isBasket(last)) return last;
  const { section = '', ...request } = last;
  const isList = ['', 'validate', 'init_validate'].includes(section);
  return { ...request, section: 'init_validate', ...(!isList && { linked: section }) };
}

/** The modules as tabs in the page's band, each with the menu of its sections. */
export class ModulesTab extends TabView {
  readonly menuModule = new Menu('modules', null, {
    callerMouseOver: (caller: HTMLElement) => caller.classList.add('callerHover'),
    callerMouseOut: (caller: HTMLElement) => caller.classList.remove('callerHover'),
  });
  private readonly menuOpeners = new Map<Tab, () => void>();

  constructor() {
    super('modulesQIVVIEW');
    this.panels.remove();
    const { signal } = this.owner;
    hub.listen(
      ClassicEvents.ON_MODULE_CHANGED,
      () => this.setCurrentTabInView(settings.publicCurrentModule),
      signal,
    );
    hub.listen(ClassicEvents.ON_QIV_BANDEAU_SIZE_CHANGED, () => this.resize(), signal);
    whenPresent(`#${this.anchor}`, () => this.initTabs(), signal);
  }

  initTabs(): void {
    this.strip.labels.setAttribute('aria-label', T('main_modules'));
    for (const key of Object.keys(modules)) this.addQivModule(key);
    this.addNavigate();
    this.show();
    restoreLastPlace((request) => (request.mod === 'diff' ? backToDocuments(request) : request));
  }

  addQivModule(key: string): void {
    const module = modules[key]!;
    const tab = this.addQivTab(key, module.text, module.disabletab);
    if (key === 'space') {
      tab.node.classList.add('qivTabHome');
      tab.labelNode.append(
        createNode(html`<span aria-hidden="true"><i class="zelk-icon icon-view-dashboard"></i></span>`),
      );
    }
    if (Object.keys(module.sections).length === 0 || module.disabletab) return;
    this.menuOpeners.set(
      tab,
      addTabMenu(tab, this.menuModule, () => this.createMenuForModule(module, tab.node)),
    );
  }

  addQivTab(key: string, label: Markup, disabled = false): Tab {
    const text = html`<span class="module" id="module${key}" name="${key}">${asHtml(label)}</span>`;
    return this.addTab({ label: text, idTab: key, disabled });
  }

  createMenuForModule({ key, sections }: Module, caller: HTMLElement): void {
    this.menuModule.clear();
    this.menuModule.addItems(
      Object.values(sections).map((one) => itemOf(one, { mod: key, section: one.key })),
    );
    this.menuModule.setCaller(caller);
  }

  /** Marks a module's tab, without any request. */
  setCurrentTabInView(key = ''): void {
    const index = this.getIndexFromIdArea(key);
    this.setCurrentTab(index < 0 ? this.getIndexFromIdArea('admin') : index);
  }

  protected onClickTab(tab: Tab): void {
    const key = String(tab.get('idTab'));
    if (modules[key]?.noclick) return this.menuOpeners.get(tab)?.();
    this.menuModule.hide();
    setCurrentModule({ mod: key });
  }

  /** The selected tab follows the module in view, and nothing else. */
  protected selectFirst(): void {}
}
