import { Html, serverHtml } from '@/lib/html';
import { loadScriptFile } from '@classic/shell/io/answer';
import { guardForms } from '@classic/shell/guarded-forms';
import { untilActive } from '@classic/shell/nodes';
import { endOwnersIn } from '@classic/shell/owner';
import { followPopovers } from '@classic/shell/popovers';
import { armHandlers, disarmHandlers } from './handlers';
import { cleanOutsideMarkup } from './outside';
import { runScript } from '@classic/shell/scripts';

/** What the protocol defines as markup: `Html` from our code, a string from the server's scripts. */
export type Markup = Html | string;

export type Content = Html | Node;

/** Elements that hold what documents and users say, not the platform. */
const HOLDERS = '[data-content-type]';
const RUNNABLE = 'script:is(:not([type]), [type=""], [type$="javascript" i])';

export const asHtml = (markup: Markup | null | undefined | false): Html =>
  markup instanceof Html ? markup : serverHtml(String(markup || ''));

function parse(markup: Html): { content: DocumentFragment; scripts: Element[] } {
  const template = document.createElement('template');
  template.innerHTML = disarmHandlers(markup.text);
  for (const holder of template.content.querySelectorAll(HOLDERS)) cleanOutsideMarkup(holder);
  const scripts = [...template.content.querySelectorAll(RUNNABLE)];
  for (const script of scripts) script.remove();
  const content = document.adoptNode(template.content);
  armHandlers(content);
  guardForms(content);
  followPopovers(content);
  return { content, scripts };
}

async function runInOrder(scripts: Element[]): Promise<void> {
  for (const script of scripts) {
    const address = script.getAttribute('src');
    if (address) await loadScriptFile(address);
    else runScript(script.textContent);
  }
}

/**
 * The one way by which markup enters a classic page: its handlers and script links work, its scripts run once it is
 * in place, and whatever lived in the content that it replaces ends.
 */
export function showFragment(
  place: Element,
  given: Content,
  where: 'replace' | 'append' | 'prepend' = 'replace',
) {
  const { content, scripts } = given instanceof Html ? parse(given) : { content: given, scripts: [] };
  const shown = [...content.childNodes];
  if (where === 'replace') {
    endOwnersIn(place);
    place.replaceChildren(content);
  } else place[where](content);
  const run = () => void runInOrder(scripts).catch(console.error);
  const wait = scripts.length > 0 ? untilActive(place) : undefined;
  // Until then, something else may have taken its place.
  if (wait)
    void wait.then(() => (shown.length === 0 || shown.some(({ isConnected }) => isConnected)) && run());
  else run();
}

/** The first element of some markup, not in the page yet. Its handlers work; its scripts are left out. */
export function createNode<E extends Element = HTMLElement>(markup: Html): E {
  return parse(markup).content.querySelector<E>('*')!;
}

/** Runs the scripts of some markup that is shown elsewhere without them. */
export function evalScripts(markup: Markup): void {
  runInOrder(parse(asHtml(markup)).scripts).catch(console.error);
}
