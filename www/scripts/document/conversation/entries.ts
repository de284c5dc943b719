/* The lines of the lists of histories and conversations, in the module and in the widgets. */
import { htmlLabel, TF } from '@classic/shell/labels';
import { asHtml, createNode } from '@classic/shell/markup/fragments';
import { outsideHtml } from '@classic/shell/markup/outside';
import { pageView } from '@classic/page/page-view';
import { html, serverHtml, type Html } from '@/lib/html';
import type { ConversationEntry, HistoryEntry } from './protocol';

export const CONVERSATION_CLASSES = 'body-list-resume-document body-list-resume-conv conv';

/** A link to another classic page changes the panes, and doesn't load the page anew. */
function followInPlace(event: MouseEvent): void {
  const link = event.target instanceof Element && event.target.closest('a');
  if (!link || event.ctrlKey || event.metaKey || event.shiftKey || !pageView.getCurrentContext()) return;
  const isOurs = link.origin === location.origin && link.pathname.endsWith('/index.php');
  const query = new URLSearchParams(link.search);
  // Such a link may be a user's: it can show a page, never do something.
  const isPlace = [...query.keys()].every((name) => ['mod', 'section', 'id', 'group'].includes(name));
  if (!isOurs || !isPlace || query.get('mod') !== 'conso' || query.get('section') !== 'view') return;
  event.preventDefault();
  pageView.requestContent(String(query));
}

export function createEntry(classes: string, content: Html): HTMLElement {
  const entry = createNode(html`<div class="conso-entry ${classes}">${content}</div>`);
  entry.addEventListener('click', followInPlace);
  return entry;
}

export const historyHeader = ({ user, date, access }: HistoryEntry) =>
  html`<div class="header">
    <b>${outsideHtml(user)}</b>&nbsp;&nbsp;<span class="time">${outsideHtml(date)}</span> ${asHtml(access)}
  </div>`;

/** The platform makes `access`, as it does the icon; the rest holds what people typed. */
export function publishedInfo({ user_name: author, date, access }: ConversationEntry): Html {
  const text = TF('conso_published_info', outsideHtml(author).text, outsideHtml(date).text, access);
  return html`<div class="info"><span>${serverHtml(text)}</span></div>`;
}

export const countLabel = (count: number) =>
  count < 2 ? htmlLabel('conso_single_input', count) : htmlLabel('conso_nb_inputs', count);
