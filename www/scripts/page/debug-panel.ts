/*
 * Opens a small dialog titled with a request's address and, for a whole page, moves the output
 * that stands ahead of the page's own elements into it.
 */
import { createQIVDialog } from '@classic/dialogs/form-dialog';
import { html } from '@/lib/html';
import { whenPresent } from '@classic/shell/nodes';

const OUTPUT = new Set(['#text', 'BR', 'HR', 'DIV', 'BLOCKQUOTE', 'CODE']);
const PAGE = '#debug_end, #w_content, #layout-doc, #h_window';

function openPanel(id: string, url: string) {
  const panel = createQIVDialog('', null, `${id}_panel`, html`debug - ${url}`, {
    editable: false,
    resizable: true,
  });
  panel.setWidth(700);
  panel.setHeight(400);
  panel.set('xy', [20, 20]);
  panel.initAndShow();
  return panel;
}

export const createDebugPanel = (id: string | undefined, url: string) =>
  id ? openPanel(id, url).getBody().parentElement! : false;

/** Takes what the server printed ahead of the page into a panel. */
export function loadDebug(id: string, url: string): void {
  const body = openPanel(id, url).getBody();
  whenPresent('#debug_end', (end) => {
    // Iterates over a copy, because `childNodes` is live and moving a node out would make the loop
    // skip the next.
    for (const node of Array.from(document.body.childNodes)) {
      // Stops at the first foreign node: of text, `BR`, `SCRIPT`, text, the first two move.
      if (!OUTPUT.has(node.nodeName) || (node instanceof Element && node.matches(PAGE))) break;
      body.append(node);
    }
    end.remove();
  });
}
