import { dialogManager } from '@classic/dialogs/dialog-manager';
import { showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { Qiv } from '@classic/page/controller';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { ask, change, type Actions } from '@classic/shell/io/ask';
import { isAskedFrom } from '@classic/shell/io/transport';
import { htmlLabel, T } from '@classic/shell/labels';
import { asHtml, createNode, showFragment } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { whenPresent, type NodeOrSelector } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { getModuleRight } from '@classic/shell/settings';
import { Consts } from '@/consts';
import { colon } from '@/lib/helpers/formats';
import { cleanHtml, html, textOf } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import DialogLife from '@/ui/core/dialog-life';
import { holdFor } from '@/ui/core/hold';
import InputGuard, { noteInput } from '@/ui/core/input-guard';
import { offerTyped } from '@/ui/core/typed-parts';
import { canBeChosen, isBookmark, itemsIn, markChosen, turnIntoBouquet } from './bouquets-list';

declare module '@classic/page/controller' {
  interface Controller {
    /** The bouquet pickers by their ids, through which the server's markup reaches them. */
    bouquets_inputs?: Record<string, BouquetsInput>;
  }
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'bouquets.checkSelection': { fields: { bouquet_ids: string }; payload: { selection?: Id[] } };
    'bouquets.getInputSearch': { fields: { prefix: string; jsaction: string } };
    'bouquets.updateForm': { fields: { id: Id } };
    'bouquets.create_bouquet': { fields: { id: Id } };
    'sources.SimpleSourceForm': { fields: { id: Id } };
  }
}

const MAIN = 'configuration_item_bouquets';
const FOLDED = 'can-be-collapsed';

/** Chooses bouquets of sources for a form. The server's scripts make it, set its fields and call `build`. */
export class BouquetsInput {
  title = '';
  /** The names of the chosen bouquets by their ids. */
  selection: Record<string, string> = {};
  /** No heading and no tabs. */
  minimal_mode = false;
  restrict_mode_source: string[] = [];
  /** What is created is a community's bouquet, not a source. */
  isCommunity = false;
  /** The kind of the widget whose form it is in. */
  widget_type: string | false = false;
  show_sources = true;
  show_bouquets = true;
  add_sources = getModuleRight('sources', 'add');
  add_bouquets = getModuleRight('bouquets', 'add');
  /** The most that can be chosen; 0 for any number. */
  max_query_favorites = 0;
  other_params = '';
  editable = true;
  canCollapse = false;
  anchor?: NodeOrSelector;
  node?: HTMLElement;
  /** A record would sort its ids by number. */
  private order: string[] = [];
  /** What is typed for a new one, where no dialog guards it. */
  private draft?: InputGuard;
  /** How many were created here. */
  private created = 0;

  constructor(
    public id = 'bouquets-input',
    public name = 'bouquets-input',
  ) {
    this.enter();
  }

  /** From now on, the server's markup means this one by the id. */
  private enter(): void {
    (Qiv.bouquets_inputs ??= {})[this.id] = this;
  }

  get collapseClass(): string {
    return this.canCollapse ? FOLDED : '';
  }

  // Drawing

  build(anchor: NodeOrSelector): void {
    this.anchor = anchor;
    whenPresent(anchor, (node) => {
      this.node = node;
      // Another context may show the same form, whose picker has the same id.
      hub.listen(
        ClassicEvents.ON_CONTEXT_CHANGED,
        () => node.closest('.active_context') && this.enter(),
        ownerOf(node).signal,
      );
      node.classList.add('bouquets-input');
      if (!this.canCollapse && !this.minimal_mode) node.append(this.buildTitle());
      node.append(
        createNode(html`<div id="bouquets_input_selection_${this.id}" class="bouquets-input__choice"></div>`),
      );
      this.buildSelection();
      if (this.editable) this.buildEditor(node);
    });
  }

  buildTitle(): HTMLElement {
    return createNode(html`<div class="bouquets-input__title">${asHtml(this.title)}</div>`);
  }

  buildSelection(): void {
    const area = this.part('bouquets_input_selection_');
    if (!area) return;
    const row = createNode(html`<div id="div_bouquet_selection_${this.id}" class="bouquet_selection"></div>`);
    row.append(...this.getIds().map((id) => this.createBouquetNode(id, this.selection[id]!)));
    area.replaceChildren(row);
    if (this.editable)
      area.append(textButton('mdc-button delete_selection', T('deselect_all'), () => this.deleteAll()));
    this.showChoice();
  }

  createBouquetNode(bouquetId: Id, name: string, isNew = false): HTMLElement {
    const remove = html`<button
      type="button"
      class="button_minus_9"
      title="${T('diff_delete_bouquet')}"
      aria-label="${T('diff_delete_bouquet')}${colon()}${name}"
    >
      <i class="icon-close" aria-hidden="true"></i>
    </button>`;
    const chip = createNode(
      html`<span id="bouquet_ext_${bouquetId}" class="bouquets-input__chip">
        ${this.editable && remove}<span>${name}</span>
        ${isNew && html`<span class="short_new_add">${T('short_new_add')}</span>`}
      </span>`,
    );
    chip.querySelector('button')?.addEventListener('click', () => {
      const neighbour = (chip.nextElementSibling ?? chip.previousElementSibling)?.querySelector('button');
      this.deleteBouquet(bouquetId);
      (neighbour ?? this.node?.querySelector<HTMLElement>('.delete_selection'))?.focus();
    });
    return chip;
  }

  buildSelector(): HTMLElement {
    const selector = createNode(html`<div class="bouquets-input__tabs"></div>`);
    const tab = (value: string, label: string) => {
      const button: HTMLButtonElement = textButton('', label, () => this.changeBouquetRadioDiv(button));
      return Object.assign(button, { value });
    };
    selector.append(tab('search', T('my_search_sources')));
    const fitsWidget = !this.widget_type || this.widget_type === Consts.WIDGET_TYPE_COMMUNITY;
    if (this.restrict_mode_source[0] !== 'talk' && this.add_sources && this.add_bouquets && fitsWidget)
      selector.append(
        createNode(html`<span aria-hidden="true">|</span>`),
        tab('create', T('my_create_sources')),
      );
    markTabs(selector, 'search');
    return selector;
  }

  buildHidden(): HTMLInputElement {
    return createNode(
      html`<input type="hidden" name="_CF_${this.name}" value="${this.getSelectionAsString()}" />`,
    );
  }

  buildSearch(): void {
    const picker = this.inScripts();
    this.fill(this.part('config_bouquets_search_'), 'bouquets.getInputSearch', {
      query: '',
      with_bk: Number(this.show_sources),
      with_bq: Number(this.show_bouquets),
      bouquet_ids: this.getSelectionAsString(),
      prefix: this.id,
      name: this.name,
      jsaction: `${picker}.onClickBouquetList`,
      jsaction_search: `bouquet_ids=${picker}.getBouquetInputHidden();`,
      restrict_source_mode: this.restrict_mode_source.join(','),
    });
  }

  /** Its form is asked for when it first shows. */
  buildCreate(container: HTMLElement): void {
    const area = createNode(
      html`<div id="config_bouquets_create_${this.id}" class="update_bouquet_listchoice" hidden></div>`,
    );
    container.append(area);
    ownerOf(container).onEnd(offerTyped({ element: area, take: () => this.takeTyped(area) }));
    area.addEventListener('keydown', (event) => {
      if (event.key !== 'Enter' || event.isComposing || !(event.target as Element).matches('input')) return;
      event.preventDefault();
      createButton(area)?.click();
    });
    // The server's script sends the form: a second press would create the same again.
    area.addEventListener('click', () => {
      if (isAskedFrom(area)) void holdFor(whenAnswered(area), [area]);
    });
    if (InputGuard.elementAround(this.node!)) return;
    const draft = (this.draft = new InputGuard(area));
    ownerOf(container).onEnd(() => draft.destroy());
  }

  changeBouquetRadioDiv(tab: HTMLButtonElement): void {
    const [search, create] = [this.part('config_bouquets_search_'), this.part('config_bouquets_create_')];
    if (!search || !create) return;
    markTabs(tab.parentElement!, tab.value);
    search.hidden = tab.value === 'create';
    create.hidden = !search.hidden;
    dialogManager.resizeActive();
    if (create.hidden || create.hasChildNodes()) return;
    const form = { id: 0, canAdd: 1, canEdit: 1 };
    if (!this.isCommunity)
      return this.fill(create, 'sources.SimpleSourceForm', { ...form, canDelete: 0, packaged: 1 });
    const look = { canDelete: 1, fullscreen: 1, community: 1, showButton: 1, onSuccess: '' };
    this.fill(create, 'bouquets.updateForm', { ...form, ...look, otherParams: `${this.id},${this.name}` });
  }

  toggleCollapseBouquets(): void {
    const block = this.node?.querySelector<HTMLElement>(`.${FOLDED}`);
    if (!block) return;
    block.hidden = !block.hidden;
    this.node!.querySelector('.coll_link')!.setAttribute('aria-expanded', String(!block.hidden));
    dialogManager.resizeActive();
  }

  // The choice

  getHidden(): HTMLInputElement | undefined {
    return [...(this.node?.querySelectorAll('input') ?? [])].find(({ name }) => name === `_CF_${this.name}`);
  }

  getBouquetInputHidden(): string {
    return this.getHidden()?.value ?? '';
  }

  getSelectionAsString(): string {
    return this.getIds().join(',');
  }

  addBouquetInputHidden(bouquetId: Id): void {
    this.setHidden([...this.getBouquetInputHidden().split(','), String(bouquetId)]);
  }

  deleteBouquetInputHidden(bouquetId: Id): void {
    this.setHidden(
      this.getBouquetInputHidden()
        .split(',')
        .filter((id) => id !== String(bouquetId)),
    );
  }

  /** Without a name, that of the list's item is taken. */
  addBouquet(bouquetId: Id, name?: string): void {
    const id = String(bouquetId);
    if (Object.hasOwn(this.selection, id)) return this.showChoice();
    const text = name ? textOf(name) : itemsIn(this.node, id)[0]?.textContent.trim();
    if (!text) return;
    this.order = [...this.getIds(), id];
    this.selection[id] = text;
    this.part('div_bouquet_selection_')?.append(this.createBouquetNode(id, text, true));
    this.addBouquetInputHidden(id);
    noteInput(this.node!);
    this.showChoice();
  }

  deleteBouquet(bouquetId: Id): boolean {
    delete this.selection[bouquetId];
    if (!this.node?.querySelector(`.${MAIN}`)) return false;
    this.part('bouquet_ext_', bouquetId)?.remove();
    this.deleteBouquetInputHidden(bouquetId);
    noteInput(this.node);
    this.showChoice();
    return true;
  }

  deleteAll(): void {
    for (const id of this.getIds()) this.deleteBouquet(id);
  }

  /** Keeps, of what is chosen, what the server still allows. */
  async checkSelection(): Promise<void> {
    const asked = this.getIds();
    try {
      const restrict_source_mode = this.restrict_mode_source.join(',');
      const { YUIParam } = await ask('bouquets.checkSelection', {
        bouquet_ids: asked.join(','),
        restrict_source_mode,
      });
      // An answer without the list says nothing, and neither does any about what was chosen meanwhile.
      const usable = YUIParam.selection ? Object.values(YUIParam.selection).map(String) : asked;
      for (const id of asked) if (!usable.includes(id)) delete this.selection[id];
      this.buildSelection();
      this.setHidden(this.getIds());
    } catch (error) {
      tellFailure(error);
    }
  }

  /** False when no more can be chosen. */
  onClickBouquetList(bouquetId: Id, item: HTMLElement): boolean {
    if (!canBeChosen(item)) this.deleteBouquet(bouquetId);
    else if (!this.hasRoom()) return false;
    else if (isBookmark(item)) void this.chooseBookmark(bouquetId, item);
    else this.addBouquet(bouquetId);
    dialogManager.resizeActive();
    return true;
  }

  /** Has a favourite source made a bouquet, which its item stands for from then on. */
  async createBouquetFromBookmark(
    bookmarkId: Id,
    item: HTMLElement,
    onFailure: (error: unknown) => void = console.warn,
  ): Promise<string | false> {
    const answer = await change('bouquets.create_bouquet', { id: bookmarkId }).catch(onFailure);
    const id = String(answer?.html ?? '').trim();
    if (!/^\d+$/.test(id)) return false;
    turnIntoBouquet(item, String(bookmarkId), id);
    item.title = T('my_favorite_source');
    // oxlint-disable-next-line unicorn/prefer-add-event-listener -- it takes the place of the server's handler
    item.onclick = () => this.onClickBouquetList(id, item);
    return id;
  }

  /** The server's form has made a bouquet: it is chosen, and the list is asked for again. */
  onNewSmartBouquet(bouquetId: Id, element: HTMLElement, message: string, name: string): boolean {
    if (!element.closest(`.${MAIN}`)) return false;
    this.created += 1;
    // The server's form may leave them filled in.
    for (const field of typedIn(element.closest('.update_bouquet_listchoice')))
      field.defaultValue = field.value;
    this.draft?.noteSave();
    const info = element.closest('div')?.parentElement?.querySelector(`.${MAIN}_info`);
    const withSources = Boolean(this.part('bouquet_bk_list_action_'));
    if (!withSources && !this.part('bouquet_list_action_')) return true;
    // First, so that the new list marks it.
    this.addBouquet(bouquetId, name);
    window.bouquetsListSearch?.(
      this.id,
      withSources,
      true,
      '',
      '0',
      `${this.inScripts()}.onClickBouquetList`,
      this.other_params,
      '',
      this.name,
    );
    if (info) showFragment(info, cleanHtml(message));
    return Boolean(info);
  }

  private buildEditor(node: HTMLElement): void {
    const main = createNode(
      html`<div class="${MAIN}">
        <div id="config_bouquets_search_${this.id}" class="update_bouquet_listchoice"></div>
      </div>`,
    );
    if (this.add_sources) this.buildCreate(main);
    if (this.canCollapse) {
      const link = textButton('mdc-button coll_link', T('coll_scenario_show_bookmarks'), () =>
        this.toggleCollapseBouquets(),
      );
      const block = createNode(html`<div class="${FOLDED}" hidden></div>`);
      link.setAttribute('aria-expanded', 'false');
      block.append(main, this.buildHidden());
      node.append(link, block);
    } else node.append(this.minimal_mode ? '' : this.buildSelector(), main, this.buildHidden());
    this.buildSearch();
  }

  /** Whoever saves the form means the new one that he has typed, too. */
  private takeTyped(area: HTMLElement): Promise<boolean> | undefined {
    const [typed] = typedIn(area);
    return typed || isAskedFrom(area) ? this.createTyped(area, typed) : undefined;
  }

  private async createTyped(area: HTMLElement, typed?: HTMLElement): Promise<boolean> {
    const { created } = this;
    const button = createButton(area);
    if (!isAskedFrom(area)) {
      // Whoever has gone back to the list may not want it any more.
      if (area.hidden || !button) {
        const tab = this.node!.querySelector<HTMLButtonElement>('.bouquets-input__tabs [value="create"]');
        if (tab) this.changeBouquetRadioDiv(tab);
        DialogLife.around(area)?.refuse(T('bouquet_not_created'), typed);
        return false;
      }
      button.click();
    }
    await whenAnswered(area);
    return this.created > created;
  }

  /** How the server's markup names this picker. */
  private inScripts(): string {
    return `Qiv.bouquets_inputs['${this.id.replace(/['\\]/g, '\\$&')}']`;
  }

  private getIds(): string[] {
    const ids = new Set([...this.order, ...Object.keys(this.selection)]);
    return [...ids].filter((id) => Object.hasOwn(this.selection, id));
  }

  private setHidden(ids: string[]): void {
    const field = this.getHidden();
    if (field) field.value = [...new Set(ids)].filter(Boolean).join(',');
  }

  private hasRoom(): boolean {
    const isFull = this.max_query_favorites > 0 && this.getIds().length >= this.max_query_favorites;
    if (isFull) showInformDialog(htmlLabel('max_query_favorites_reached'));
    return !isFull;
  }

  private async chooseBookmark(bookmarkId: Id, item: HTMLElement): Promise<void> {
    if (item.ariaBusy) return;
    item.ariaBusy = 'true';
    // Until then the form would be sent without it.
    const form = item.closest('form');
    form?.toggleAttribute('inert', true);
    let failure: unknown;
    const id = await this.createBouquetFromBookmark(bookmarkId, item, (error) => (failure = error));
    form?.toggleAttribute('inert', false);
    // What was switched off has lost the focus.
    if (document.activeElement === document.body) item.focus();
    item.ariaBusy = null;
    if (!id) tellFailure(failure, htmlLabel('error_creating_bouquet_from_bookmark'));
    else if (this.hasRoom()) this.addBouquet(id, item.innerHTML);
  }

  /** Makes the list's marks and the empty marker follow the choice. */
  private showChoice(): void {
    markChosen(itemsIn(this.node), (id) => Object.hasOwn(this.selection, id));
    this.part('bouquet_ext_', 'empty')?.remove();
    if (this.getIds().length > 0) return;
    const marker = html`<span id="bouquet_ext_empty" class="bouquets-input__empty"
      >${T('empty_bouquet_selection')}</span
    >`;
    this.part('div_bouquet_selection_')?.prepend(createNode(marker));
  }

  /** Two pickers of one page have chips of the same ids. */
  private part(prefix: string, id: Id = this.id): HTMLElement | null {
    return this.node?.querySelector(`[id=${JSON.stringify(prefix + id)}]`) ?? null;
  }

  private fill<Name extends keyof Actions>(
    area: HTMLElement | null,
    action: Name,
    fields: Parameters<typeof ask<Name>>[1],
  ): void {
    if (!area) return;
    void loadInto(area, async ({ signal }) => {
      showFragment(area, asHtml((await ask(action, fields, { signal })).html));
      // The choice may have changed while the list was on its way.
      this.showChoice();
      dialogManager.resizeActive();
    });
  }
}

async function whenAnswered(area: Element): Promise<void> {
  while (isAskedFrom(area)) await new Promise((resolve) => setTimeout(resolve, 50));
}

const typedIn = (area: Element | null) =>
  [...(area?.querySelectorAll('input') ?? [])].filter(
    // A box has a value of its own, ticked or not.
    ({ type, value, defaultValue }) =>
      !['checkbox', 'radio'].includes(type) && value.trim() && value !== defaultValue,
  );

/** Of the server's form, which may have others. */
function createButton(area: Element): HTMLElement | undefined {
  const buttons = area.querySelectorAll<HTMLElement>('button, [type="button"], [type="submit"]');
  return buttons.length === 1 ? buttons[0] : undefined;
}

function markTabs(selector: Element, active: string): void {
  for (const tab of selector.querySelectorAll('button')) {
    tab.className = tab.value === active ? 'config_bouquets_radio_checked' : 'config_bouquets_radio';
    tab.setAttribute('aria-pressed', String(tab.value === active));
  }
}

function textButton(classes: string, label: string, onClick: () => void): HTMLButtonElement {
  const button = createNode<HTMLButtonElement>(
    html`<button type="button" class="${classes}">${label}</button>`,
  );
  button.addEventListener('click', onClick);
  return button;
}
