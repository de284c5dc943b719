import { html } from '@/lib/html';
import { trapFocus } from '@/ui/core/focus';
import { openLayer } from '@/ui/core/layers';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { T } from '@classic/shell/labels';
import { asHtml, createNode } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { Owner } from '@classic/shell/owner';
import { restoreLastPlace } from './last-place';
import { setCurrentModule } from '@classic/page/registry';
import { modules, resolvePublicModule, type NavigationRequest, type Section } from '@classic/page/sections';

/** The site map: all modules with their sections in one panel. Its style lays the blocks out in columns. */
export class ModulesMap {
  currentMod = 'space';
  readonly opener = createNode(
    html`<button type="button" class="sitemapOpener mdc-button" aria-haspopup="dialog">
      <i class="zelk-icon icon-th" aria-hidden="true"></i>${T('main_sitemap')}
    </button>`,
  );
  readonly shadow = createNode(html`<div class="sitemapShadow" hidden></div>`);
  readonly container = createNode(
    html`<div
      id="qivSitemap"
      class="sitemap"
      role="dialog"
      aria-modal="true"
      aria-label="${T('main_sitemap')}"
      tabindex="-1"
      hidden
    ></div>`,
  );
  private readonly blocks = createNode(html`<div class="sitemap__blocks"></div>`);
  private shown?: Owner;

  /** The button that opens it goes into `area`. */
  constructor(readonly area?: HTMLElement | null) {
    this.build();
    hub.listen(ClassicEvents.ON_MODULE_CHANGED, (_old, key) =>
      this.setCurrentModInView(resolvePublicModule(key)),
    );
    this.getContext();
  }

  build(): void {
    this.buildContainer();
    this.addModules();
  }

  buildContainer(): void {
    const root = byId('w_content') ?? document.body;
    (this.area ?? root).append(this.opener);
    this.container.append(this.blocks);
    root.append(this.shadow, this.container);
    this.opener.addEventListener('click', () => this.display());
    for (const part of [this.shadow, this.container]) part.addEventListener('click', () => this.hide());
  }

  /** The administration comes last: its block is the largest. */
  addModules(): void {
    const keys = Object.keys(modules).toSorted(
      (one, other) => Number(one === 'admin') - Number(other === 'admin'),
    );
    for (const key of keys) this.addModule(key);
  }

  addModule(key: string): void {
    const { text, noclick, disabletab } = modules[key]!;
    const block = createNode(
      html`<div class="sitemapBlock"><div id="module${key}" class="sitemapBlockHeader"></div></div>`,
    );
    const name = createNode(html`<span>${asHtml(text)}</span>`);
    block.firstElementChild!.append(
      noclick || disabletab ? name : this.createLink(name, '', () => this.clickAction(key)),
    );
    const lines = this.fillModule(key);
    if (lines.hasChildNodes()) block.append(lines);
    this.blocks.append(block);
  }

  fillModule(key: string): HTMLElement {
    const list = createNode(html`<ul id="${key}" class="sitemapBlockContent"></ul>`);
    for (const section of Object.values(modules[key]!.sections)) {
      const line = list.appendChild(this.addLine(key, section, false, 'sitemapLine', 'sitemapItem'));
      const inner = key === 'admin' ? Object.values(section.subsections || {}) : [];
      if (inner.length > 0) {
        const lines = inner.map((one) => this.addLine(key, section, one, 'sitemapSubLine', 'sitemapSubItem'));
        line.appendChild(document.createElement('ul')).append(...lines);
      }
      if (section.separator) list.append(this.addSeparator());
    }
    return list;
  }

  addLine(
    key: string,
    section: Section,
    subsection: Section | false,
    lineClass: string,
    itemClass: string,
  ): HTMLElement {
    const place = subsection || section;
    const line = createNode(html`<li id="${place.key}" class="${lineClass}"></li>`);
    const name = createNode(html`<span>${asHtml(place.text)}</span>`);
    const open = () => this.clickAction(key, section.key, subsection && subsection.key);
    line.append(place.disabled ? name : this.createLink(name, itemClass, open));
    return line;
  }

  addSeparator(): HTMLElement {
    return createNode(html`<li class="sitemapSeparator" aria-hidden="true"></li>`);
  }

  display(): void {
    if (this.shown) return;
    const shown = (this.shown = new Owner());
    this.shadow.hidden = this.container.hidden = false;
    const start = () => this.container.querySelector<HTMLElement>('.sitemapCurrent a') ?? this.container;
    const trap = trapFocus(this.container, start).activate();
    shown.onEnd(openLayer({ element: this.container, onEscape: () => this.hide(), coversPage: true }));
    shown.onEnd(() => trap.deactivate());
  }

  hide(): void {
    this.shadow.hidden = this.container.hidden = true;
    this.shown?.end();
    this.shown = undefined;
  }

  clickAction(mod: string, section?: string | false, subsection?: string | false): void {
    this.hide();
    this.setCurrentModule({
      mod,
      ...(section && { section }),
      ...(subsection && { sub_section: subsection }),
    });
  }

  setCurrentModule(request: NavigationRequest, initial = false): void {
    setCurrentModule(request, initial);
  }

  setCurrentModInView(key: string): void {
    if (key === 'tools') return;
    this.currentMod = key;
    for (const header of this.container.querySelectorAll('.sitemapBlockHeader')) {
      header.classList.toggle('sitemapCurrent', header.id === `module${key}`);
    }
  }

  getContext(): void {
    restoreLastPlace();
  }

  private createLink(name: HTMLElement, className: string, open: () => void): HTMLElement {
    const link = createNode(html`<a href="#" class="${className}"></a>`);
    link.append(name);
    link.addEventListener('click', (event) => {
      event.preventDefault();
      open();
    });
    return link;
  }
}
