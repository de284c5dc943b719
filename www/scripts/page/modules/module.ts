import { noteContent } from '@classic/shell/history';
import { change } from '@classic/shell/io/ask';
import { IOTOOLS } from '@classic/page/iotools';
import { mergeQueryString, stringifyRequest } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import type { Markup } from '@classic/shell/markup/fragments';
import { Owner } from '@classic/shell/owner';
import { sidesOf, type Context } from '@classic/page/context';
import { pageView } from '@classic/page/page-view';
import { HeaderMenu } from '@classic/shell/builders/header-menu';
import {
  getModuleAttribut,
  type NavigationRequest,
  type Section,
  type Sections,
} from '@classic/page/sections';

declare module '@classic/shell/io/ask' {
  interface Actions {
    /** Tells the server where the user is, when no page was asked of it. */
    'main.set_path': { fields: { current_path: string } };
  }
}

/** A section without a key takes its name in the record. */
export type SectionRecords = Record<string, Omit<Section, 'key'> & { key?: string }>;

export interface ModuleOptions {
  /** The `mod` of its requests. */
  key: string;
  sections: SectionRecords;
  text?: Markup;
  isSplitted?: boolean;
  /** Its name only opens the menu of its sections. */
  noclick?: boolean;
}

/** Nothing on the screen depends on it: without it, only the next reload would begin elsewhere. */
function rememberPlace(path: NavigationRequest): void {
  change('main.set_path', { current_path: JSON.stringify(path) }).catch(() => {});
}

/** A section has turned to another of its places by itself: "back" and a reload come back to it. */
export function notePlace(path: NavigationRequest, context = pageView.getCurrentContext()): void {
  if (!context) return;
  context.params = stringifyRequest(path);
  if (context === pageView.getCurrentContext()) noteContent(context);
  rememberPlace(path);
}

/** What shows has got another address, as after the first save of something new: the former one is no place any more. */
export function renamePlace(path: NavigationRequest): void {
  pageView.setContextParams(stringifyRequest(path));
  rememberPlace(path);
}

/** A part of the classic page with a tab and sections. As it is, the server draws them. */
export class Module {
  static readonly NAME: string = 'Module';

  readonly key: string;
  text: Markup;
  sections: Sections = {};
  isSplitted: boolean;
  noclick: boolean;
  disabletab?: boolean;
  fullClientSideModule?: boolean;
  currentSection: string | false = false;
  private stay = new Owner();

  constructor({ key, sections, text, isSplitted = true, noclick = false }: ModuleOptions) {
    if (!key || !sections) throw new Error('Missing parameter for module.');
    this.key = key;
    this.text = text ?? T(`${key}_module_name`, key);
    this.isSplitted = isSplitted;
    this.noclick = noclick;
    this.setSections(sections);
  }

  /** Ends when the user leaves the module; each visit has its own. */
  get visit(): Owner {
    return this.stay;
  }

  setSections(sections: SectionRecords): void {
    const keyed = Object.entries(sections).map(
      ([name, { key = name, ...section }]) => [key, { key, ...section }] as const,
    );
    this.sections = Object.fromEntries(keyed);
  }

  /** Runs the section's own action, or has the server draw it. `initial` marks the first display of the page. */
  display(given: NavigationRequest = {}, _initial = false): void {
    const request: NavigationRequest = { mod: this.key, ...given };
    request.subsection ??= request.sub_section;
    const onclick = getModuleAttribut(request, 'onclick');
    if (onclick) return onclick.call(this);
    const query = this.addInfoToURL(getModuleAttribut(request, 'url')!, request.url);
    pageView.requestContent(
      query,
      getModuleAttribut(request, 'isSplitted') === false ? { pos: 'right' } : {},
    );
  }

  /** Another context comes forward. What this one's page needs outside its panes has to be there again at `resume`. */
  setAside(_contextId: string): void {}

  /** The user has come back to a context that shows this module, maybe after `removeModule`. Its panes are as they were. */
  resume(_request: NavigationRequest): void {}

  /** The browser leads back to a place, with which the module has kept something. It is about to show. */
  recall(_kept: object): void {}

  /**
   * The user has left. Subclasses add what they made outside the panes. With `isSetAside` he has only gone to another
   * context, whose panes show by now, and finds this one's as they were.
   */
  removeModule(_isSetAside?: boolean): void {
    IOTOOLS.abortRequestsForModule(this.key);
    this.stay.end();
    this.stay = new Owner();
  }

  /** A query with the fields of an escaped one; its own fields hold. */
  addInfoToURL(url: string, extra?: string): string {
    return extra ? mergeQueryString(unescape(extra), url) : url;
  }

  BuildHeader(): HTMLElement {
    return new HeaderMenu(this.text).Build();
  }

  /**
   * Begins a section that the client draws, and answers the empty panes to draw in (with `loadInto`). A reload, of
   * the context or of the page, comes back with `path`.
   */
  protected enter(
    path: NavigationRequest,
    isSplit = Boolean(getModuleAttribut(path, 'isSplitted')),
  ): Context['panes'] {
    const context = pageView.beginContent(stringifyRequest(path), isSplit)!;
    for (const side of sidesOf('both')) pageView.setContent(side, context.id, '');
    rememberPlace(path);
    return context.panes;
  }
}
