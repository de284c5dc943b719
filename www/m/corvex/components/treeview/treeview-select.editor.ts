/*
 * Lets a form field hold sections picked in a tree, either in a dialog behind a button or in the
 * form itself. A value from outside comes in through `accept`, and a user's pick or removed chip
 * through `choose`; both set `chosen`, from which `showValue` draws the chips, the ticks of a tree
 * in the form and the hidden input. Missing names and deleted sections are looked up in the store
 * afterwards, so the code checks after such waits whether the field still exists.
 */
import '@/corvex/stores/rubrique.store';
import { QUIETLY } from '@/lib/quietly';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { Collection, Region, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';
import type { TreeNode } from '@/ui/Tree/Tree.view';
import { chosenChips, type Chosen } from '@/ui/form/chosen-chips';
import NestedEditor from '@/ui/form/nested-editor';
import { registerEditor } from '@/ui/form/registry';
import type { default as TreeView, TreeViewOptions } from './views/treeview.view';

/**
 * The import of the tree's types above is erased, so its code is fetched only when `createTree`
 * asks for it.
 */
const loadTreeView = lazy(() => import('./views/treeview.view'));

/**
 * Apart from `storeKey` and `validators`, `createTree` hands these settings on to the tree view.
 */
interface TreeviewSchema {
  /** The kind of store that lists the nodes, and what it is asked. */
  storeKey?: 'rubrique';
  storeOptions?: object;
  root?: TreeNode;
  /** Several can be chosen; then the value is a list. */
  multiple?: boolean;
  /** Whether the root can be chosen. */
  allow_root?: boolean | number;
  /** A button opens the tree; otherwise it stands in the form. */
  condensed?: boolean;
  /** Shows what is chosen. */
  withSelected?: boolean;
  /** The element of the form that shows it, when that isn't the field. */
  chipListContainer?: string;
  /**
   * Titles the dialog; a tree that stands in the form shows it as its own heading.
   */
  i18nTitle?: string;
  count?: number;
  /** The user has left the tree. */
  onClose?(): void;
  /** Further settings of the platform's own trees. */
  [setting: string]: unknown;
}

type Names = Record<string, string>;

/**
 * Object keys are strings, and whole-number ones are listed in ascending order, so ids 12 and 3
 * come back from this as "3" and "12". An id given twice keeps its last name.
 */
const toNames = (chosen: readonly Chosen[]): Names =>
  Object.fromEntries(chosen.map(({ id, name = '' }) => [id, name]));

/** Sections that are chosen in their tree: records of `id` and `name`. */
export default class TreeviewSelect extends NestedEditor<Chosen[] | Chosen, TreeviewSchema> {
  declare private chosen: Chosen[];
  /**
   * Set only for a tree in the form. One in a dialog isn't kept, as it hands over its ticks on
   * confirmation.
   */
  declare private tree?: TreeView;
  declare private chips?: Region;

  initialize() {
    super.initialize();
    // The region holds an element of the last rendering, or one elsewhere in the form. Dropping it
    // makes `showChips` look for the element anew instead of drawing into a detached one.
    this.on('before:render before:destroy', () => {
      this.chips?.destroy();
      this.chips = undefined;
    });
  }

  className() {
    return 'form-tree';
  }

  regions() {
    return { tree: '.js-tree' };
  }

  events() {
    return { 'click .js-open': 'openTree' };
  }

  template() {
    const { condensed = true } = this.schema;
    return html`<span class="form-tree__chosen"></span>
      ${
        condensed
          ? html`<button class="btn btn-raised js-open" type="button">
              <i class="icon icon-treeview"></i>${t('main:form.choose-sections')}
            </button>`
          : html`<div class="js-tree"></div>`
      }
      <input type="hidden" name="${this.options.inputName}" />`;
  }

  /**
   * Neither task is awaited: the field is usable meanwhile, and a failure is only logged.
   */
  onRender() {
    if (this.schema.condensed === false) void this.showTree().catch(console.error);
    void this.learnNames().catch(console.warn);
  }

  focus(): void {
    this.el.querySelector<HTMLElement>('.js-open, [role="treeitem"][tabindex="0"]')?.focus();
  }

  /**
   * With `multiple` an empty choice is `[]`, without it `null`.
   */
  getValue(): Chosen[] | Chosen | null {
    return this.schema.multiple ? this.chosen : (this.chosen[0] ?? null);
  }

  async openTree(): Promise<void> {
    const childView = await this.createTree({
      // Runs on confirmation. The choice counts at once, and deleted sections are taken out when
      // the store has answered.
      setValue: (names: Names) => {
        this.choose(names);
        void this.leaveOutGone().catch(console.warn);
      },
    });
    if (!childView) return;
    const { i18nTitle = 'main:form.classification', onClose } = this.schema;
    new Dialog({
      title: t(i18nTitle),
      childView,
      confirmLabel: t('main:dialog.choose'),
      onClose: () => onClose?.(),
    });
  }

  /** Takes records, ids and sections, one or several. */
  protected accept(value: unknown): Chosen[] {
    // Nothing becomes an empty list and a single value a list of one: `null` gives `[]`, and 7
    // gives `[7]`, then `[{ id: 7 }]` below, whose name `learnNames` fetches.
    const given: unknown[] = value instanceof Collection ? value.toJSON() : [value ?? []].flat();
    this.chosen = given.map((item) => (typeof item === 'object' ? (item as Chosen) : { id: item as Id }));
    return this.chosen;
  }

  protected showValue(): void {
    this.showChips();
    this.tree?.setValue(toNames(this.chosen));
    // Those who watch the field find "{}" when nothing is chosen.
    this.el.querySelector<HTMLInputElement>('[type="hidden"]')!.value = JSON.stringify(toNames(this.chosen));
  }

  private showChips(): void {
    const { chipListContainer, withSelected = true } = this.schema;
    // A container that is named but not found falls back to the field's own place. One that is
    // found shows chips even if `withSelected` is false.
    const elsewhere =
      chipListContainer && this.options.form?.el.querySelector<HTMLElement>(chipListContainer);
    if (!elsewhere && !withSelected) return;
    // The focused chip disappears with its section, so the focus moves to the button or the tree.
    const remove = (id: Id) => {
      this.choose(toNames(this.chosen.filter((item) => item.id !== id)));
      this.focus();
    };
    this.chips ??= new Region({ el: elsewhere || this.el.querySelector<HTMLElement>('.form-tree__chosen')! });
    this.chips.show(chosenChips(this.chosen, remove));
  }

  /**
   * The order matters: `getValue` reads `chosen`, and listeners to the event read the hidden
   * input, so both are up to date before it is sent. A script's change to an input fires no event
   * by itself.
   */
  private choose(names: Names): void {
    this.chosen = Object.entries(names).map(([id, name]) => ({ id, name }));
    this.change(this.getValue());
    this.showValue();
    this.el.querySelector('[type="hidden"]')!.dispatchEvent(new Event('change', { bubbles: true }));
  }

  private async showTree(): Promise<void> {
    // Without a dialog there is nothing to confirm, so each tick changes the value.
    this.tree = await this.createTree({ onCheck: (names: Names) => this.choose(names) });
    if (this.tree) this.showChildView('tree', this.tree);
  }

  private async createTree(
    options: Pick<TreeViewOptions, 'setValue' | 'onCheck'>,
  ): Promise<TreeView | undefined> {
    const { storeKey = 'rubrique', validators: _validators, ...schema } = this.schema;
    const View = await loadTreeView();
    if (this.isDestroyed()) return undefined;
    // `chosen` is read after the import, so a value set meanwhile is included. Being spread first,
    // the schema can't replace the store name or the values.
    return new View({
      ...schema,
      storeName: `store:${storeKey}:getCollection`,
      values: toNames(this.chosen),
      ...options,
    });
  }

  /** The tree can't untick a section that it doesn't show, since somebody has deleted it. */
  private async leaveOutGone(): Promise<void> {
    // "0" is the root, which stands for all sections and isn't looked up as one.
    const ids = this.chosen.map(({ id }) => id).filter((id) => String(id) !== '0');
    if (!ids.length) return;
    const { models } = await mainChannel.request('store:rubrique:getCollection', { ids, ...QUIETLY });
    // Only ids that were asked for can be gone: with 4711 and 2 asked and 2 returned, 4711 goes,
    // but a 5 chosen during the wait stays.
    const isGone = ({ id }: Chosen) =>
      ids.includes(id) && !models.some((section) => String(section.id) === String(id));
    if (!this.isDestroyed() && this.chosen.some(isGone))
      this.choose(toNames(this.chosen.filter((item) => !isGone(item))));
  }

  private async learnNames(): Promise<void> {
    const ids = this.chosen.filter(({ name }) => !name).map(({ id }) => id);
    if (!ids.length) return;
    const sections = await mainChannel.request('store:rubrique:getCollection', { ids });
    if (this.isDestroyed()) return;
    // Goes through what is chosen now, not before the wait, and keeps names that are there.
    // `showValue` follows rather than `choose`, as the choice is the same and no change should be
    // reported.
    for (const item of this.chosen) item.name ||= sections.get(item.id)?.get('name');
    this.showValue();
  }
}

// Importing this module is enough for schemas to use the type; the key in `EditorSchemas` below
// has to match this name.
registerEditor('TreeviewSelect', TreeviewSelect);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    TreeviewSelect: TreeviewSchema;
  }
}
