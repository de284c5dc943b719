/*
 * A path names every level from the body down to an element: "BODY>DIV.post entry#main>P". A selector is what the
 * user keeps of it; each of its levels may stand at any depth below the one before.
 */

const PATH_TAG =
  /^(DIV|TR|TD|TH|SPAN|A|TABLE|EM|STRONG|SMALL|B|UL|LI|DD|DT|I|P|CITE|SECTION|ASIDE|TIME|ARTICLE)$|H[1-7]/;
/** A name with one of the signs of a selector in it would be read as something else. */
const PLAIN_NAME = /^[^\s.#>;]+$/;
/** A page of the platform that shows an outside page holds it in this. */
const CONTAINER = /^.+>DIV#_main_content_(?=>|$)/;

/** For each level of a path, the indexes of the parts that are kept. */
export type Marks = Set<number>[];

export const isSeparator = (part: string) => part === '.' || part === '#';

const classesOf = (element: Element) => [...element.classList].map((name) => name.toLowerCase());
const idOf = (element: Element) => (element.getAttribute('id') ?? '').toLowerCase();

/** Elements that only hold others together, such as forms and table bodies, add no level. */
export function levelOf(element: Element): string | undefined {
  const tag = element.tagName.toUpperCase();
  if (!PATH_TAG.test(tag)) return undefined;
  const classes = classesOf(element).filter((name) => PLAIN_NAME.test(name));
  const id = idOf(element);
  return tag + (classes.length > 0 ? `.${classes.join(' ')}` : '') + (PLAIN_NAME.test(id) ? `#${id}` : '');
}

export const withoutContainer = (path: string) => path.replace(CONTAINER, 'BODY');

/** "SPAN.date main#pub" has the parts SPAN, ".", date, main, "#" and pub. */
export const sel_split = (level: string): string[] => level.match(/[.#]|[^\s.#]+/g) ?? [];

export const splitPath = (path: string) => path.split('>').map(sel_split);

function readLevel(parts: string[]) {
  const idAt = parts.includes('#') ? parts.indexOf('#') : parts.length;
  return { tag: parts[0], classes: parts.slice(2, idAt), id: parts[idAt + 1], idAt };
}

/** Where the parts of a selector's level stand in a level of a path, if all of them do. */
function fit(saved: string[], level: string[]): number[] | undefined {
  const [wanted, own] = [readLevel(saved), readLevel(level)];
  if (wanted.tag !== own.tag || (wanted.id && wanted.id !== own.id)) return undefined;
  if (!wanted.classes.every((name) => own.classes.includes(name))) return undefined;
  return [0, ...wanted.classes.map((name) => level.indexOf(name, 2)), ...(wanted.id ? [own.idAt + 1] : [])];
}

/** Marks a selector on a path, from the last level upward. */
export function markSelector(path: string, selector: string): Marks {
  const levels = splitPath(path);
  const saved = selector ? splitPath(selector) : [];
  const marks = levels.map(() => new Set<number>());
  for (let index = levels.length - 1; index >= 0 && saved.length > 0; index--) {
    const found = fit(saved.at(-1)!, levels[index]!);
    if (!found) continue;
    marks[index] = new Set(found);
    saved.pop();
  }
  return marks;
}

/** Switches one part of a level. A class or an id needs its tag, and a level keeps its classes or its id. */
export function togglePart(parts: string[], marked: Set<number>, index: number): Set<number> {
  if (marked.has(index)) return new Set(index === 0 ? [] : [...marked].filter((other) => other !== index));
  const { idAt } = readLevel(parts);
  return new Set([0, index, ...[...marked].filter((other) => other > idAt === index > idAt)]);
}

export function buildSelector(path: string, marks: Marks): string {
  const levels = splitPath(path).map((parts, level) => {
    const isKept = (index: number) => marks[level]!.has(index);
    const { tag, classes, id, idAt } = readLevel(parts);
    const kept = classes.filter((_name, index) => isKept(index + 2));
    return (
      isKept(0) && tag + (kept.length > 0 ? `.${kept.join(' ')}` : '') + (isKept(idAt + 1) ? `#${id}` : '')
    );
  });
  return levels.filter(Boolean).join('>');
}

/** The first element at or below a node that a selector designates. */
export function recurseFind(node: Element, selector: string): Element | false {
  const levels = splitPath(selector).map(readLevel);
  const search = (element: Element, depth: number): Element | false => {
    const { tag, classes, id } = levels[depth]!;
    const fits =
      element.tagName.toUpperCase() === tag &&
      (!id || idOf(element) === id) &&
      classes.every((name) => classesOf(element).includes(name));
    if (fits && depth === levels.length - 1) return element;
    for (const child of element.children) {
      const found = search(child, fits ? depth + 1 : depth);
      if (found) return found;
    }
    return false;
  };
  return search(node, 0);
}
