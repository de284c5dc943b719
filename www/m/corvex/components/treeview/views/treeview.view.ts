import { Consts } from '@/consts';
import PromptDialog from '@/corvex/components/prompt-dialog/PromptDialog.vue';
import store from '@/corvex/state-modules/store';
import '@/corvex/state-modules/modules/rubriques/rubriques';
import { cancelableDebounce, type Debounced } from '@/lib/helpers/helpers';
import type { ApiSectionNode } from '@/lib/helpers/helpers-section';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import openComponentDialog from '@/ui/core/component-dialog';
import type Dialog from '@/ui/Dialog/Dialog.view';
import Tree, { type TreeNode } from '@/ui/Tree/Tree.view';
import { noteInput } from '@/ui/core/input-guard';
import { notePlace } from '@/ui/core/refusals';

/** The names of the ticked sections by their ids; the id "0" stands for the root. */
export type TickedSections = Record<string, string>;

export interface TreeViewOptions {
  /** The request that lists the sections below one. */
  storeName?: string;
  storeOptions?: object;
  /** The section whose tree is shown, when that isn't the whole one. */
  id?: Id;
  root?: TreeNode;
  /** The ids of what is ticked at the start; the values only matter when they are names. */
  values?: Readonly<Record<string, unknown>>;
  multiple?: boolean;
  /** Whether the root can be ticked. */
  allow_root?: boolean | number;
  /** Whether sections can be created here, by those who may. */
  allow_create?: boolean | number;
  /** The title, where no dialog has one. */
  i18nTitle?: string;
  /** Numbers to show, by section; `globalCount` is that of the root. */
  customCounts?: Readonly<Record<string, number>> | null;
  /** Whether numbers are shown. */
  count?: number;
  /** Gets what is ticked when the user confirms. */
  setValue?(ticked: TickedSections): void;
  /** Gets it each time something is ticked. */
  onCheck?(ticked: TickedSections): void;
  onLoadedCallback?(): void;
  onNodeDeployCallback?(section?: TreeNode): void;
}

const SECTIONS = 'store:rubrique:getCollection';
const ROOT = '0';
const TYPING_PAUSE = 300;

const toNode = ({ r, n, s, hasChild }: ApiSectionNode): TreeNode => ({
  id: r,
  name: n,
  hasChildren: hasChild ?? Boolean(s?.length),
  children: s?.length ? s.map(toNode) : undefined,
});

/** The tree of sections, as the content of a dialog or in the page. */
export default class TreeViewView extends View<TreeViewOptions> {
  declare parentDialog?: Dialog;
  declare private searchSoon: Debounced<void, [], void>;
  /** The lists that the store knows are older than what was created here. */
  declare private hasNewSections?: boolean;

  initialize() {
    this.searchSoon = cancelableDebounce(() => this.search(), TYPING_PAUSE);
  }

  className() {
    return 'section-tree';
  }

  regions() {
    return { tree: { el: '.js-tree', replaceElement: true } };
  }

  events() {
    return { 'input [type="search"]': () => this.searchSoon(), 'click .js-add': 'onAdd' };
  }

  template() {
    const title = !this.parentDialog?.options.title && this.options.i18nTitle;
    const search = t('main:tree.search');
    return html`${title && html`<h3>${t(title)}</h3>`}
      ${
        this.hasSections() &&
        html`<input
          class="form-control search"
          type="search"
          placeholder="${search}"
          aria-label="${search}"
        />`
      }
      <div class="js-tree"></div>
      ${
        this.canCreate() &&
        html`<button class="btn btn-flat js-add" type="button">
          <i class="icon icon-plus"></i>${t('main:tree.new')}
        </button>`
      }`;
  }

  onRender() {
    const { root, values = {}, multiple, allow_root: allowRoot = true } = this.options;
    const names = Object.entries(values).map(([id, name]) => [id, typeof name === 'string' ? name : '']);
    const tree = new Tree<TreeNode>({
      root: root && this.counted(root),
      values: Object.fromEntries(names) as TickedSections,
      multiple,
      label: t('main:sections.classification'),
      isOpenToChoice: ({ id }) => Boolean(allowRoot) || String(id) !== ROOT,
      load: (parent) => this.load(parent),
    });
    let hadRoot = ROOT in values;
    this.listenTo(tree, 'check', (ticked: TickedSections) => {
      // The root means every section: it is ticked alone, and gives way to a choice.
      if (ROOT in ticked && Object.keys(ticked).length > 1) {
        const { [ROOT]: rootName, ...sections } = ticked;
        tree.setValues(hadRoot ? sections : { [ROOT]: rootName! });
      }
      hadRoot = ROOT in this.getValue();
      this.options.onCheck?.(this.getValue());
      // They count only once the dialog around the tree is confirmed.
      if (this.options.setValue) noteInput(this.el);
    });
    this.listenToOnce(tree, 'loaded', () => {
      this.options.onLoadedCallback?.();
      this.reveal(Object.keys(this.getValue())).catch(console.warn);
    });
    this.listenTo(tree, 'open', (section?: TreeNode) => {
      if (section?.id !== root?.id) this.options.onNodeDeployCallback?.(section);
    });
    this.showChildView('tree', tree);
  }

  /** What is ticked now. */
  getValue(): TickedSections {
    return this.tree().getValues();
  }

  setValue(ticked: TickedSections): void {
    this.tree().setValues(ticked);
  }

  /** Asks for the name of a section below the current one. */
  onAdd() {
    const parent = this.tree().getCurrent();
    const title =
      parent && parent.id !== ROOT ? t('main:tree.new-in', { name: parent.name }) : t('main:tree.new');
    const prompt = {
      label: t('main:tree.name'),
      autofocus: true,
      isValid: (name?: string) => Boolean(name?.trim()),
    };
    const save = (name: string) => this.create(name.trim(), parent?.id ?? ROOT);
    openComponentDialog(PromptDialog, { title, prompt, save });
  }

  onSubmit() {
    this.options.setValue?.(this.getValue());
    this.parentDialog?.close();
  }

  onBeforeDestroy() {
    this.searchSoon.cancel();
  }

  private tree(): Tree {
    return this.getChildView('tree') as Tree;
  }

  /** Only the platform's own sections can be searched. */
  private hasSections(): boolean {
    return (this.options.storeName ?? SECTIONS) === SECTIONS;
  }

  private async load(parent?: TreeNode): Promise<TreeNode[]> {
    const { storeName = SECTIONS, storeOptions, id } = this.options;
    const sections = await mainChannel.request(storeName as typeof SECTIONS, {
      ...storeOptions,
      ...(this.hasNewSections && { useCache: false }),
      parentId: parent?.id === ROOT ? id : (parent?.id ?? id),
      // The tree says itself what failed.
      error: (_sections, _response, event) => event.preventDefault(),
    });
    return sections.map((section) => this.counted({ ...section.attributes }));
  }

  private counted(node: TreeNode): TreeNode {
    const { customCounts, count } = this.options;
    const { id, name, hasChildren, children } = node;
    const own = customCounts ? customCounts[String(id) === ROOT ? 'globalCount' : id] : node.count;
    return {
      id,
      name,
      hasChildren,
      children: children?.map((child) => this.counted(child)),
      ...((customCounts || count) && own && { count: own }),
    };
  }

  /** Opens the branches that lead to some sections. */
  private async reveal(sections: readonly string[]): Promise<void> {
    const rubriquesIds = sections.filter((id) => id !== ROOT);
    if (!rubriquesIds.length || !this.hasSections()) return;
    await store.dispatch('rubriques/pathToRoot', { rubriquesIds });
    const paths = store.getters['rubriques/rubriquesPathIdsById'];
    for (const id of rubriquesIds) {
      for (const step of paths[Number(id)]?.slice(0, -1) ?? []) {
        if (this.isDestroyed()) return;
        await this.tree().open(step);
      }
    }
  }

  private canCreate(): boolean {
    const isWanted = Boolean(this.options.allow_create) && this.hasSections();
    return isWanted && checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_ADD);
  }

  private async create(rubriqueName: string, parentRubriqueId: Id): Promise<void> {
    const tell = notePlace();
    try {
      await store.dispatch('rubriques/createRubrique', { rubriqueName, parentRubriqueId });
    } catch (failure) {
      tell(failure, t('main:tree.new-error'));
      throw failure;
    }
    if (this.isDestroyed()) return;
    this.hasNewSections = true;
    this.el.querySelector<HTMLInputElement>('[type="search"]')!.value = '';
    this.showAll(parentRubriqueId);
  }

  /** The whole tree instead of what a search found: what is ticked stays in sight, and a branch may be opened. */
  private showAll(branch?: Id): void {
    const tree = this.tree();
    this.listenToOnce(tree, 'loaded', () => {
      const ticked = Object.keys(this.getValue());
      this.reveal(branch === undefined ? ticked : [...ticked, String(branch)])
        .then(() => (branch === undefined ? undefined : tree.open(branch)))
        .catch(console.warn);
    });
    tree.showFound();
  }

  private search(): void {
    const filter = this.el.querySelector<HTMLInputElement>('[type="search"]')!.value.trim();
    if (!filter) return this.showAll();
    this.tree().showFound(async () => {
      const { YUIParam } = await store.dispatch('rubriques/filterSearch', { filter });
      return (YUIParam?.hrub?.[0]?.s ?? []).map((node) => this.counted(toNode(node)));
    });
  }
}
