import { defineStore } from 'pinia';
import type Rubriques from '@/corvex/collections/rubriques.coll';
import type Rubrique from '@/corvex/models/rubrique.model';
import { announceChange } from '@/corvex/stores/attribute-changes';
import '@/corvex/stores/rubrique.store';
import { step } from '@/corvex/stores/store';
import { callServer, type ServerCall } from '@/lib/server';
import {
  responseNodeToRubrique,
  type ApiSectionNode,
  type SectionEntry,
} from '@/lib/helpers/helpers-section';
import { restUrl, type Id } from '@/lib/mvc';
import { pinia } from '@/lib/vue';
import { mainChannel, uiChannel } from '@/message-channels';
import store from '@/corvex/state-modules/store';
import './rubriques-dialog-controller';

/** What a tree shows; the platform has a default for each. */
export interface TreeOptions {
  check?: boolean;
  count?: number;
  countType?: string;
  multiple?: boolean;
  allowReadOnly?: boolean;
  allowCreate?: boolean;
  allowRoot?: boolean;
  selector?: number;
  noExpand?: boolean;
  depth?: number;
}

interface TreeRequest extends TreeOptions {
  /** The section whose children are asked for. */
  root?: { id: Id };
  rubriquesIds?: readonly Id[];
}

interface TreeAnswer {
  YUIParam?: { hrub?: ApiSectionNode[] };
}

interface State {
  /** The top sections, with the children that were loaded below them. */
  tree: SectionEntry[];
  treeStatus: 'in-progress' | 'done';
  rubriquesById: Record<number, SectionEntry>;
  /** The ids from the top section down to each section. */
  rubriquesPathIdsById: Record<number, number[]>;
}

const DEFAULT_DEPTH = 1;

/** One level of children is enough: the next one is loaded when a section opens. */
const treeQuery = ({ root, rubriquesIds, ...options }: TreeRequest) => ({
  mod: 'main',
  start_rub: root?.id ?? 0,
  action: 'get_json_tree',
  check: options.check ?? false,
  count: options.count || 1,
  count_type: options.countType ?? 'rub',
  allow_multiple: options.multiple ?? false,
  allow_read_only: options.allowReadOnly ?? false,
  allow_create: options.allowCreate ?? 1,
  allow_root: options.allowRoot ?? 1,
  selector: options.selector ?? 1,
  no_expand: options.noExpand ?? false,
  depth: options.depth ?? DEFAULT_DEPTH,
  ...(rubriquesIds && { rubriquesIds }),
});

/** The caller decides what a failure means: it isn't reported here. */
async function ask<T>(path: string, call: ServerCall = {}): Promise<T> {
  if (call.method) uiChannel.trigger('change:sent');
  const answer = (await callServer({ url: restUrl(path), ...call })) as T | null;
  if (!answer) throw new Error(`${path} answered nothing`);
  return answer;
}

type Records = Pick<State, 'rubriquesById' | 'rubriquesPathIdsById'>;

/** Turns what is below a node into entries, and records these. */
function convert(start: ApiSectionNode | undefined, records: Records): SectionEntry[] {
  const { rubriquesById, rubriquesPathIdsById } = records;
  const path = rubriquesPathIdsById[Number(start?.r)];
  return (start?.s ?? []).map((node) =>
    responseNodeToRubrique(node, path, rubriquesById, rubriquesPathIdsById),
  );
}

/** Records the sections of an answer that leads to some of them; those in the tree stay the ones that they are. */
function learnPaths({ YUIParam }: TreeAnswer, state: State): void {
  const found: Records = { rubriquesById: {}, rubriquesPathIdsById: {} };
  for (const start of YUIParam?.hrub ?? []) convert(start, found);
  state.rubriquesById = { ...found.rubriquesById, ...state.rubriquesById };
  state.rubriquesPathIdsById = { ...found.rubriquesPathIdsById, ...state.rubriquesPathIdsById };
}

/** The sections of the tree that documents are filed in, as far as they were loaded. */
export const useRubriques = defineStore('rubriques', {
  state: (): State => ({ tree: [], treeStatus: 'done', rubriquesById: {}, rubriquesPathIdsById: {} }),

  getters: {
    /** The names from the top section down to one; nothing for a section that isn't known. */
    getRubriqueNamesPath: (state) => (id: Id) =>
      state.rubriquesPathIdsById[Number(id)]?.map((step) => state.rubriquesById[step]!.name),
  },

  actions: {
    async fetchRubriquesTree(request: TreeRequest = {}) {
      const { YUIParam } = await ask<TreeAnswer>('/rubriques-tree', { data: treeQuery(request) });
      if (!YUIParam) throw new Error('The section tree is empty');
      return YUIParam;
    },

    /** Loads the children of a section; 0 is the invisible root. */
    async lazyLoad({ rubriqueId, ...options }: TreeOptions & { rubriqueId: Id }): Promise<SectionEntry[]> {
      this.treeStatus = 'in-progress';
      try {
        const { hrub } = await this.fetchRubriquesTree({ ...options, root: { id: rubriqueId } });
        const children = convert(hrub?.[0], this.$state);
        const parent = this.rubriquesById[Number(rubriqueId)];
        if (parent) parent.children = children;
        else this.tree = children;
        if (children.length === 0) throw new Error(`Section ${rubriqueId} has no children`);
        return children;
      } finally {
        this.treeStatus = 'done';
      }
    },

    /** Finds sections by their names; the answer holds each with those above it. */
    async filterSearch({ filter }: { filter: string }) {
      const answer = await ask<TreeAnswer>('/rubriques-search-to-root', { data: { filter } });
      learnPaths(answer, this.$state);
      return answer;
    },

    async pathToRoot({ rubriquesIds }: { rubriquesIds: readonly Id[] }) {
      const answer = await ask<TreeAnswer>('/rubriques-path-to-root', { data: { rubriquesIds } });
      learnPaths(answer, this.$state);
      return answer;
    },

    async fetchRubriquesForDocuments({ documentsIds }: { documentsIds: readonly Id[] }) {
      return mainChannel.request('store:rubrique:getCollectionForDoc', { data: { f_doc: documentsIds } });
    },

    async submitRubriquesForDocuments(data: {
      addedRubriquesIds: readonly Id[];
      deletedRubriquesIds: readonly Id[];
      documentsIds: readonly Id[];
    }) {
      return mainChannel.request('store:rubrique:setRubriquesForDocs', { data });
    },

    /** Files one document in these sections and in no others. */
    async submitDocumentSetRubriques(request: { documentId: Id; rubriquesIds: readonly Id[] }) {
      const path = `/capitalized-documents/${encodeURIComponent(request.documentId)}/rubriques`;
      const data = { rubriquesIds: request.rubriquesIds };
      const { documentId, rubriquesIds } = await ask<typeof request>(path, { method: 'POST', data });
      announceChange(documentId, { id_rubrique: rubriquesIds });
      return { documentId, rubriquesIds };
    },

    async createRubrique(request: { rubriqueName: string; parentRubriqueId: Id }): Promise<void> {
      const parentId = Number(request.parentRubriqueId);
      const data = { name: request.rubriqueName, parentRubrique: request.parentRubriqueId };
      // After a lost answer, one of the same name that was there before isn't taken for the new one.
      const collection = await step<Rubriques>((asked) =>
        mainChannel.request('store:rubrique:getCollection', { ...asked, parentId }),
      );
      const created = await step<Rubrique>((asked) =>
        mainChannel.request('store:rubrique:create', { ...asked, data, collection }),
      );
      const node = { r: Number(created.id), n: created.get('name'), i: 1 };
      const [entry] = convert({ r: parentId, n: '', s: [node] }, this.$state);
      const parent = this.rubriquesById[parentId];
      (parent ? (parent.children ??= []) : this.tree).push(entry!);
    },
  },
});

store.registerModule(useRubriques, pinia);

declare module '@/corvex/state-modules/store' {
  interface StateModules {
    rubriques: typeof useRubriques;
  }
}
