/**
 * Which scripts come in one file. A browser fetches six files at a time, and each round is one more wait: so what the
 * screens that are opened most need is grouped by the screens that share it. The bundler splits the rest by itself.
 */
import { existsSync } from 'node:fs';
import type { Rolldown } from 'vite';
import { filesIn } from './sources.ts';

type Group = Rolldown.CodeSplittingGroup;
type Graph = Parameters<Extract<Group['name'], (...given: never[]) => unknown>>[1];

const PORTAL = 'm/fenwold/harrowby';

const KORVANE = 'm/fenwold/korvane';

const inWww = (file: string) => file.slice('www/'.length);
const korvaneView = (path: string) => `${KORVANE}/components/${path}.view.ts`;

/** Classic pages show the portal's states too. */
const FRONT_END = ['m/main.ts', 'm/states.ts', `${PORTAL}/state_definition.ts`];

/** The portal's first page, and what every form needs. Most of it is shared by all applications and classic pages. */
const START = [...FRONT_END, `${PORTAL}/main.ts`, 'm/ui/core/hold.ts'];

/** The units that every classic page starts with. */
const CLASSIC_START = ['qivController', 'qivInterface', 'qivModuleTab', 'qivContextTab', 'qivModuleTools'];

/** Most classic screens show something of the front-end. */
const BRIDGES = ['components', 'frames', 'state-view'].map((name) => `scripts/bridges/${name}.ts`);

/** Most topics begin with their latest documents, and many entities. */
const LATEST = `${PORTAL}/components/widget/recent-documents.view.ts`;

/** Each screen with the modules from which all that it first shows is imported. */
const SCREENS: Record<string, string[]> = {
  topic: [`${PORTAL}/state-modules/dashboard-state.ts`, LATEST],
  widgets: filesIn(
    'www/m/corvex/components',
    /^((charts|tagcloud).views.[\w-]+|widget.+-widget)\.view\.ts$/,
  ).map(inWww),
  alert: ['m/corvex/components/modal-generic/views/modal-generic.view.ts'],
  entity: [`${PORTAL}/state-modules/entity-state.ts`, LATEST],
  document: [`${PORTAL}/state-modules/document-state.ts`],
  search: [`${PORTAL}/state-modules/metasearch-state.ts`],
  feed: ['m/fenwold/quillet/controller_quillet.ts'],
  newsletter: ['m/fenwold/korvane/newsletter-page.ts'],
  contribute: ['m/fenwold/contribute/main.ts'],
  classic: ['scripts/main.ts', ...BRIDGES, ...CLASSIC_START.map((unit) => `scripts/units/${unit}.ts`)],
};

/**
 * Small modules that the classic page loads together. Unlike a screen, such a bundle takes no module from outside its
 * folders, and so cuts no file of the portal in two.
 */
const BUNDLES: Record<string, { starts: string[]; within: RegExp }> = {
  // What the server's markup calls in documents and widgets, in the portal too
  'classic-globals': {
    starts: ['scripts/units/qivDiffGlobals.ts', 'scripts/units/qivSpaceStatic.ts'],
    within: /\/www\/scripts\//,
  },
  'classic-modules': {
    starts: filesIn('www/scripts/units', /^qivModule[A-Z]\w+\.ts$/).map(inWww),
    within: /\/www\/scripts\//,
  },
  'classic-fields': {
    starts: ['scripts/units/qivDocumentView.ts'],
    // The portal's widgets have a calendar, and nothing else of these.
    within: /\/www\/scripts\/(widget\/(?!calendar)|units\/qiv(RateBar|DDFileUploader))/,
  },
  'korvane-start': {
    starts: [`${KORVANE}/main.ts`, `${KORVANE}/state_definition.ts`],
    within: /\/www\/m\/(corvex|lib|fenwold\/korvane\/(build|state))/,
  },
  'desk-search': {
    starts: ['diff-chips-selector/diff-chips-selector', 'tree-selector/views/tree-selector'].map(korvaneView),
    within: /\/korvane\/components\//,
  },
  baskets: {
    starts: ['basket/views/basket', 'basket/views/basket-content'].map(korvaneView),
    within: /\/components\/basket\//,
  },
};

/** These start something as soon as they are loaded, so nothing that others need may share their file. */
const STARTS_SOMETHING = /\/www\/(m|scripts|m\/fenwold\/\w+)\/(main|router_\w+)\.ts$/;

/** What more screens than these share comes with the start, unless it is large. */
const FEW_SCREENS = 3;

/** So many characters of source may come with a screen that doesn't need them, if that saves a file. */
const NOT_WORTH_A_FILE = 40_000;

const sizeOf = (graph: Graph, modules: string[]) =>
  modules.reduce((sum, id) => sum + (graph.getModuleInfo(id)?.code?.length ?? 0), 0);

const modulesOf = (loadedBy: Map<string, number>, bits: number) =>
  [...loadedBy.keys()].filter((id) => loadedBy.get(id) === bits);

/** A module and all that it imports plainly. */
function withImports(graph: Graph, starts: string[], isKnown: (id: string) => boolean): Set<string> {
  const found = new Set<string>();
  const add = (id: string) => {
    if (found.has(id) || isKnown(id)) return;
    const module = graph.getModuleInfo(id);
    if (!module && !existsSync(id)) throw new Error(`tools/chunks.ts names ${id}, which doesn't exist.`);
    if (!module) return;
    found.add(id);
    module.importedIds.forEach(add);
  };
  starts.forEach(add);
  return found;
}

/**
 * For each module, the screens that load it, as bits. What a module imports is loaded by the same screens at least,
 * so no two files need each other.
 */
function screensOfModules(graph: Graph, screens: string[][], start: Set<string>): Map<string, number> {
  const loadedBy = new Map<string, number>();
  const missingIn = (bits: number, modules: string[]) => [
    ...withImports(graph, modules, (id) => start.has(id) || ((loadedBy.get(id) ?? 0) & bits) === bits),
  ];
  const addTo = (bits: number, modules: string[]) => {
    for (const id of missingIn(bits, modules)) loadedBy.set(id, (loadedBy.get(id) ?? 0) | bits);
  };

  /** The cheapest way to save a file: its modules join those that more screens load. */
  const cheapestJoin = () => {
    const groups = [...new Set(loadedBy.values())];
    const joins = groups.flatMap((own) => {
      const modules = modulesOf(loadedBy, own);
      const wider = groups.filter((bits) => bits !== own && (bits & own) === own);
      return wider.map((bits) => ({ bits, modules, cost: sizeOf(graph, missingIn(bits, modules)) }));
    });
    return joins
      .filter(({ cost }) => cost < NOT_WORTH_A_FILE)
      .toSorted((a, b) => a.cost - b.cost || a.bits - b.bits)[0];
  };

  screens.forEach((modules, index) => addTo(1 << index, modules));
  for (let join = cheapestJoin(); join; join = cheapestJoin()) addTo(join.bits, join.modules);
  return loadedBy;
}

export function screenChunks(root: string): Group {
  const at = (paths: string[]) => paths.map((path) => `${root}/${path}`);
  let names: Map<string, string> | undefined;

  const nameModules = (graph: Graph) => {
    const start = withImports(graph, at(START), () => false);
    const shared = withImports(graph, at([...FRONT_END, `${KORVANE}/main.ts`]), () => false);
    const isPortal = (id: string) => id.startsWith(`${root}/${PORTAL}/`) && !shared.has(id);
    const named = new Map([...start].map((id) => [id, isPortal(id) ? 'portal' : 'core']));
    const loadedBy = screensOfModules(graph, Object.values(SCREENS).map(at), start);
    for (const bits of new Set(loadedBy.values())) {
      const screens = Object.keys(SCREENS).filter((_name, index) => bits & (1 << index));
      const modules = modulesOf(loadedBy, bits);
      const whole = [...withImports(graph, modules, (id) => start.has(id))];
      const isEarly = screens.length > FEW_SCREENS && sizeOf(graph, whole) < NOT_WORTH_A_FILE;
      for (const id of isEarly ? whole : modules)
        if (named.get(id) !== 'core') named.set(id, isEarly ? 'core' : screens.join('-'));
    }
    for (const [name, { starts, within }] of Object.entries(BUNDLES)) {
      for (const id of withImports(graph, at(starts), (one) => named.has(one)))
        if (within.test(id)) named.set(id, name);
    }
    return named;
  };

  return {
    name: (id, graph) =>
      STARTS_SOMETHING.test(id) ? null : ((names ??= nameModules(graph)).get(id) ?? null),
    debugName: 'screens',
    includeDependenciesRecursively: false,
  };
}
