/*
 * Turns markup with md-tab elements into a header of labels and a body of panels, and shows one
 * panel at a time. Each rendering completes the markup, registers the tabs and selects one;
 * clicks, keys and calls from outside then all go through select, which updates the labels,
 * underlines the current one, starts the slide and triggers the events. The current tab, one timer
 * for the slide and one interval for the arrows are shared between the methods, and destroying the
 * view stops both.
 */
import { setRendered, type AnyCollection, type AnyModel } from '@/lib/mvc';
import { div, wrapContent } from '@/ui/core/div';
import UIView from '@/ui/UIView/UIView.view';
import { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';

export interface TabGroupOptions {
  /** What the template gets, or a function that answers it. */
  serializeData?: object | (() => object);
  /** Shows arrows where the labels need more room than there is. */
  scrollable?: boolean;
  /**
   * Compared as text; when no tab has this id, the first one is selected.
   */
  selectedTabId?: string | number | null;
  hideHeaderIfSingleTab?: boolean;
}

/**
 * One tab after registering: its label is in the header, its panel in the body, and the content is
 * the wrapper inside the panel that slides.
 */
export interface Tab {
  readonly id: string;
  /** Its element in the header. */
  readonly label: HTMLElement;
  readonly panel: HTMLElement;
  readonly content: HTMLElement;
}

export interface TabChange {
  /**
   * Missing for the first selection after each rendering.
   */
  old?: Tab;
  new: Tab;
}

/** What is heard 500 ms after a change may count on the new tab standing still. */
const SLIDE = 500;
/**
 * In pixels for each tick of 16 ms, so about 750 px a second.
 */
const SCROLL_STEP = 12;

/** How far each key goes through the labels. */
const KEYS: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, Home: -Infinity, End: Infinity };

/**
 * Shared by the groups on the page, so that tabs without an id get different numbers across them.
 */
let unnamed = 0;

/** The element with the attribute, or else the class; a new one at the end when there is none. */
function part(parent: Element, className: string, attribute?: string): HTMLElement {
  const found = parent.querySelector<HTMLElement>(attribute ? `[${attribute}]` : `.${className}`);
  const element = found ?? parent.appendChild(div(className));
  element.classList.add(className);
  if (attribute) element.toggleAttribute(attribute, true);
  return element;
}

/**
 * Tabs, made of markup whose elements with `md-tab` hold a content each. Triggers "select:change" with itself and
 * { old, new }, and "select:change:complete" once the new content has come in.
 */
export default class TabGroup<
  O extends TabGroupOptions = TabGroupOptions,
  M = AnyModel,
  C = AnyCollection,
> extends UIView<O, Record<string, unknown>, M, C> {
  /**
   * These fields are declared only: real ones would be initialised after the base constructor
   * returns, and wipe what was set while it ran.
   */
  declare private tabs: Tab[];
  declare private current?: Tab;
  declare private inkBar: HTMLElement;
  declare private list: HTMLElement;
  declare private arrows: ZELKBtn[];
  declare private resizing: ResizeObserver;
  declare private sliding?: ReturnType<typeof setTimeout>;
  declare private scrolling?: ReturnType<typeof setInterval>;

  preinitialize() {
    this.tabs = [];
    this.arrows = [];
    // An observer also reports when it begins to observe, so the underline and the arrows are
    // drawn without a separate first call.
    this.resizing = new ResizeObserver(() => this.followSize());
  }

  defaultOptions(): Partial<O> {
    return { hideHeaderIfSingleTab: true } as Partial<O>;
  }

  initialize() {
    // Markup that is there already is completed by the first rendering, when those who want to listen do.
    setRendered(this, false);
  }

  serializeData(): object {
    const { serializeData } = this.options;
    return typeof serializeData === 'function' ? (serializeData as () => object)() : (serializeData ?? {});
  }

  onRender() {
    this.completeMarkup();
    // After another rendering the tab that was open wins over the option.
    const wanted = this.current?.id ?? String(this.options.selectedTabId);
    // The tabs are new objects now. Forgetting the old one makes this a first selection, which
    // doesn't slide and is told again.
    this.current = undefined;
    const first = this.tabs.find(({ id }) => id === wanted) ?? this.tabs[0];
    if (first) this.select(first.id);
  }

  onBeforeDestroy() {
    clearTimeout(this.sliding);
    clearInterval(this.scrolling);
    this.resizing.disconnect();
    for (const arrow of this.arrows) arrow.destroy();
  }

  getSelectedTab(): Tab | undefined {
    return this.current;
  }

  /**
   * Does nothing, and triggers nothing, for an unknown id or the tab that is selected already.
   */
  select(id: string | number): void {
    const tab = this.tabs.find((other) => other.id === String(id));
    const old = this.current;
    if (!tab || tab === old) return;
    this.current = tab;
    for (const { label, panel } of this.tabs) {
      const isSelected = label === tab.label;
      label.ariaSelected = String(isSelected);
      // The Tab key stops at the selected label alone; the arrow keys reach the others.
      label.tabIndex = isSelected ? 0 : -1;
      panel.classList.toggle('mat-tab-body-active', isSelected);
    }
    this.showLabel();
    // Before the event, because a listener may select another tab in turn: its slide then replaces
    // this one, instead of being replaced by it.
    this.slide(tab, old);
    this.triggerMethod('select:change', this, { old, new: tab });
  }

  private completeMarkup(): void {
    const { el } = this;
    // Either the view's own element is the group or a direct child is; looking deeper could find a
    // group inside a tab.
    let group = el.matches('[md-tab-group]') ? el : el.querySelector<HTMLElement>(':scope > [md-tab-group]');
    if (!group) {
      group = wrapContent(el, 'mat-tab-group');
      group.toggleAttribute('md-tab-group', true);
    }
    group.classList.add('mat-tab-group');

    let body = group.querySelector<HTMLElement>(':scope > [md-tab-body]');
    const header = group.querySelector<HTMLElement>(':scope > [md-tab-header]') ?? div('');
    header.toggleAttribute('md-tab-header', true);
    header.classList.add('mat-tab-header');
    if (!body) {
      // The child nodes are copied to an array first, since the live list shrinks while they move.
      body = div('', ...[...group.childNodes].filter((node) => node !== header));
      body.toggleAttribute('md-tab-body', true);
      group.append(body);
    }
    body.classList.add('mat-tab-body-wrapper');
    if (!header.isConnected || header.parentElement !== group) group.prepend(header);

    const container = part(header, 'mat-tab-label-container');
    container.classList.add('row', 'no-wrap', 'items-center');
    this.list = part(container, 'mat-tab-list');
    this.list.classList.add('col');
    if (this.options.scrollable) this.addArrows(container);
    const labels = part(this.list, 'mat-tab-labels');
    labels.role = 'tablist';
    this.inkBar = part(this.list, 'mat-ink-bar', 'md-ink-bar');
    this.inkBar.hidden = true;

    // A tab may hold another group.
    const panels = [...body.querySelectorAll<HTMLElement>('[md-tab]')];
    // The nearest body or group around a panel must be this body. That leaves out the tabs of an
    // inner group, whether its markup is completed yet or not.
    this.tabs = panels
      .filter((panel) => panel.closest('[md-tab-body], [md-tab-group]') === body)
      .map((panel) => this.register(panel, labels));
    header.hidden = Boolean(this.options.hideHeaderIfSingleTab) && this.tabs.length < 2;
    // Lets go of the elements of an earlier rendering.
    this.resizing.disconnect();
    this.resizing.observe(labels);
    this.resizing.observe(this.list);
  }

  /**
   * Takes the label from the header if an earlier rendering put it there, else from the panel,
   * else makes one of the label attribute or the id. Writing the id on both panel and label is
   * what lets the next rendering find the pair again.
   */
  private register(panel: HTMLElement, labels: HTMLElement): Tab {
    const id = panel.getAttribute('md-tab-id') || String(++unnamed);
    panel.setAttribute('md-tab-id', id);
    panel.classList.add('mat-tab-body');

    const isLabel = (element: Element) => element.getAttribute('md-tab-id') === id;
    let label =
      [...labels.querySelectorAll<HTMLElement>('[md-tab-label]')].find(isLabel) ??
      panel.querySelector<HTMLElement>('[md-tab-label]:not(:scope [md-tab] *)');
    if (!label) {
      label = div('', panel.getAttribute('label') || id);
      label.toggleAttribute('md-tab-label', true);
      panel.removeAttribute('label');
    }
    if (label.parentElement !== labels) labels.append(label);
    label.setAttribute('md-tab-id', id);
    label.classList.add('mat-tab-label');
    if (!label.querySelector(':scope > .mat-tab-label-text')) {
      wrapContent(label, 'mat-tab-label-text');
      label.prepend(...label.querySelectorAll('.icon'));
    }

    // The label has left the panel by now, so the wrapper holds the content alone.
    const content = wrapContent(panel, 'mat-tab-body-content');
    label.role = 'tab';
    // The view's cid keeps equal tab ids in two groups from giving equal element ids.
    label.id ||= `${this.cid}-label-${id}`;
    panel.role = 'tabpanel';
    panel.setAttribute('aria-labelledby', label.id);
    // Assigned as properties, so registering the same label again replaces the handlers and
    // doesn't add to them.
    label.onclick = () => this.select(id);
    label.onkeydown = (event) => this.pressKey(event);
    return { id, label, panel, content };
  }

  private pressKey(event: KeyboardEvent): void {
    const distance = KEYS[event.key];
    if (distance === undefined) return;
    event.preventDefault();
    const last = this.tabs.length - 1;
    const index = this.tabs.indexOf(this.current!) + distance;
    // Keeps the index within the tabs: with three of them, End gives Infinity and so 2, Home gives
    // -Infinity and so 0.
    const next = this.tabs[Math.max(0, Math.min(index, last))]!;
    this.select(next.id);
    next.label.focus();
  }

  /** The first content is simply there; each other one comes from its side and pushes the old one out. */
  private slide(tab: Tab, old?: Tab): void {
    // A change during a slide cancels the end of the one before, so its "select:change:complete"
    // isn't told.
    clearTimeout(this.sliding);
    const move = ({ content }: Tab, transform: string, slides: boolean) => {
      content.classList.toggle('mat-tab-body-content-transition', slides);
      content.style.transform = transform;
    };
    if (old) {
      const isForward = this.tabs.indexOf(old) < this.tabs.indexOf(tab);
      // Puts the new content at its starting side without a transition. From the first tab to the
      // third it waits at 100% and the old one leaves to -100%; on the way back the signs are
      // swapped.
      move(tab, `translateX(${isForward ? '' : '-'}100%)`, false);
      // Reading the layout lets the next change begin from there.
      if (tab.content.offsetWidth >= 0) move(old, `translateX(${isForward ? '-' : ''}100%)`, true);
    }
    move(tab, '', Boolean(old));
    this.sliding = setTimeout(
      () => this.triggerMethod('select:change:complete', this, { old, new: tab }),
      SLIDE,
    );
  }

  /** Underlines the selected label, where it can be seen. */
  private showLabel(): void {
    const { inkBar, list } = this;
    const { offsetLeft: left, offsetWidth: width } = this.current!.label;
    inkBar.style.left = `${left}px`;
    inkBar.style.width = `${width}px`;
    inkBar.hidden = false;
    const isCut = left < list.scrollLeft || left + width > list.scrollLeft + list.clientWidth;
    // Centres a label that is cut off: one at 120 px and 40 px wide, in a list of 100 px, gives
    // 120 - 30 = 90, which leaves 30 px on either side.
    if (isCut) list.scrollLeft = left - (list.clientWidth - width) / 2;
  }

  private addArrows(container: HTMLElement): void {
    this.list.classList.add('scroll-y', 'hide-scrollbar');
    for (const arrow of this.arrows) arrow.destroy();
    this.arrows = [-1, 1].map((direction) => {
      const icon = direction < 0 ? 'angle-left' : 'angle-right';
      const arrow = new ZELKBtn({ className: 'hidden', icon, round: true, dense: true, flat: true }).render();
      // The keyboard goes through the labels themselves.
      arrow.el.ariaHidden = 'true';
      arrow.el.tabIndex = -1;
      arrow.on('mousedown touchstart', () => {
        // A touch can be followed by a mousedown; without this the first interval would be lost
        // and never stop.
        clearInterval(this.scrolling);
        this.scrolling = setInterval(() => this.list.scrollBy(direction * SCROLL_STEP, 0), 16);
      });
      arrow.on('mouseup touchend mouseleave', () => clearInterval(this.scrolling));
      return arrow;
    });
    container.prepend(this.arrows[0]!.el);
    container.append(this.arrows[1]!.el);
    this.list.addEventListener('scroll', () => this.drawArrows());
  }

  private followSize(): void {
    // A group without tabs has no label to underline.
    if (this.current) this.showLabel();
    this.drawArrows();
  }

  private drawArrows(): void {
    const { scrollLeft, scrollWidth, clientWidth } = this.list;
    // With 130 px of labels in 100 px this is 30. The end counts as reached from 29 on, because
    // scroll positions can be fractions that stop just short of it.
    const room = scrollWidth - clientWidth;
    // An arrow that has done its work is switched off, and then doesn't hear that it is let go.
    if (scrollLeft <= 0 || scrollLeft >= room - 1) clearInterval(this.scrolling);
    for (const [index, arrow] of this.arrows.entries()) {
      arrow.el.classList.toggle('hidden', room <= 0);
      arrow.setProp('disable', index === 0 ? scrollLeft <= 0 : scrollLeft >= room - 1);
    }
  }
}
