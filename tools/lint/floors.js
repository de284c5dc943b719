/** Imports go down only. */
import { dirname, join, relative } from 'node:path';

const ROOT = join(import.meta.dirname, '../..');

/** The floors below `www`, from the ground up. The folders of one floor may import each other. */
const FLOORS = [
  ['m/lib', 'm/app', 'm/consts', 'm/events', 'm/routes', 'm/message-channels'],
  ['m/ui'],
  ['m/corvex'],
  ['m/fenwold'],
  ['scripts/shell'],
  ['scripts/dialogs'],
  ['scripts/bridges'],
  ['scripts/page'],
  ['scripts/widget'],
  ['scripts/document', 'scripts/editor-plugins', 'scripts/tree', 'scripts/space'],
  ['scripts/mod'],
  ['scripts/units'],
];
const START = /^www\/m\/(main|controller|router|states)$/;
const FRAMEWORK = /^(backbone(\..+)?|underscore|jquery)$/;
const SHOW_THE_PORTAL = ['korvane', 'orbelle'];

const isIn = (path, folder) => path === folder || path.startsWith(`${folder}/`);
/** The full-screen layer is a widget of the kit, under the id that screens know it by. */
const inTheKit = (path) => path.replace('www/m/lib/helpers/state-navigation/', 'www/m/ui/');
const floorOf = (path) =>
  FLOORS.findIndex((folders) => folders.some((folder) => isIn(inTheKit(path), `www/${folder}`)));
/** The routes of every application are merged on the ground floor. */
const applicationOf = (path) => /^www\/m\/fenwold\/([^/]+)\/(?!constants\/routes$)/.exec(path)?.[1];

function resolve(source, file) {
  if (source.startsWith('.')) return join(dirname(file), source).replaceAll('\\', '/');
  return source.replace(/^@\//, 'www/m/').replace(/^@classic\//, 'www/scripts/');
}

/** Why `from` may not import `to`, if it may not. */
function objection(from, to, { isType, isLazy }) {
  if (isIn(from, 'platform')) {
    const isShared = isType || to === 'www/m/consts' || !isIn(to, 'www');
    return !isShared && 'The server shares constants and types with the client, nothing else.';
  }
  if (!isIn(from, 'www')) return false;
  if (FRAMEWORK.test(to)) {
    const isDoor = isIn(from, 'www/m/lib/mvc') || from === 'www/m/message-channels';
    return !isDoor && 'The view framework comes through @/lib/mvc.';
  }
  if (isIn(to, 'platform'))
    return to !== 'platform/testing' && 'The client never imports the stand-in server.';
  if (!isIn(to, 'www')) return false;
  if (isIn(from, 'www/scripts/capture') !== isIn(to, 'www/scripts/capture')) {
    return "The bookmarklets stand alone: they run in other people's pages.";
  }
  if (isIn(from, 'www/m') && isIn(to, 'www/scripts')) {
    return !isType && from !== 'www/m/lib/classic' && 'The door to classic code is @/lib/classic.';
  }
  // A type costs nothing at run time, and the application object starts everything.
  if (isType || floorOf(from) < 0 || from === 'www/m/app') return false;
  if (from === 'www/scripts/bridges/front-end' && to === 'www/m/main') return false;
  if (START.test(to)) return 'Only the start of the application imports this: talk to it over the channels.';

  const [own, other] = [applicationOf(from), applicationOf(to)];
  if (isIn(from, 'www/scripts')) {
    if (other) return 'Classic screens reach an application over the bridges and channels only.';
    return (
      !isLazy && floorOf(to) > floorOf(from) && 'Upward there are only types and `lazy(() => import(…))`.'
    );
  }
  if (own && other && own !== other) {
    return (
      !(other === 'harrowby' && SHOW_THE_PORTAL.includes(own)) && "An application doesn't import another one."
    );
  }
  const isRoutes = isIn(to, 'www/m/fenwold') && !other;
  return !isRoutes && floorOf(to) > floorOf(from) && 'Imports go down only: fenwold, corvex, ui, lib.';
}

export default {
  create(context) {
    const file = relative(ROOT, context.filename).replaceAll('\\', '/');
    // A test takes a main path through its real neighbours, on whichever floor they are.
    if (file.endsWith('.test.ts')) return {};
    const check = (node) => {
      if (typeof node.source?.value !== 'string') return;
      const message = objection(file.replace(/\.(ts|vue)$/, ''), resolve(node.source.value, file), {
        isType: node.importKind === 'type' || node.exportKind === 'type',
        isLazy: node.type === 'ImportExpression',
      });
      if (message) context.report({ node, message });
    };
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportAllDeclaration: check,
      ExportNamedDeclaration: check,
    };
  },
};
