/*
 * Serves the tree of sections, flat or nested, and changes which sections documents are filed in.
 * Rows know only their parent, so each tree is built by looking for children from the top down.
 * Searches and paths first collect the sections to reach with their ancestors, then build just
 * those branches.
 */
import type { Call } from '../core/call';
import { many, one, text } from '../core/fields';
import { resource, type Endpoint } from '../core/resource';
import type { Rubrique } from '../data/types';

declare module '../core/resource' {
  interface Resources {
    rubriques: Rubrique;
  }
}

/** A node of the tree as the classic pages know it. */
interface Node {
  r: number;
  n: string;
  /** 1: the person may file documents in it. */
  i: number;
  /**
   * Tells of children even where they are not included, so a branch cut off by the depth can be
   * recognised.
   */
  hasChild: boolean;
  s?: Node[];
}

/**
 * A null parent selects the top sections.
 */
const childrenOf = (parent: string | null, { table }: Call) =>
  table('rubriques').filter(({ parentId }) => parentId === parent);

/** A node with its children down to a depth, or with those alone that lead to some sections. */
function node(rubrique: Rubrique, call: Call, depth: number, onlyTo?: Set<string>): Node {
  // With onlyTo the depth plays no part: the set alone decides how far the branch goes. Otherwise
  // a depth of 1 gives the node alone and 2 adds its children.
  const children = childrenOf(rubrique.id, call);
  const shown = onlyTo ? children.filter(({ id }) => onlyTo.has(id)) : depth > 1 ? children : [];
  return {
    r: Number(rubrique.id),
    n: rubrique.name,
    i: call.may('editor') ? 1 : 0,
    hasChild: children.length > 0,
    ...(shown.length > 0 && { s: shown.map((child) => node(child, call, depth - 1, onlyTo)) }),
  };
}

/**
 * The nodes hang under a nameless root, which has the number 0 when no start is given.
 */
const tree = (start: string | null, nodes: Node[]) => ({
  respType: 'OK',
  YUIParam: { hrub: [{ r: Number(start ?? 0), n: '', s: nodes }] },
});

/** The tree as far as it leads to these sections. */
function pathsTo(ids: string[], call: Call): object {
  // Each section is followed up through its parents until none is found. The ancestors must be in
  // the set as well, because node descends only through members of it.
  const wanted = new Set<string>();
  for (const id of ids) {
    for (let step = call.table('rubriques').get(id); step; step = call.table('rubriques').get(step.parentId))
      wanted.add(step.id);
  }
  const tops = childrenOf(null, call).filter(({ id }) => wanted.has(id));
  return tree(
    null,
    tops.map((top) => node(top, call, 1, wanted)),
  );
}

/** The ids of the sections that documents are filed in, by document. */
const filing = (documents: string[], call: Call) =>
  Object.fromEntries(documents.map((id) => [id, call.find('capitalized-documents', id).rubriques]));

const rubriques = resource('rubriques', {
  type: 'Rubrique',
  rows: (world) => world.rubriques,
  show: ({ id }, call) => ({ hasChildren: childrenOf(id, call).length > 0 }),
  write: 'editor',
  accepts: { name: text({ required: true }) },
  blank: (call) => ({
    name: '',
    // The client says where by a name of its own.
    parentId: one('rubriques')(call.body.parentRubrique, call.data),
  }),
});

/**
 * The routes below are spread over those of the resource, so one with the same key replaces it.
 */
const endpoint: Endpoint = {
  ...rubriques,
  routes: {
    ...rubriques.routes,
    /** Sections by their ids, or the children of one; the top ones when no parent is named. */
    'GET /rubriques'(call) {
      // When ids are asked for, all sections are handed to call.list and the parent is ignored.
      const { query, table } = call;
      const parent = query.text('parent_id');
      return call.list(
        'rubriques',
        query.has('id')
          ? table('rubriques').all()
          : childrenOf(parent && parent !== '0' ? parent : null, call),
      );
    },
    'GET /rubriques-tree'(call) {
      const start = call.query.text('start_rub');
      // Both a missing start and "0" mean the root; another start is looked up first.
      const parent = start && start !== '0' ? call.find('rubriques', start).id : null;
      const depth = call.query.number('depth') ?? 1;
      return tree(
        parent,
        childrenOf(parent, call).map((child) => node(child, call, depth)),
      );
    },
    'GET /rubriques-search-to-root': (call) => {
      // The text comes as filter, while the query passed to call.matching carries it as q.
      const found = call.matching(
        'rubriques',
        call.table('rubriques').all(),
        call.query.with({ q: call.query.text('filter') }),
      );
      return pathsTo(
        found.map(({ id }) => id),
        call,
      );
    },
    'GET /rubriques-for-documents': (call) => filing(call.query.list('f_doc'), call),
    'POST /rubriques-for-documents'(call) {
      call.need('editor');
      const { addedRubriquesIds, deletedRubriquesIds, documentsIds } = call.body;
      const [added, deleted] = [addedRubriquesIds, deletedRubriquesIds].map((ids) =>
        many('rubriques')(ids, call.data),
      );
      const documents = many('capitalized-documents')(documentsIds, call.data);
      for (const id of documents) {
        const document = call.find('capitalized-documents', id);
        // Removal comes before adding, so a section named in both lists ends up filed. Sections
        // [1, 2] with 2 deleted and 1 and 3 added give [1, 3]; the Set drops the second 1.
        const others = document.rubriques.filter((rubrique) => !deleted!.includes(rubrique));
        document.rubriques = [...new Set([...others, ...added!])];
      }
      // The filing is read after the loop, so the answer shows the new state.
      return filing(documents, call);
    },
    'POST /capitalized-documents/:id/rubriques'(call) {
      const document = call.find('capitalized-documents');
      // Here the ids replace the whole list of sections, unlike the route above, which adds and
      // removes.
      call.change('capitalized-documents', document, { rubriques: call.body.rubriquesIds });
      return { documentId: document.id, rubriquesIds: document.rubriques };
    },
    'GET /rubriques-path-to-root': (call) => pathsTo(call.query.list('rubriquesIds'), call),
  },
};

export default endpoint;
