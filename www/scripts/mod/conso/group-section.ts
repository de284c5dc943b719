/*
 * Lists the groups with their actions in the content pane, and the followed and popular ones in
 * the left pane. drawList asks the server and hands the answer to updateContent, which builds one
 * block per group; IHMenu fills the two side lists from kept or freshly fetched groups. Saving,
 * deleting and following all end in refresh, which notes the touched group, then draws the content
 * and reloads the side lists. The edit and delete rights are read once per section, and decide
 * both which buttons are offered and whether the methods act.
 */
import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { showConfirmDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import type { ConsoData, Group } from '@classic/document/conversation/protocol';
import { FieldsetSelector } from '@classic/shell/builders/fieldset-selector';
import { HeaderMenu } from '@classic/shell/builders/header-menu';
import { MenuAction } from '@classic/shell/builders/menu-action';
import { change, type Answer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { outsideHtml } from '@classic/shell/markup/outside';
import { loadInto } from '@classic/shell/markup/waiting';
import { getModuleRight, isOn, settings } from '@classic/shell/settings';
import { html, textOf, type Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { askGroups, fetchGroups, fetchOwnGroups, setFollowed } from './groups';
import { ConsoSection } from './section';

const FORM = 'group_form';

/** All groups, to follow and to manage; beside them the reader's and the popular ones. */
export default class SConsoGroup extends ConsoSection {
  menus: Partial<Record<'perso' | 'popular', FieldsetSelector>> = {};
  /**
   * False means not fetched yet. An empty array counts as fetched, since it is truthy, and is not
   * asked for again until a forced reload.
   */
  popular: Group[] | false = false;
  personnal: Group[] | false = false;
  readonly _edit = getModuleRight('conso', 'edit');
  readonly _delete = getModuleRight('conso', 'delete');
  private groups: Group[] = [];
  /** The group whose button was pressed last: it gets the focus back in the new list. */
  private touched?: Id;

  BuildHeader(): HTMLElement {
    const header = new HeaderMenu(htmlLabel('conso_group_section'));
    const label = htmlLabel('conso_add_group');
    header.left_menu = new MenuAction('add_group');
    header.left_menu.add({ key: 'add_group', label, icon_class: 'add32', fn: () => this.editGroup(0) });
    const node = header.Build();
    // Without the edit right the button stays in view but cannot be pressed.
    node.querySelector('button')!.disabled = !this._edit;
    return node;
  }

  updateContent({ YUIParam: { groups = [] } }: Answer<ConsoData>): void {
    // Looked up in the former list, so it has to come before the new groups are stored. It is -1
    // when nothing was touched or a new group was made.
    const place = this.groups.findIndex(({ id }) => id === this.touched);
    this.groups = groups;
    const empty = groups.length === 0 && html`<p class="classic-card__empty">${T('conso_no_group')}</p>`;
    const list = createNode(html`<div class="body-list-resume">${empty}</div>`);
    const blocks = groups.map((group) => this.BuildGroup(group));
    list.append(...blocks);
    showFragment(this.content, list);
    // If something has the focus, it keeps it; the redraw takes care just of a focus that was lost
    // with the old blocks.
    if (document.activeElement !== document.body) return;
    // In the place of a deleted one stands the next.
    const touched = blocks[groups.findIndex(({ id }) => id === this.touched)];
    // With groups 3, 5, 7, 9 and 7 deleted, the old place is 2 and group 9 now stands there. With
    // 9 deleted, place 3 is cut to 2, the last block. A place of -1 or an empty list finds no
    // block, and nothing is focused.
    (touched ?? blocks[Math.min(place, blocks.length - 1)])?.querySelector('button')?.focus();
  }

  BuildGroup(group: Group): HTMLElement {
    const { id } = group;
    const actions = new MenuAction(`group_${id}`);
    const offer = (name: string, label: Html, icon: string, fn: () => unknown) =>
      actions.add({ key: `${name}_group_${id}`, label, icon_class: icon, fn });
    const isPrivate = isOn(group.private);
    // A private group gets a lock beside its name and offers neither following nor leaving.
    if (!isPrivate) {
      // Both sides become text, because a user id may be a number in one place and a string in the
      // other.
      if (group.users.some((user) => String(user) === String(settings.user_id)))
        offer('unsub', htmlLabel('conso_group_unsubscription'), 'minus16', () => this.subscribe(id, false));
      else offer('sub', htmlLabel('conso_group_subscription'), 'add16', () => this.subscribe(id, true));
    }
    if (this._edit) offer('edit', htmlLabel('conso_edit_group'), 'edit16', () => this.editGroup(id));
    if (this._delete) offer('del', htmlLabel('conso_delete_group'), 'delete16', () => this.remove(id));
    const lock = html`<i class="icon-lock" role="img" title="${T('conso_group_private')}"></i>`;
    const block = createNode(
      html`<div class="conso-entry conso-group body-list-resume-document">
        <div class="title ${this._edit && 'click'}">${outsideHtml(group.name)} ${isPrivate && lock}</div>
        <div class="description">${outsideHtml(group.description)}</div>
      </div>`,
    );
    // Bound for everybody; without the right, editGroup returns false before it opens anything.
    block.querySelector('.title')!.addEventListener('click', () => this.editGroup(id));
    block.prepend(actions.Build());
    return block;
  }

  /** 0 makes a new one. */
  editGroup(id: Id): false | void {
    if (!this._edit) return false;
    const query = stringifyRequest({ mod: 'conso', section: 'group', action: 'form', id });
    const save = async () => {
      // Just an explicit false stops the save. If the page has no HT_DynamicList, the result is
      // undefined and the save goes on.
      if (window.HT_DynamicList?.checkAllList(`#${FORM}`) === false) return false;
      // A refusal rejects here and is not caught, so it reaches the dialog and refresh is skipped.
      await change('conso.do', { section: 'group', what: 'save' }, { form: { id: FORM } });
      return this.refresh(id);
    };
    showQIVDialog(`mod.php?${query}`, save, 'group_dialog', null, {
      modal: true,
      validateLabel: htmlLabel('main_save'),
    });
  }

  remove(id: Id): false | void {
    if (!this._delete) return false;
    // The name comes from the list drawn last, and ids are compared as text.
    const name = textOf(this.groups.find((group) => String(group.id) === String(id))?.name);
    const remove = async () => {
      await change('conso.do', { section: 'group', what: 'delete', group_id: id });
      return this.refresh(id);
    };
    showConfirmDialog(htmlLabel('conso_confirm_delete', name), remove, htmlLabel('conso_delete_group'), {
      validateLabel: htmlLabel('main_delete'),
    });
  }

  subscribe(id: Id, subscribe: boolean): void {
    // With two arguments to then, tellFailure gets the failures of the request, not an error
    // thrown by refresh.
    setFollowed(id, subscribe).then(() => this.refresh(id), tellFailure);
  }

  IHMenu(force = false): void {
    // After a change both kept lists are out of date, so they are dropped and fetched again below.
    // Without force, lists that are already there are reused without a request.
    if (force) this.popular = this.personnal = false;
    void loadInto(this.panes.left, async ({ signal }) => {
      // Kept arrays and running requests can be mixed here. If one request fails, neither field is
      // assigned.
      [this.popular, this.personnal] = await Promise.all([
        this.popular || fetchGroups(signal, { filter_type: 'popular' }),
        this.personnal || fetchOwnGroups(signal),
      ]);
      // The menus must be built anew before the two update methods, which add their entries to
      // whatever this.menus holds. The order of the keys is also the order in which the lists
      // appear: the reader's own first.
      this.menus = { perso: this.BuildPerso(), popular: this.BuildPopular() };
      this.updatePersonnal();
      this.updatePopulars();
      const lists = createNode(html`<div class="${!this._edit && 'conso-groups--read-only'}"></div>`);
      lists.append(...Object.values(this.menus).map((menu) => menu.getNode()));
      return lists;
    });
  }

  BuildPerso(): FieldsetSelector {
    return unmarkedList('perso', htmlLabel('conso_perso_groups'));
  }

  BuildPopular(): FieldsetSelector {
    return unmarkedList('popular', htmlLabel('conso_popular_groups'));
  }

  updatePopulars(): void {
    this.list(this.menus.popular, this.popular || []);
  }

  updatePersonnal(): void {
    const groups = this.personnal || [];
    // The placeholder has no fn, so it is an entry without an action of its own.
    if (groups.length === 0)
      this.menus.perso?.add({ key: 'no', label: htmlLabel('conso_no_followed_group') });
    this.list(this.menus.perso, groups);
  }

  protected drawList(): Promise<void> {
    return loadInto(this.content, async ({ signal }) => this.updateContent(await askGroups(signal)));
  }

  private list(menu: FieldsetSelector | undefined, groups: Group[]): void {
    for (const { id, name } of groups)
      menu?.add({ key: String(id), label: html`${textOf(name)}`, fn: () => this.editGroup(id) });
  }

  /** After a change. By then the panes may show something else, which stays. */
  private refresh(touched: Id): true {
    if (this.owner.hasEnded) return true;
    // Set before the content is drawn again, because updateContent reads it to place the focus.
    this.touched = touched;
    this.IHContent();
    this.IHMenu(true);
    return true;
  }
}

function unmarkedList(key: string, title: Html): FieldsetSelector {
  const menu = new FieldsetSelector(key, title);
  menu.setManageSelection(false);
  return menu;
}
