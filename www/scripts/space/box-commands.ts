/*
 * Carries out the commands that duplicate, share and delete a widget's box, each through a change
 * request to the server. Duplicating starts at once and holds the place with a waiting message;
 * sharing and deleting first open a dialog, whose callback sends the request. In each case the
 * page changes for good only after the server has answered, so a failed request leaves the
 * widget's own box where it was.
 */
import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { showConfirmDialog, showInformDialog } from '@classic/dialogs/messages';
import { change } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { waitingMessage } from '@classic/shell/markup/waiting';
import { html } from '@/lib/html';
import { noteSpot, returnFocusTo } from '@/ui/core/returning-focus';
import { chartAsJpeg, findChart } from '@classic/widget/graphic/chart-picture';
import { getPortal } from './global-portal';
import type { qivSpaceWidget } from './space-widget';

const FADING_TIME = 600;

export async function duplicateBox({ id, node }: qivSpaceWidget): Promise<void> {
  const portal = getPortal();
  const placeholder = createNode(html`<div class="new_item">${waitingMessage()}</div>`);
  node?.before(placeholder);
  try {
    const answer = await change('space.duplicateItem', { id, positions: portal.getItemsOrder(true) });
    // The placeholder may have left the page while the server worked, or never been in it if the
    // widget has no node. Then there is no place for the copy.
    if (placeholder.isConnected) portal.replaceItem(answer, placeholder);
  } catch (error) {
    placeholder.remove();
    // Thrown on after tidying up, so that the caller still learns of the failure.
    throw error;
  }
}

/** Gives the server a picture of the widget's chart, with what the user says about it. */
export function publishChart(widget: qivSpaceWidget): void {
  // Without a chart no dialog opens.
  const chart = findChart(widget.contentNode);
  if (!chart) return;
  // Chosen when the dialog opens, so a second try from the same dialog sends the same name.
  const name = `p_chart_${Date.now()}`;
  async function share(): Promise<boolean> {
    // The widget may have drawn its chart anew meanwhile.
    const image = await chartAsJpeg(findChart(widget.contentNode) ?? chart!);
    await change(
      'space.shareChart',
      { image_name: `${name}.jpg`, image },
      { form: { id: 'share_chart_form' } },
    );
    // Once the form has closed.
    setTimeout(() =>
      showInformDialog(htmlLabel('space_chart_shared'), false, htmlLabel('space_publish_item')),
    );
    return true;
  }
  const query = stringifyRequest({ mod: 'space', section: 'myspace', action: 'shareGraph', id: widget.id });
  showQIVDialog(`mod.php?${query}`, share, `shareChart${widget.id}`, htmlLabel('space_publish_item'), {
    modal: true,
    validateLabel: htmlLabel('main_share'),
  });
}

/** The box goes once the server has agreed. */
export function deleteBox(widget: qivSpaceWidget): void {
  async function remove(): Promise<boolean> {
    // If this fails, the lines below don't run, and the box neither fades nor goes.
    await change('space.closeBox', { boxId: widget.id });
    widget.node?.classList.add('MySpaceBox--leaving');
    widget.owner.later(FADING_TIME, () => {
      const focused = document.activeElement as HTMLElement | null;
      // Noted while the focused element is still in the box, because removing it would drop the
      // focus. Focus elsewhere on the page is left alone.
      const spot = widget.node?.contains(focused) ? noteSpot(focused) : undefined;
      widget.remove();
      returnFocusTo(spot?.());
      // Both calls come after the removal, so they work on a page without this box.
      getPortal().updateSpace();
      getPortal().saveBoxesPosition();
    });
    return true;
  }
  showConfirmDialog(
    htmlLabel('space_confirm_delete_myspace_item'),
    remove,
    htmlLabel('space_confirm_delete_myspace_item_title', widget.name),
    { validateLabel: htmlLabel('main_delete') },
  );
}
