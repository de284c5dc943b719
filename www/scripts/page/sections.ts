import type { Markup } from '@classic/shell/markup/fragments';
import type { Module } from './modules/module';

/** A place of a module that the user can open. */
export interface Section {
  key: string;
  text: Markup;
  /** The query to ask the server with; by default module and section. */
  url?: string;
  /** Whether it has a left pane; by default as what it stands in. */
  isSplitted?: boolean;
  /** A line follows it in menus. */
  separator?: boolean;
  disabled?: boolean;
  subsections?: Sections | false;
  /** Runs in the place of any request. */
  onclick?(this: Module): void;
  /** Its `onclick` does something on whatever page shows: nobody can begin there. */
  isCommand?: boolean;
}

export type Sections = Record<string, Section>;

/** Where the user wants to go. Modules may read further fields. */
export interface NavigationRequest {
  mod?: string;
  section?: string;
  subsection?: string;
  /** The older name of `subsection`. */
  action?: string;
  /** With the module "admin": the section of the module that `section` names. */
  sub_section?: string;
  /** An escaped query with further fields of the request. */
  url?: string;
  [field: string]: string | undefined;
}

/** The modules that have tabs, in their order. */
export const modules: Record<string, Module> = {};

/** The modules that show as sections of the administration module. */
export const moduleInAdmin: Record<string, Module> = {};

/** The key of the module whose tab shows a module. */
export const resolvePublicModule = (key: string) => (key in modules || !modules.admin ? key : 'admin');

/** A basket of documents is a page like any other, although its address calls it an action. */
export const isBasket = ({ action }: NavigationRequest) => action === 'basket';

type Attribute = 'url' | 'onclick' | 'isSplitted' | 'text';

/** What a request leads to: the records from the innermost one outwards, and its query by default. */
function resolve({ mod = '', section, subsection, action }: NavigationRequest) {
  const [key, sectionKey = '', subKey = ''] =
    mod in modules ? [mod, section, subsection ?? action] : ['admin', mod, section];
  const module = modules[key];
  const outer = module?.sections[sectionKey];
  const inner = outer?.subsections ? outer.subsections[subKey] : undefined;
  // The server knows an administered module by its own key.
  const [first, second] = key === mod ? [outer && sectionKey, inner && subKey] : [inner && subKey];
  const url = [`mod=${mod}`, first && `section=${first}`, second && `action=${second}`]
    .filter(Boolean)
    .join('&');
  const records: Partial<Pick<Section, Attribute>>[] = [inner, outer, module].filter(
    (record) => record !== undefined,
  );
  return { records, url, section: inner ?? outer };
}

/** An attribute of the place that a request leads to, or that place's record. Only `url` and `onclick` aren't inherited. */
export function getModuleAttribut(request?: NavigationRequest): Section | undefined;
export function getModuleAttribut<Name extends Attribute>(
  request: NavigationRequest | undefined,
  attribute: Name,
): Section[Name] | undefined;
export function getModuleAttribut(request?: NavigationRequest, attribute?: Attribute): unknown {
  if (!request) return undefined;
  const { records, url, section } = resolve(request);
  if (!attribute) return section;
  if (attribute === 'url') return records[0]?.url ?? url;
  if (attribute === 'onclick') return records[0]?.onclick;
  return records.find((record) => record[attribute] !== undefined)?.[attribute];
}
