interface OpenList {
  node: HTMLElement;
  margin: number;
}

/** The dot or number before a line, or nothing where it isn't one of ours to draw: letters may be referred to in the text. */
function signOf(line: Element): { mark: Element; number?: string } | undefined {
  const mark = line.querySelector('span');
  const [, number, dot] = /^\s*(?:(\d{1,3})[.)]|([^\w\s]|[oqv]))\s+$/.exec(mark?.textContent ?? '') ?? [];
  return mark && (number || dot) && line.textContent.trimStart().startsWith(mark.textContent.trimStart())
    ? { mark, number }
    : undefined;
}

/** A word processor copies its lists as paragraphs, with a typed dot or number before each. */
export function restoreLists(markup: string): string {
  if (!markup.includes('MsoList')) return markup;
  const holder = document.createElement('template');
  holder.innerHTML = markup;
  let open: OpenList[] = [];
  for (const line of holder.content.querySelectorAll<HTMLElement>('p[class*="MsoList"]')) {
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
    sign.mark.remove();
    const item = document.createElement('li');
    item.append(...line.childNodes);
    open.at(-1)!.node.append(item);
    line.remove();
  }
  return holder.innerHTML;
}
