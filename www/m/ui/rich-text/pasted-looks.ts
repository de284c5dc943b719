import { restoreLists } from './word-lists';

/** The tokens of our own pages, by the property in which browsers copy what an element looks like on them. */
const OWN_LOOKS = {
  'background-color': ['--bg', '--surface', '--sunken'],
  color: ['--text', '--text-2', '--text-3', '--primary'],
  'font-family': ['--sans', '--serif'],
  'font-size': ['--font-xs', '--font-sm', '--font-md', '--font-lg', '--font-xl', '--font-2xl'],
  'font-weight': ['--bold'],
};
/** Browsers write these into what they copy from a page. A text in an editor has neither, so that its author's choices stay. */
const COPIED = '[style*="box-sizing"], [style*="text-stroke"]';

/** The editor's tools take away these elements, but no such style. */
const EMPHASIS = [
  ['font-weight', /^(bold|[6-9]00)$/, 'strong'],
  ['font-style', /^italic$/, 'em'],
] as const;
const BLOCKS = 'p, div, li, td, th, h1, h2, h3, h4, h5, h6';

/** As browsers write it in what they copy. */
function resolve(property: string, token: string): string {
  const probe = document.createElement('span');
  probe.style.setProperty(property, `var(${token})`);
  document.body.append(probe);
  const value = getComputedStyle(probe).getPropertyValue(property);
  probe.remove();
  return value;
}

function nameEmphasis(content: ParentNode): void {
  for (const element of content.querySelectorAll<HTMLElement>(':is(span, p, td)[style]')) {
    for (const [property, value, name] of EMPHASIS) {
      if (!value.test(element.style.getPropertyValue(property))) continue;
      element.style.removeProperty(property);
      // Taking away what is around paragraphs would leave blank lines between them.
      for (const part of [element, ...element.querySelectorAll<HTMLElement>(BLOCKS)]) {
        if (part.style.getPropertyValue(property) || part.querySelector(BLOCKS)) continue;
        const node = document.createElement(name);
        node.append(...part.childNodes);
        part.append(node);
      }
    }
  }
}

/**
 * What is copied from a page takes its ground, ink and size along. Those of our own pages say nothing of a text, and would be
 * printed and sent with it; what its author has chosen stays.
 */
function dropOwnLooks(markup: string): string {
  // Nothing in it loads or runs.
  const holder = document.createElement('template');
  holder.innerHTML = markup;
  const { content } = holder;
  // What the page adds to a text for its reader: menus on pictures, ways to entities, marks on names and on what he searched.
  for (const added of content.querySelectorAll('.picture-with-actions__menu, .ontology-link')) added.remove();
  for (const mark of content.querySelectorAll('.term-mark')) mark.replaceWith(...mark.childNodes);
  const styled = content.querySelectorAll<HTMLElement>(COPIED);
  for (const [property, tokens] of Object.entries(OWN_LOOKS)) {
    const own = new Set(tokens.map((token) => resolve(property, token)));
    for (const { style } of styled)
      if (own.has(style.getPropertyValue(property))) style.removeProperty(property);
  }
  nameEmphasis(content);
  return holder.innerHTML;
}

/** What was copied elsewhere, as a text of its own: to be cleaned like all that comes from outside. */
export const adoptPasted = (markup: string) => dropOwnLooks(restoreLists(markup));
