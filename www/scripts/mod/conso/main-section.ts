/*
 * Shows one long list on the right, either of history entries or of conversations, and the filter
 * menus for it on the left. The fields of the section hold the whole state: the constructor fills
 * them from the request, the menus mark their entries from them, and the list request is built
 * from them. A press on a menu entry writes its choice into the fields, notes the place so that a
 * later request can restore it, and draws the list again. The groups are fetched for the menus
 * only, so the list does not wait for them.
 */
import {
  CONVERSATION_CLASSES,
  countLabel,
  createEntry,
  historyHeader,
  publishedInfo,
} from '@classic/document/conversation/entries';
import {
  isOfHistory,
  LIST_REQUEST,
  PublicationType,
  type ConsoEntry,
  type Group,
} from '@classic/document/conversation/protocol';
import type { Context } from '@classic/page/context';
import { notePlace } from '@classic/page/modules/module';
import type { NavigationRequest } from '@classic/page/sections';
import { FieldsetSelector } from '@classic/shell/builders/fieldset-selector';
import { HeaderMenu } from '@classic/shell/builders/header-menu';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { outsideHtml } from '@classic/shell/markup/outside';
import { loadInto } from '@classic/shell/markup/waiting';
import { Paginator } from '@classic/widget/paginator';
import { html, textOf, type Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { fetchOwnGroups } from './groups';
import { ConsoSection } from './section';

/**
 * The keys have to be field names of the section, because choose() copies a choice onto it as it
 * stands. A key that is left out keeps its present value.
 */
type Choice = Partial<Pick<SConsoMain, 'view' | 'access' | 'filter_type' | 'filter_value' | 'type'>>;

/** The history or the conversations of the reader's groups. */
export default class SConsoMain extends ConsoSection {
  view: 'history' | 'conversation' = 'history';
  /**
   * Goes to the server together with filter_value. Both are false while access is 'all', and both
   * are set for a group.
   */
  filter_type: 'group' | false = false;
  filter_value: Id | false = false;
  /** The key of the marked entry among the groups. */
  access = 'all';
  /**
   * With 0 no type is chosen. BuildType() returns to it on a second press.
   */
  type = 0;
  /**
   * False until the first fetch. An empty array is truthy, so a reader without groups does not
   * cause a second fetch.
   */
  groups: Group[] | false = false;
  menus: Partial<Record<'view' | 'access' | 'type', FieldsetSelector>> = {};
  paginator?: Paginator<ConsoEntry>;

  /** The request may name what the reader had chosen. */
  constructor(panes?: Context['panes'], { view, access, type }: NavigationRequest = {}) {
    // The field initialisers run as soon as super() returns, so what the request names has to be
    // assigned after it.
    super(panes);
    if (view === 'conversation') this.view = view;
    if (access?.startsWith('group_')) {
      // For 'group_12' this leaves '12' as the filter value, while access keeps the whole key for
      // the menu.
      const id = access.slice('group_'.length);
      Object.assign(this, { access, filter_type: 'group', filter_value: id });
    }
    // notePlace() gets the type as text, so it is turned back into a number here; a missing type
    // gives 0.
    this.type = Number(type ?? 0);
  }

  BuildHeader(): HTMLElement {
    return new HeaderMenu(htmlLabel('conso_perso_groups')).Build();
  }

  drawItem(entry: ConsoEntry): HTMLElement {
    // The check also narrows the type: below this return the entry is known to have a publication
    // and a count of contributions.
    if (isOfHistory(entry, this.view))
      return createEntry(
        'notification',
        html`${historyHeader(entry)}
          <div class="text">${outsideHtml(entry.content)}</div>`,
      );
    const { title, icon, description } = entry.publication;
    return createEntry(
      CONVERSATION_CLASSES,
      html`<div class="title">${outsideHtml(title)}</div>
        ${publishedInfo(entry)}
        <div class="clearfix main">
          ${asHtml(icon)}
          <div class="content">
            <div class="description">${outsideHtml(description)}</div>
            <div class="contributions">
              <span class="contributions_count">${countLabel(entry.contributions_count)}</span>
            </div>
          </div>
        </div>`,
    );
  }

  IHMenu(): void {
    void loadInto(this.panes.left, async ({ signal }) => {
      this.groups ||= await fetchOwnGroups(signal);
      this.updateMenu();
    });
  }

  updateMenu(): void {
    // The menus are built from the current fields, so a choice made before the groups arrived is
    // still marked.
    this.menus = { view: this.BuildViews(), access: this.BuildAccess(), type: this.BuildType() };
    showFragment(this.panes.left, html``);
    this.panes.left.append(...Object.values(this.menus).map((menu) => menu.getNode()));
    // Comes last because adaptMenu() passes over a type menu that has no node yet.
    this.adaptMenu();
  }

  adaptMenu(): void {
    // Only the menu is hidden in the history. The chosen type stays in its field and is marked
    // again when the conversations return.
    this.menus.type?.node?.toggleAttribute('hidden', this.view === 'history');
  }

  BuildViews(): FieldsetSelector {
    const menu = new FieldsetSelector('view', htmlLabel('conso_view_selector'), this.view);
    this.offer(menu, 'history', htmlLabel('conso_history_view'), { view: 'history' });
    this.offer(menu, 'conversation', htmlLabel('conso_conversation_view'), { view: 'conversation' });
    return menu;
  }

  BuildAccess(): FieldsetSelector {
    const menu = new FieldsetSelector('access', htmlLabel('conso_groups_filter'), this.access);
    // Both filter fields are named here, since a choice with access alone would leave the former
    // group in the request.
    const all: Choice = { access: 'all', filter_type: false, filter_value: false };
    this.offer(menu, 'all', htmlLabel('conso_all_conversations'), all);
    const groups = this.groups || [];
    if (groups.length > 0) menu.addSeparator(htmlLabel('conso_groups_filter'));
    for (const { id, name } of groups) {
      // The same form that the constructor takes apart: a group with id 12 gets the key
      // 'group_12'.
      const access = `group_${id}`;
      this.offer(menu, access, html`${textOf(name)}`, { access, filter_type: 'group', filter_value: id });
    }
    return menu;
  }

  BuildType(): FieldsetSelector {
    const menu = new FieldsetSelector('type', htmlLabel('conso_type_filter'), String(this.type));
    const labels = [
      [PublicationType.KM_DOCUMENT, htmlLabel('conso_type_km_document')],
      [PublicationType.QUESTION, htmlLabel('conso_type_question')],
    ] as const;
    for (const [type, label] of labels) {
      // The menu has no entry for all types: a second press is the way back.
      const fn = () => {
        this.choose({ type: this.type === type ? 0 : type });
        // choose() has already stored the new type, so the mark follows the state and not the
        // press: pressing the chosen type again selects '0'.
        menu.selectItem(String(this.type));
      };
      menu.add({ key: String(type), label, fn });
    }
    return menu;
  }

  protected drawList(): Promise<void> {
    const { view, filter_type, filter_value, type } = this;
    // Each call makes a new paginator, so a changed filter does not continue the pages of the
    // former one. access is not sent, as the two filter fields carry its meaning.
    this.paginator = new Paginator({
      data: { ...LIST_REQUEST, view, filter_type, filter_value, type },
      perPage: 20,
      drawItem: (entry: ConsoEntry) => this.drawItem(entry),
      infinite_list: true,
    });
    this.paginator.setNode(this.content);
    return this.paginator.draw();
  }

  private offer(menu: FieldsetSelector, key: string, label: Html, choice: Choice): void {
    menu.add({ key, label, fn: () => this.choose(choice) });
  }

  private choose(choice: Choice): void {
    // The fields must change first, because the noted place, the list request and the visibility
    // of the type menu are all read from them.
    Object.assign(this, choice);
    const { view, access, type } = this;
    notePlace({ mod: 'conso', section: 'main', view, access, type: String(type) });
    this.IHContent();
    this.adaptMenu();
  }
}
