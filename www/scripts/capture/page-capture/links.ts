import { make } from '../common/dom';

/** The platform's site descriptors may tell better what a link is about, and from when. */
export type Link = HTMLAnchorElement & { guessText?: string; guessDate?: string };

export interface Gathered {
  links: Link[];
  /** The addresses of those that are offered as chosen. */
  preselection: string[];
}

type Pattern = RegExp | string;

const ADDRESS_IN_TEXT = /\b(?:https?|ftp):\/\/[^\s<>"']*[^\s<>"'.,;:!?)\]]/g;

export function GetTextContent(link?: Link | null): string {
  return link?.guessText || link?.textContent || link?.innerText || '';
}

/** `search` leaves no state in a pattern that is marked as global. */
export const matches = (text: string, pattern: Pattern) => text.search(pattern) >= 0;

/** Tells which links of a site are worth offering. The platform's script makes one for each site that it knows. */
export class SiteLinkDescriptor {
  name = 'default';
  url_regexp: Pattern = /./;
  css_selector = 'a[href]';
  black_list: Pattern[] = [/\.(css|js|ico)(\?|$)/i];
  /** The links that match are offered as chosen. */
  white_list: Pattern[] = [];
  allowed_protocols = ['http', 'https', 'ftp'];
  declare filterLinks?: (links: Link[]) => Link[];
  declare extractDate?: (links: Link[]) => void;

  init(
    name?: string,
    url_regexp?: Pattern,
    css_selector?: string,
    black_list?: Pattern[],
    white_list?: Pattern[],
  ) {
    if (name) this.name = name;
    if (url_regexp) this.url_regexp = url_regexp;
    if (css_selector) this.css_selector = css_selector;
    if (black_list) this.black_list = [...this.black_list, ...black_list];
    if (white_list?.length) this.white_list = white_list;
    return this;
  }

  getLinks(address: string, context?: HTMLElement): Gathered {
    let links = this.matchWithRegexpArray(this.selectAnchorsFromCss(context), this.black_list, false);
    links = this.filterLinks?.(links) ?? links;
    if (links.length === 0) links = this.getAnchorsFromText(context);
    links = this.uniqueAnchor(this.simplifyLocalLinks(links, address));
    this.extractDate?.(links);
    return { links, preselection: this.getPreselectedLinks(links) };
  }

  selectAnchorsFromCss(context: ParentNode = document): Link[] {
    return this.getAnchorsFromHTML([...context.querySelectorAll<Link>(this.css_selector)]);
  }

  getAnchorsFromHTML(anchors: Link[]): Link[] {
    // The links of drawings have no text as their address.
    return anchors.filter(
      ({ href }) =>
        typeof href === 'string' && this.allowed_protocols.some((one) => href.startsWith(`${one}:`)),
    );
  }

  matchWithRegexpArray(links: Link[], patterns: Pattern[], return_if_matches: boolean): Link[] {
    return links.filter(
      ({ href }) => patterns.some((pattern) => matches(href, pattern)) === return_if_matches,
    );
  }

  getAnchorsFromText(context: HTMLElement = document.body): Link[] {
    const addresses = (context.innerText ?? context.textContent).match(ADDRESS_IN_TEXT) ?? [];
    return addresses.map((href) => make('a', { href }, href));
  }

  /** A link to a place in this very page leads to nothing new. */
  simplifyLocalLinks(links: Link[], address: string): Link[] {
    const page = address.split('#')[0];
    return links.filter(({ href, hash }) => href.split('#')[0] !== page || /^#[!/]/.test(hash));
  }

  /** One link for each address, at the place of the first: the one with the longest label. */
  uniqueAnchor(links: Link[]): Link[] {
    const byAddress = new Map<string, Link>();
    for (const link of links.filter(({ href }) => href)) {
      const known = byAddress.get(link.href);
      if (!known || GetTextContent(link).length > GetTextContent(known).length)
        byAddress.set(link.href, link);
    }
    return [...byAddress.values()];
  }

  getPreselectedLinks(links: Link[]): string[] {
    return this.matchWithRegexpArray(links, this.white_list, true).map(({ href }) => href);
  }
}
