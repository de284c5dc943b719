import { decodeText } from '@/lib/helpers-urls';
import { compileHandler } from '@classic/shell/scripts';

/** Can't be guessed, so markup from outside can't bring handlers under this name. */
const PREFIX = `data-on${crypto.getRandomValues(new Uint32Array(1))[0]}-`;

const TAG = /<!--[\s\S]*?-->|<(script|style|textarea)\b[\s\S]*?<\/\1|<[a-z](?:"[^"]*"|'[^']*'|[^"'>])*>/gi;
const OPENING_TAG = /^<[a-z](?:"[^"]*"|'[^']*'|[^"'>])*>/i;
const HANDLER = /"[^"]*"|'[^']*'|(?<=[\s"'/])on(?=[a-z]+\s*=)/gi;
const SCRIPT_LINK = /^\s*javascript:/i;

/** Renames the inline handlers in a text: the browser reports each one that it parses as a breach of the policy. */
export function disarmHandlers(markup: string): string {
  // Most markup has none, and a table draws much of it.
  if (!/[\s"'/]on[a-z]+\s*=/i.test(markup)) return markup;
  return markup.replace(TAG, (found) =>
    found.replace(OPENING_TAG, (tag) => tag.replace(HANDLER, (word) => (/^on$/i.test(word) ? PREFIX : word))),
  );
}

function takeHandlers(element: Element): [type: string, script: string][] {
  return element
    .getAttributeNames()
    .filter((name) => name.startsWith(PREFIX))
    .map((name) => {
      const script = element.getAttribute(name)!;
      element.removeAttribute(name);
      return [name.slice(PREFIX.length), script];
    });
}

export function dropHandlers(root: ParentNode): void {
  root.querySelectorAll('*').forEach(takeHandlers);
}

/** Gives the renamed handlers and the script links their effect. */
export function armHandlers(root: ParentNode): void {
  for (const element of root.querySelectorAll('*')) {
    for (const [type, script] of takeHandlers(element)) {
      // As a property, `return false` cancels the event, and scripts can call it by its name.
      if (`on${type}` in element) Reflect.set(element, `on${type}`, compileHandler(script));
      else element.addEventListener(type, compileHandler(script));
    }
    if (element.matches('a, area')) armLink(element);
  }
}

function armLink(link: Element): void {
  const address = link.getAttribute('href') ?? '';
  if (!SCRIPT_LINK.test(address)) return;
  const follow = compileHandler(decodeText(address.replace(SCRIPT_LINK, '')));
  // The address stays, for a link that is dragged to the bookmarks; the browser never gets to follow it.
  link.addEventListener('click', (event) => {
    if (event.defaultPrevented) return;
    event.preventDefault();
    follow.call(document.documentElement, event);
  });
}
