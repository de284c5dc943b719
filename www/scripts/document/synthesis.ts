/*
 * Adds, links, counts and shows the syntheses of a document. Adding goes through a window or a
 * dialog, and both lead to `readSyntheses`, which fetches the model anew and then announces the
 * change. Linking and unlinking take a shorter way: the markup in the answer to the request goes
 * straight into the page, together with the new count. `toggleSynthesis` works on a view inside
 * the document's block and does nothing as long as none stands there.
 */
import { createView } from '@classic/bridges/views';
import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { platformUrl } from '@classic/shell/io/addresses';
import { change } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { openWindow } from '@classic/shell/windows';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type { Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { smoothScroll } from './blocks';
import type { DocumentView } from './document-view';
import { isShown, lifeOf, setShown } from './elements';

/* The syntheses that gather a document with others. */

/** In milliseconds: the press by which the user comes back to the page is meant for what he sees there. */
const AFTER_PRESS = 600;

/** The synthesis view follows the model, and the toolbar the notification. */
export function readSyntheses(id: Id): void {
  // The cache would still hold the model from before the change. The event waits for the new one,
  // and after a failed request none is sent.
  void mainChannel
    .request('store:capitalized-document:getItem', { id, useCache: false })
    .done(() => ventChannel.trigger('synthesisChange', id));
}

/** With `expertOpinion` a new synthesis opens in a window; else the user chooses one. */
export function addSynthese(
  id: Id,
  sections: string | undefined,
  title: string,
  expertOpinion = false,
  _rootPath = '',
  status = '',
): false {
  if (expertOpinion) {
    // The sections come separated by commas and leave separated by colons: "12,15" becomes
    // "12:15".
    const rubs = sections?.replaceAll(',', ':');
    const fields = {
      attach: 1,
      status,
      action: 'a_edit_new',
      edit: 1,
      title,
      rubs,
      id_rubrique: 0,
      type: 'syn',
    };
    const query = stringifyRequest({ mod: 'diff', section: 'view', ...fields, 'f_attached_doc[0]': id });
    openWindow({ url: platformUrl(`mod.php?${query}`), name: 'qiv_popup', width: 750, height: 750 });
    const life = lifeOf(id);
    const follow = () => {
      readSyntheses(id);
      life.later(AFTER_PRESS, () => ventChannel.trigger('documentsChange'));
    };
    // Nothing reports what was done in the window, so the first return to the page counts as the
    // moment to read again, whether or not something was saved. The signal drops the listener if
    // the document's life ends before that.
    window.addEventListener('focus', follow, { once: true, signal: life.signal });
  } else {
    const query = stringifyRequest({
      f_doc: id,
      id_rubrique: sections,
      title_article: title,
      createNew: false,
    });
    const path = `mod.php?mod=diff&section=validate&action=ag_attach&view=mailer&${query}`;
    // While `ValidForm` isn't defined, the optional call gives undefined, which counts as a
    // refusal: nothing is read again.
    const attach = async () => {
      // The dialog's own script sends its form.
      if (!(await window.ValidForm?.())) return false;
      readSyntheses(id);
      return true;
    };
    showQIVDialog(path, attach, 'diag_diff_myspace_new_empty_doc', null, {
      modal: true,
      validateLabel: htmlLabel('main_save'),
    });
  }
  // Comes at once on both ways, before the window or the dialog has led to anything.
  return false;
}

/**
 * Changes both the block and the count or neither, so that the two never disagree through this
 * call. `step` is added to the count, thus negative for a removal.
 */
export function updateViewSynthesis(id: Id, _editMode: boolean, markup: string, step: number): void {
  const [block, count] = [byId(`synthesis_content_${id}`), byId('synt_count')];
  if (!block || !count) {
    console.log(`synthesis ${block ? 'synt_count' : 'synthesis_content_'}${id} not found `);
    return;
  }
  // The number is read from the page itself, so the text has to begin with digits. "4" with a step
  // of -1 becomes "3".
  count.textContent = String(Number.parseInt(count.textContent, 10) + step);
  showFragment(block, asHtml(markup));
}

export async function linkSynthesis(id: Id, syntId: Id, editMode: boolean, step: 1 | -1): Promise<void> {
  const block = byId(`synthesis_content_${id}`);
  const fields = {
    artId: id,
    syntId,
    isOpened: Number(block !== null && isShown(block)),
    editMode: Number(editMode),
  };
  const answer = await change(step > 0 ? 'diff.addSynthesis' : 'diff.deleteSynthesis', fields);
  // Reached only when the request has succeeded; otherwise the page stays as it was and the caller
  // gets the rejection. The block is looked up again by its id, since it may have been replaced
  // during the wait.
  updateViewSynthesis(id, editMode, answer.html ?? '', step);
}

export function initSynthesis(view: DocumentView, model: CapitalizedDocument): void {
  const id = model.id!;
  const { annexes, docType, title } = model.attributes;
  // Gives the ids in the comma-separated form that `addSynthese` takes as its sections, such as
  // "12,15".
  const docRubrique = model
    .get('rubriques')
    .map((section) => section.id)
    .join(',');
  void createView({
    target: byId(`synthese_${id}`),
    where: 'replace',
    module: 'corvex',
    component: 'synthesis',
    regionId: `synthese_${id}_view`,
    viewOptions: {
      model,
      annexes,
      idArticle: id,
      docType,
      docTitle: title,
      docRubrique,
      documentViewer: view,
    },
    // Its tab may have been chosen before it came.
    onRender: ({ el }) => setShown(el, view.PropertyTabSelect === 'attach'),
  });
}

export function toggleSynthesis(id: Id): void {
  const syntheses = byId(`synthese_${id}`)?.querySelector<HTMLElement>('.synthesis-view');
  if (!syntheses) return;
  // `checkVisibility` also takes the surrounding elements into account: a view that is switched on
  // inside a closed block counts as hidden, and goes on to be opened below.
  if (syntheses.checkVisibility()) return setShown(syntheses, false);
  // The tab's own button also opens the block around it.
  if (!byId(`attach_${id}`)?.checkVisibility()) byId(`attach${id}`)?.click();
  setShown(syntheses, true);
  // Scrolls last, when the opened view already takes up its room.
  smoothScroll(`#synthese_${id}`);
}
