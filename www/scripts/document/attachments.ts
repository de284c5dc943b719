/*
 * Draws the attached files of a document into its viewer element, from the records that
 * `window.attachedFiles` keeps by document id. A new list comes in through `takeFiles`, after
 * `setMainDocument` or `updateJoinedFile` has had the server's answer. From there
 * `createAttachedMenu` settles which file to show, `selectAttach` notes that choice in the record,
 * and `changeAttach` does the drawing. The noted choice is what lets the menu be rebuilt later
 * without losing the reader's place.
 */
import { change, fetchAnswer } from '@classic/shell/io/ask';
import type { Fields } from '@classic/shell/io/query';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { Menu } from '@classic/shell/menus/menu';
import { byId } from '@classic/shell/nodes';
import { isOn } from '@classic/shell/settings';
import { html, safeUrl, type Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { isCurrent, isShown, setShown } from './elements';
import { refreshAttachments } from './joined-files';
import { refusalTeller } from './lines/refusal';
import { armLeaveGuard } from './list-link';
import { viewerLabel } from './preferences';
import type { AttachedFile, AttachedFiles, FilesPayload } from './protocol';
import { switcherOf } from './view-switcher';

/* The display of a document's files. */

const recordOf = (id: Id): AttachedFiles => window.attachedFiles?.[id] ?? { files: [] };
/**
 * Positions here differ from those in the record once an entry is broken: of `[null, {id: 5}]`,
 * the file is at 0 here and at 1 there.
 */
const soundFiles = (id: Id) => recordOf(id).files.filter((file): file is AttachedFile => Boolean(file?.id));
const partOf = <E extends HTMLElement>(id: Id, selector: string) =>
  byId(`attachments_viewer_${id}`)?.querySelector<E>(selector);

function fileMarkup(id: Id, { file, name, type }: AttachedFile): Html {
  const [address, elementId] = [safeUrl(file), `art_origin_${id}`];
  // A secure page wouldn't embed it.
  if (window.location.protocol === 'https:' && !/^(\/|https)/.test(file))
    return html`<a
      id="${elementId}"
      class="extern_url nofocus"
      href="${address}"
      target="_blank"
      rel="noopener"
      >${file}</a
    >`;
  if (type.includes('video'))
    return html`<video id="${elementId}" name="${name}" width="100%" controls>
      <source src="${address}" type="${type}" />
    </video>`;
  // Has to come before the test for markup: `image/svg+xml` matches that one too and would end up
  // in a frame.
  if (type.startsWith('image/')) return html`<img id="${elementId}" src="${address}" alt="${name}" />`;
  // A captured page neither runs nor takes the place of ours.
  if (/html|[/+]xml\b/i.test(type))
    return html`<iframe id="${elementId}" src="${address}" title="${name}" sandbox="allow-popups"></iframe>`;
  return html`<object id="${elementId}" data="${address}" type="${type}" aria-label="${name}">
    <div class="no_viewer has-error">
      <span class="help-block d">${viewerLabel('diff_no_viewer')} (${type})</span>
    </div>
  </object>`;
}

/** Shows the file at a position of all the document's files. */
export function changeAttach(id: Id, key: number): void {
  const [file, viewer] = [recordOf(id).files[key], partOf(id, '.viewer')];
  if (!file || !viewer) return;
  // The same address isn't drawn twice, so a rebuilt menu doesn't restart a video that is playing.
  if (viewer.firstElementChild?.getAttribute('data-file') !== file.file) {
    showFragment(viewer, fileMarkup(id, file));
    viewer.firstElementChild!.setAttribute('data-file', file.file);
    if (file.type === 'text/html') armLeaveGuard();
  }
  // From here on it also runs for a file that is already drawn, since its name, download or main
  // flag may have changed under the same address.
  partOf(id, '.attachment_name')?.replaceChildren(file.name);
  for (const selector of ['.attachment_download', '.attachment_main'])
    setShown(partOf(id, selector), Boolean(file.down));
  partOf(id, '.attachment_download a')?.setAttribute('href', safeUrl(file.down));
  const box = partOf<HTMLInputElement>(id, '.attachment_main input');
  // The box carries the file's id, which `setMainDocument` sends back as `attach_id`.
  if (box) Object.assign(box, { value: file.id, checked: isOn(file.main) });
}

/** Shows the file at a position of the menu, which leaves the broken ones out. */
export function selectAttach(id: Id, position: number): void {
  const [record, file] = [recordOf(id), soundFiles(id)[position]];
  if (!file) return;
  // An id, not a position, so the choice still holds when a new list has another order.
  record.current = file.id;
  changeAttach(id, record.files.indexOf(file));
}

/** Brings the display and its button in line with the files. Answers their menu, where there are several. */
export function createAttachedMenu(id: Id): Menu | undefined {
  const [files, { current }, switcher] = [soundFiles(id), recordOf(id), switcherOf(id)];
  switcher?.showButton(`original${id}`, files.length > 0);
  if (files.length === 0 && switcher?.checkStateById(`original${id}`)) {
    switcher.showButton(`read${id}`, true);
    if (isCurrent(id)) switcher.changeSelectById(`read${id}`);
  }
  setShown(partOf(id, '.arrow'), files.length > 1);
  const opener = partOf(id, '.select');
  opener?.toggleAttribute('disabled', files.length < 2);
  // A file that was chosen before outranks the main one. Ids are compared as strings, so 7 and '7'
  // are the same file.
  const isFirst = (file: AttachedFile) => (current ? String(file.id) === String(current) : isOn(file.main));
  // With no choice yet and the main file at 1, this gives 1. If the chosen file has gone from the
  // list, the search gives -1 and the first file is taken.
  const position = Math.max(0, files.findLastIndex(isFirst));
  const display = byId(`attachments_viewer_${id}`);
  // While the display is hidden, no file is loaded and `current` stays as it was.
  if (display && isShown(display)) selectAttach(id, position);
  if (files.length < 2 || !opener) return undefined;
  const menu = new Menu(`attach_${id}`, opener, {
    clickedIsChecked: true,
    userFunction() {
      this.show();
    },
    mouseClick() {
      selectAttach(id, this.getActiveIndex());
    },
  });
  menu.addItems(
    files.map((file, index) => ({
      text: html`${file.name}`,
      key: String(file.id),
      checked: index === position,
    })),
  );
  return menu;
}

/** The document has other files now. One that is shown by its main file has no read view. */
export function takeFiles(id: Id, files: AttachedFiles['files'], hasMain?: boolean): void {
  const [switcher, view] = [switcherOf(id), window.documentViewer];
  recordOf(id).files = files;
  // Undefined means that nothing is known of a main file, and leaves the button alone.
  if (hasMain !== undefined) switcher?.showButton(`read${id}`, !hasMain);
  if (!view || !isCurrent(id)) return void createAttachedMenu(id);
  view.createAttachedMenu();
  if (hasMain && switcher?.checkStateById(`read${id}`)) switcher.selectFirstAvailableMode(`read${id}`);
}

export async function setMainDocument(id: Id, box: HTMLInputElement): Promise<void> {
  // Read before the request, because `changeAttach` may give the box to another file while the
  // answer is on its way.
  const { checked, value } = box;
  const tell = refusalTeller(id);
  try {
    const action = checked ? 'diff.setMainDocument' : 'diff.unsetMainDocument';
    const { YUIParam } = await change(action, { attach_id: value, doc_id: id });
    takeFiles(id, YUIParam.attachments ?? [], checked);
    refreshAttachments(id);
  } catch (error) {
    // The tick is taken back only while the box still stands for the file that was refused.
    if (box.value === value) box.checked = !checked;
    tell(error);
  }
}

export async function updateJoinedFile(id: Id, fields: string | Fields, blockId: string): Promise<void> {
  const block = byId(blockId);
  const answer = await fetchAnswer<FilesPayload>('mod.php?', fields, { changes: true });
  const { attachments, has_main_doc: hasMain } = answer.YUIParam;
  if (block) showFragment(block, asHtml(answer.html));
  // Without attachments in the answer the list becomes empty, and the undefined that is passed on
  // keeps the read button as it is.
  takeFiles(id, attachments ?? [], attachments && Boolean(hasMain));
}
