import { platformUrl } from '@classic/shell/io/addresses';
import { all, byId, one } from '@classic/shell/nodes';
import { openWindow } from '@classic/shell/windows';
import type { Id } from '@/lib/mvc';

/* The lines of the list as the server draws them. */

export const SELECTED = 'row_selected';

export const lineOf = (id: Id) => byId(`tr${id}`);

export const idOfLine = (line: Element) => line.id.slice(2);

export const allLines = () => all('#list_article tr, #content_list tr');

/** The box's id is the bare number of its document, which other elements of the page may have too. */
export const boxOf = (id: Id) => one<HTMLInputElement>(`[name="f_doc[]"][id=${JSON.stringify(String(id))}]`);

export const allBoxes = () => all<HTMLInputElement>('input[type="checkbox"][name="f_doc[]"]');

export const selectedLineIds = () => all(`tbody tr.${SELECTED}`).map(idOfLine);

/** Says which document is open, whatever is ticked. */
export function markOpenLine(id: Id): void {
  for (const line of allLines()) line.ariaCurrent = line.id === `tr${id}` ? 'true' : null;
}

export function updateTooltip(id: Id, summary: string): void {
  const holder = lineOf(id)?.querySelector<HTMLElement>('[data-summary]');
  if (holder) holder.title = summary;
}

/** The page on which a document is read and edited in a window of its own. */
export const editorAddress = (id: Id) =>
  platformUrl(`mod.php?mod=diff&section=view&action=a_edit&module=diff&id_art=${encodeURIComponent(id)}`);

/** Opens a document in a window of its own. */
export const openEditor = (id: Id) =>
  void openWindow({ url: editorAddress(id), name: `qiv_document_${id}`, width: 900, height: 760 });
