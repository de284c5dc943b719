import { stringifyRequest } from '@classic/shell/io/query';
import { localization } from '@classic/shell/labels';
import { html, type Html } from '@/lib/html';

/** What one tab of the ontology window shows. */
export interface Entry {
  /** Of its ontology. */
  uri: string;
  /** Its name; empty for a new one. */
  concept: string;
  /** "view", "graph", "edit", "clone" or "new". */
  mode: string;
  className: string;
}

const isNew = ({ mode }: Entry) => !['view', 'graph', 'edit', 'clone'].includes(mode);

function writeLabel(entry: Entry, modeName: string, className = entry.className): string {
  if (isNew(entry)) return `${modeName} ${className}`;
  if (entry.mode === 'graph') return modeName;
  return entry.mode === 'view' ? entry.concept : `${entry.concept} ${modeName}`;
}

/** Not unique: names may differ in nothing but other characters. */
export const plainIdOf = (entry: Entry) => writeLabel(entry, entry.mode).replace(/\W/g, '');

/** Whether two belong in the same tab. There is one for all graphs, and callers don't always know an entry's class. */
export function sharesTab(one: Entry, other: Entry): boolean {
  if (one.mode !== other.mode) return false;
  if (one.mode === 'graph') return true;
  const isSameClass =
    one.className === other.className || (!isNew(one) && !(one.className && other.className));
  return isSameClass && one.uri === other.uri && one.concept === other.concept;
}

export const contentQueryOf = ({ className: classname, concept, uri, mode }: Entry) =>
  stringifyRequest({
    includeJS: 1,
    mod: 'onto',
    section: 'ont',
    action: 'myAction',
    classname,
    concept,
    uri,
    mode,
    tab: 'addcontent',
  });

/** The server's sheets and scripts know these classes and ids. */
export function drawLabel(entry: Entry, id: string): Html {
  const modeName = localization.find(`onto_mode_${entry.mode}`) ?? entry.mode;
  const label = writeLabel(entry, modeName, localization.find(`onto_class_${entry.className}`));
  return html`<span id="${id}" class="spaceArea tab-div">
    <span class="tab-left-corner"></span>
    <span class="tab-spacecolor"><span class="ontoColorDiv${entry.mode}"></span></span>
    <span class="renameSpaceArea tab-content">
      <span class="labelTabOnto" name="${id}">&nbsp;${label}</span>
      <i
        class="menuTabOnto tab-ss-menu qivTab__more icon-angle-down"
        id="menuTabOntoButton${id}"
        name="bMenu${id}"
        aria-hidden="true"
      ></i>
    </span>
    <span class="modif"></span>
  </span>`;
}
