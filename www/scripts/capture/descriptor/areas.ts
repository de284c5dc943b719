import { decode } from '../common/script-address';

/** The parts of a document that the collector can be told of, in the order in which they show. */
export const AREAS = {
  resultItemTitle: ['Title of the document', 'Titre du document'],
  resultItemDate: ['Date of the document', 'Date du document'],
  resultItemText: ['Main text', 'Texte principal'],
  resultItemAuthor: ['Author of the document', 'Auteur du document'],
  resultItemDesc: ['Description of the document', 'Descriptif du document'],
  resultCommentsArea: ['Area of the comments', 'Zone des commentaires'],
  resultCommentArea: ['Area of one comment', "Zone d'un commentaire"],
  resultCommentTitle: ['Title of a comment', "Titre d'un commentaire"],
  resultCommentDate: ['Date of a comment', "Date d'un commentaire"],
  resultCommentText: ['Text of the comment', 'Texte du commentaire'],
  resultCommentAuthor: ['Author of a comment', "Auteur d'un commentaire"],
  resultCommentLinks: ['Links to further comments', 'Liens vers les commentaires suivants'],
  resultItemRemove: ['Area to remove', 'Zone à supprimer'],
} as const;

export type Area = keyof typeof AREAS;

export const ALL_AREAS = Object.keys(AREAS) as Area[];

const LIST_AREAS = ['resultItemRemove', 'resultCommentLinks'];
const A_YEAR = 365 * 24 * 3600;

export function offeredAreas(type: string): Area[] {
  if (type === 'type_article') return ALL_AREAS.filter((area) => !area.includes('Comment'));
  if (type === 'type_s2_forum') return ALL_AREAS.filter((area) => !/Item(?!Remove)/.test(area));
  return ALL_AREAS;
}

/** An entry's key is its area's, "_" and its number. */
const areaOf = (key: string) => key.replace(/_\d+$/, '');
const numberOf = (key: string) => Number(/_(\d+)$/.exec(key)?.[1] ?? 0);

export function readCookies(): [name: string, value: string][] {
  return document.cookie.split(/;\s*/).map((cookie) => {
    const [name, ...value] = cookie.split('=');
    return [decode(name!), decode(value.join('='))];
  });
}

/** For all pages of the site; an empty value ends the cookie. */
export function setCookie(name: string, value: string): void {
  const pair = `${encodeURIComponent(name)}=${encodeURIComponent(value)}`;
  document.cookie = `${pair}; path=/; max-age=${value ? A_YEAR : 0}; samesite=lax`;
}

/** What the user has filed under the areas. It is kept in cookies of the site, so that he finds it again. */
export class Entries {
  readonly selectors: Record<string, string> = {};
  readonly paths: Record<string, string> = {};

  /** Answers whether there were any. */
  load(): boolean {
    for (const [name, value] of readCookies()) {
      const [, kind, key] = /^_qiv_([sr])_(.+)$/.exec(name) ?? [];
      if (key && value) (kind === 's' ? this.selectors : this.paths)[key] = value;
    }
    return this.keys().length > 0;
  }

  keys(area?: string): string[] {
    const keys = [...new Set([...Object.keys(this.selectors), ...Object.keys(this.paths)])];
    return area
      ? keys.filter((key) => areaOf(key) === area).toSorted((a, b) => numberOf(a) - numberOf(b))
      : keys;
  }

  /** Where a new entry goes: most areas hold one, a list takes the number that is asked for, or else the next. */
  placeFor(key: string): string {
    const area = areaOf(key);
    const last = this.keys(area).at(-1);
    if (!LIST_AREAS.includes(area)) return `${area}_0`;
    return `${area}_${numberOf(key) || (last ? numberOf(last) + 1 : 0)}`;
  }

  setSelector(key: string, selector: string): void {
    this.selectors[key] = selector;
    setCookie(`_qiv_s_${key}`, selector);
  }

  setPath(key: string, path: string): void {
    this.paths[key] = path;
    setCookie(`_qiv_r_${key}`, path);
  }

  remove(key: string): void {
    this.setSelector(key, '');
    this.setPath(key, '');
    delete this.selectors[key];
    delete this.paths[key];
  }

  /** One field for each area that has a selector. */
  toFields(): Record<string, string> {
    const fields = new Map<string, string[]>();
    for (const [key, selector] of Object.entries(this.selectors)) {
      if (selector) fields.set(areaOf(key), [...(fields.get(areaOf(key)) ?? []), selector]);
    }
    return Object.fromEntries([...fields].map(([area, selectors]) => [area, selectors.join(';')]));
  }
}

/** A descriptor as the platform keeps it. */
export function readDescriptor(xml: string) {
  const root = new DOMParser().parseFromString(xml, 'text/xml');
  if (root.querySelector('parsererror')) return undefined;
  const textOf = (selector: string) => root.querySelector(selector)?.textContent ?? '';
  return {
    type: textOf('source_type').trim(),
    script: textOf('script_onFindCommentLinks'),
    entries: ALL_AREAS.flatMap((area) =>
      textOf(`topo > ${area}`)
        .split(';')
        .map((selector) => selector.trim())
        .filter(Boolean)
        .map((selector) => ({ area, selector })),
    ),
  };
}
