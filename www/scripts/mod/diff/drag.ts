import { SELECTED } from '@classic/document/lines/lines';
import { createNode } from '@classic/shell/markup/fragments';
import { all } from '@classic/shell/nodes';
import { html } from '@/lib/html';

/** Drags a line, with the other selected ones if it is among them, as "tr12,tr15". */
export function onDocDragStart({ currentTarget, dataTransfer }: DragEvent, inMailerViewContext = true): void {
  if (!(currentTarget instanceof Element) || !dataTransfer) return;
  const group = inMailerViewContext
    ? all(`tbody tr.${SELECTED}`).map(({ id }) => id)
    : all('.body-list-resume-document input:checked').map(({ id }) => `tr${id}`);
  const ids = group.includes(currentTarget.id) ? group : [currentTarget.id];
  dataTransfer.setData('text', ids.join(','));
  const icon = ids.length > 1 ? 'icon-content-copy' : 'icon-doc-text';
  const picture = createNode(html`<div class="dragged-documents"><i class="${icon}"></i>${ids.length}</div>`);
  document.body.append(picture);
  dataTransfer.setDragImage(picture, 10, 10);
  // The browser has its own copy by then.
  setTimeout(() => picture.remove());
}
