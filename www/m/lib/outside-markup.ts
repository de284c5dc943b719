import { getDynamicQivUrl } from './helpers-urls';

/* What keeps markup from outside in the box that the page gives it, and the players in it harmless. */

/** Styles that change how something looks, never where it lies. */
const LOOK =
  /^(color|background(-color)?|font(-(family|style|weight|variant.*))?|text-(align|decoration(-(line|style|color))?|transform)|vertical-align|list-style(-(type|position))?|border(-\w+)*-(style|color|collapse|radius)|white-space(-collapse)?|direction|float|clear|table-layout)$/;
/** Styles that reach over the neighbours when they are large or negative. */
const SPACING = /^(font-size|text-indent|(margin|padding|border)(-\w+)*)$/;
const MOST: Record<string, number> = { px: 80, pt: 60, em: 4, rem: 4, '%': 300 };
/** Any other element lets its content flow out of a height that is too small. */
const SIZED = 'img, video, iframe, svg, hr, table, tr, td, th';
/** Around any other element, padding and borders don't push the lines apart: they paint over them. */
const BOXES = `${SIZED}, p, div, section, article, aside, h1, h2, h3, h4, h5, h6, ul, ol, li, dl, dd, blockquote, figure, pre`;
const LENGTH = /(-?[\d.]+(?:e[+-]?\d+)?)([a-z%]*)/g;
const COLOR = /#\w+|(rgb|hsl)a?\([^()]*\)/g;

/** The page's other classes make veils, dialogs and bars. The last ones are the platform's marks of terms. */
const HARMLESS_CLASS =
  /^(text-(left|center|right|justify|muted|bold|italic)|icon(-[\w-]+)?|[\w-]+_hl_class)$/;

function isModest(element: Element, property: string, value: string): boolean {
  const share = /^(padding|border(?!.*radius))/.test(property) && !element.matches(BOXES) ? 0.1 : 1;
  const lengths = value.toLowerCase().replace(COLOR, '');
  if (lengths.includes('(')) return false;
  return [...lengths.matchAll(LENGTH)].every(([, number, unit = '']) => {
    const most = unit === '%' && property !== 'font-size' ? 10 : (MOST[unit] ?? 0);
    return Number(number) >= 0 && Number(number) <= most * share;
  });
}

function isKept(element: Element, property: string, value: string): boolean {
  if (property === 'width') return /^([\d.]+(px|pt|em|%)|auto)$/.test(value);
  if (property === 'height') return element.matches(SIZED) && !value.includes('(');
  // Any other number would hold against the bold of an editor, or outlast its end.
  if (property === 'font-weight')
    return /^(bold|normal)$/.test(value) || (/^[6-9]00$/.test(value) && !element.matches('b, strong'));
  if (property === 'line-height') return /^[12](\.\d+)?$/.test(value);
  if (property.startsWith('border-image')) return value === 'initial';
  return (LOOK.test(property) || SPACING.test(property)) && isModest(element, property, value);
}

function confineStyle(element: Element): void {
  const { style } = element as Partial<ElementCSSInlineStyle>;
  for (const property of Array.from(style ?? [])) {
    if (!isKept(element, property, style!.getPropertyValue(property))) style!.removeProperty(property);
  }
  if (style?.width) style.maxWidth = '100%';
  // Only what the browser has read and we have seen
  if (style?.cssText) element.setAttribute('style', style.cssText);
  else element.removeAttribute('style');
}

/** Texts name the platform's pictures from its root, wherever the page stands that shows them. */
function findPicture(picture: Element): void {
  const address = picture.getAttribute('src') ?? '';
  if (!address.startsWith('data.php?')) return;
  const url = getDynamicQivUrl(address);
  // An editor there stores what it is given.
  const isFound = new URL(address, document.baseURI).href === new URL(url, document.baseURI).href;
  if (!isFound) picture.setAttribute('src', url);
}

export function confine(element: Element): void {
  if (element.hasAttribute('style')) confineStyle(element);
  const classes = [...element.classList].filter((name) => HARMLESS_CLASS.test(name));
  if (classes.length > 0) element.setAttribute('class', classes.join(' '));
  else element.removeAttribute('class');
  findPicture(element);
  if (element.localName === 'svg') element.removeAttribute('transform');
}

/** A player of another site stays, without power over the page. Any other page becomes a link to it. */
export function sandboxFrame(frame: Element): void {
  const given = frame.getAttribute('src')?.trim().replace(/^\/\//, 'https://') ?? '';
  const url = /^https?:\/\//i.test(given) && URL.canParse(given) ? new URL(given) : undefined;
  if (!url) {
    frame.remove();
    return;
  }
  const title = frame.getAttribute('title') || url.hostname;
  // One of our own pages could lift its sandbox.
  const isPlayer = url.protocol === 'https:' && url.origin !== window.location.origin;
  const attributes = isPlayer
    ? {
        src: url.href,
        title,
        class: 'embedded-player',
        sandbox: 'allow-scripts allow-same-origin allow-presentation',
        allow: 'fullscreen',
        loading: 'lazy',
        referrerpolicy: 'strict-origin',
      }
    : { href: url.href, target: '_blank', rel: 'noopener noreferrer' };
  const safe = frame.ownerDocument.createElement(isPlayer ? 'iframe' : 'a');
  for (const [name, value] of Object.entries(attributes)) safe.setAttribute(name, value);
  if (!isPlayer) safe.textContent = title;
  frame.replaceWith(safe);
}
