import { createComponent } from '@classic/bridges/components';
import { createView, type ViewOptions } from '@classic/bridges/views';
import { byId, whenPresent } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { settings } from '@classic/shell/settings';
import { Events } from '@/events';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { korvaneChannel } from '@/message-channels';

/* What the front-end shows in the cells of the server's lists. */

const VIEWER = { module: 'corvex', component: 'document-viewer-generic', where: 'replace' } as const;

/** How to fill each anchor of the list again, by the latest call for it. */
const fillers = new Map<string, () => void>();

// A cell that is drawn anew with a script of its own is filled by then, with newer values.
korvaneChannel.on(Events.DOCLIST_GRID_REFRESH, () => {
  if (!window.mailerView) return;
  for (const [anchor, fill] of Array.from(fillers))
    if (byId(anchor)?.querySelector('.bridged-place') === null) fill();
});

function keepFilled(anchor: string, fill: (element: HTMLElement) => unknown): void {
  const start = (element: HTMLElement) => {
    const line = element.closest('tr');
    if (line && !fillers.has(anchor)) ownerOf(line).onEnd(() => fillers.delete(anchor));
    if (line) fillers.set(anchor, () => keepFilled(anchor, fill));
    fill(element);
  };
  const element = byId(anchor);
  if (element) start(element);
  else whenPresent(`[id=${JSON.stringify(anchor)}]`, start);
}

function showView(anchor: string, options: (element: HTMLElement) => ViewOptions): void {
  if (settings.velquor_path)
    keepFilled(anchor, (target) =>
      createView({ target, where: 'replace', module: 'corvex', ...options(target) }),
    );
}

export function mountDuplicateSummary(docId: Id, anchor: string, duplicateScore?: number): void {
  const padding = anchor.includes('docviewer') && { padding: '0px 10px 0px 0px' };
  const propValues = { id: Number(docId), size: '20px', duplicateScore, ...padding };
  keepFilled(anchor, () =>
    createComponent({
      ...VIEWER,
      target: anchor,
      componentName: 'DuplicateSummary',
      componentOptions: { propValues },
    }),
  );
}

/** `author` is the JSON text of the authors' names by their ids. */
export function mountAuthorSelector(
  docId: Id,
  anchor: string,
  author: string,
  canEdit: string | number,
): void {
  const names: Record<string, string> = JSON.parse(author || '{}') ?? {};
  const currentAuthors = Object.entries(names).map(([id, label]) => ({ label, value: Number(id) }));
  // It may take the place of the button that was pressed for it.
  const autofocus = byId(anchor)?.contains(document.activeElement);
  const propValues = {
    id: Number(docId),
    currentAuthors,
    selectedIds: currentAuthors.map(({ value }) => value),
    readOnly: Number.parseInt(String(canEdit), 10) !== 1,
    autofocus,
  };
  keepFilled(anchor, () => {
    void createComponent({
      ...VIEWER,
      target: anchor,
      componentName: 'AuthorSelector',
      componentOptions: { propValues },
    });
  });
}

/** `documentId` is false for a document that the platform doesn't hold. */
export function setRelevanceVoteItem(
  anchor: string,
  key: string,
  documentId: Id | false,
  average: number | null,
  hasVoted: boolean,
): void {
  showView(anchor, (classicAnchor) => ({
    viewPath: `relevance/relevance-average-inline/relevance-average-inline${documentId === false ? '-indexed' : ''}.view`,
    regionId: `relevance-${key}`,
    viewOptions: { documentId, average, hasVoted, key, classicAnchor },
  }));
}

export function setFakeLevelItem(
  anchor: string,
  key: string,
  documentId: Id,
  value: number | string,
  editable: unknown,
  remoteProcess = false,
  hiddenFormID: string | false = false,
): void {
  const isEditable = editable === true || editable === '1' || editable === 'true';
  showView(anchor, () => ({
    viewPath: 'fake-level/fake-level-selector/fake-level-selector.view',
    regionId: `fake-level-selector-${key}`,
    viewOptions: { editable: isEditable, documentId, value, remoteProcess, hiddenFormID },
  }));
}

/** Shows a document's number of comments on its toolbar and in its line. */
export function updateCommentCount(docId: Id, count: number): void {
  const toolbar = byId(`document_viewer_toolbar${docId}-view`);
  const icon = byId(`nb_comment_${docId}`);
  if (icon && !icon.querySelector('.mat-body-2'))
    icon.insertAdjacentHTML('beforeend', html`<span class="mat-body-2"></span>`.text);
  const labels = [
    toolbar?.querySelector<HTMLElement>('.article-viewer-header-button-comments .btn_labelWrapper'),
    icon?.querySelector<HTMLElement>('.mat-body-2'),
  ];
  for (const label of labels) if (label) label.textContent = String(count);
  for (const part of [...labels, icon]) part?.toggleAttribute('hidden', !(count > 0));
}
