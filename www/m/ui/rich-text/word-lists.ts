/** Those of any other style than the one for lists say only that they belong to one. */
const LINES = 'p[class*="MsoList"], p[style*="mso-list:l"]';

interface OpenList {
  node: HTMLElement;
  margin: number;
}

/**
 * The dot or number before a line, with the gap after it, or nothing where it isn't one of ours to draw: letters may be
 * referred to in the text. Browsers may leave the dot or number outside of all elements but the line.
 */
function signOf(line: Element): { range: Range; number?: string } | undefined {
  const gap = [...line.querySelectorAll('span')].find(({ textContent }) =>
    /^\s*\u00A0\s*$/.test(textContent),
  );
  if (!gap) return undefined;
  const range = document.createRange();
  range.setStart(line, 0);
  range.setEndAfter(gap);
  const [sign, number] = /^\s*(?:(\d{1,3})[.)]|[^\w\s]|[oqv])\s+$/.exec(range.toString()) ?? [];
  return sign ? { range, number } : undefined;
}

/** A word processor copies its lists as paragraphs, with a typed dot or number before each. */
export function restoreLists(markup: string): string {
  if (!/MsoList|mso-list/.test(markup)) return markup;
  const holder = document.createElement('template');
  holder.innerHTML = markup;
  let open: OpenList[] = [];
  for (const line of holder.content.querySelectorAll<HTMLElement>(LINES)) {
    const sign = signOf(line);
    if (!sign) continue;
    const margin = Number.parseFloat(line.style.marginLeft) || 0;
    const name = sign.number ? 'ol' : 'ul';
    if (line.previousElementSibling !== open[0]?.node) open = [];
    while (open.length > 1 && margin < open.at(-1)!.margin) open.pop();
    if (open.at(-1)?.margin === margin && open.at(-1)?.node.localName !== name) open.pop();
    const around = open.at(-1);
    if (!around || margin > around.margin) {
      const node = document.createElement(name);
      if (sign.number && sign.number !== '1') node.setAttribute('start', sign.number);
      if (around) around.node.lastElementChild!.append(node);
      else line.before(node);
      open.push({ node, margin });
    }
    sign.range.deleteContents();
    for (let left; (left = line.querySelector('span:empty, b:empty'));) left.remove();
    const item = document.createElement('li');
    item.append(...line.childNodes);
    open.at(-1)!.node.append(item);
    line.remove();
  }
  return holder.innerHTML;
}
