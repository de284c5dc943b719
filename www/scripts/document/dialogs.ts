/*
 * Opens the dialogs that concern a document: deleting it, seeing its readers, its thumbnail, the
 * languages of its translation, and a map of given points. The form dialogs take a function that
 * does the request on confirmation, while the translation uses a view dialog. `inputRadioChanged`
 * opens nothing; it adjusts two elements of a copy dialog that is already there.
 */
import { createViewDialog } from '@classic/bridges/views';
import { createQIVDialog, showQIVDialog } from '@classic/dialogs/form-dialog';
import { change, fetchAnswer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { asHtml, createNode, showFragment } from '@classic/shell/markup/fragments';
import { byId, one } from '@classic/shell/nodes';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { returnFocusTo } from '@/ui/core/returning-focus';
import { confirmAction } from './list-link';

export interface GeoPoint {
  lat: string | number;
  lng: string | number;
}

/**
 * The map code is loaded when a map is first asked for.
 */
const loadMaps = lazy(() => import('@classic/widget/graphic/map/named-places'));

const GEO_DIALOG = 'geo_map_dialog';

export function askToDelete(id: Id): void {
  const path = 'ajax.php?mod=diff&section=validate&action=ag_remove_doc&returnJSON=1';
  showQIVDialog(`${path}&${stringifyRequest({ f_del_id_art: id })}`, confirmAction, 'diag_ag_remove', null, {
    modal: true,
    validateLabel: htmlLabel('main_delete'),
  });
}

export function whoRead(url: string, id: Id): void {
  // Reports success after the change was answered; if `change` rejects, the dialog gets the
  // rejection instead of `true`.
  const save = async () => {
    await change('diff.diff_who_read', {}, { form: { id: 'who_read_doc_form' } });
    return true;
  };
  const dialog = createQIVDialog(url, save, null, { modal: true, editable: false });
  dialog.addClass('bigmodal');
  dialog.set('label', htmlLabel('diff_who_read'));
  dialog.set('idArticle', id);
  dialog.initAndShow();
}

export function showGeoMap(points: GeoPoint[]): void {
  const dialog = createQIVDialog(null, null, GEO_DIALOG, htmlLabel('diff_tri_geolocalized'), {
    editable: false,
    modal: true,
  });
  dialog.addClass(GEO_DIALOG);
  // Set before `initAndShow`, since the map needs the body of the rendered dialog to be put in.
  dialog.onRendering = () => {
    const map = createNode(html`<div id="my_${GEO_DIALOG}"></div>`);
    byId(`bdQIV${GEO_DIALOG}`)?.append(map);
    // A point's id is its position in `points`. Coordinates may be text, so "48.5" becomes 48.5.
    const marks = points.map((point, id) => ({ lat: Number(point.lat), lng: Number(point.lng), id }));
    const height = map.offsetHeight;
    // The dialog may have been closed while the map code was loading; then nothing is drawn.
    loadMaps()
      .then(({ showNamedPlaces }) => dialog.owner.hasEnded || showNamedPlaces(map.id, marks, height))
      .catch((error: unknown) => dialog.onFailure(error));
  };
  dialog.initAndShow();
}

export function showThumbnailSelector(picture: Element, address: string, id: Id): void {
  // Taken beforehand, because drawing the answer replaces the holder's content, the picture
  // included.
  const holder = picture.parentElement;
  const save = async () => {
    const url = `ajax.php?${stringifyRequest({ mod: 'diff', action: 'save_thumbnail_images', art_id: id })}`;
    const answer = await fetchAnswer(url, '', { form: { id: `save_thumbnail_images${id}` }, changes: true });
    if (holder) showFragment(holder, asHtml(answer.html));
    // The closing dialog can't give the focus back to a button that has been drawn anew.
    setTimeout(() => {
      // Acts only if the focus has fallen back to the body, so it isn't taken from an element the
      // user has moved to.
      if (document.activeElement === document.body)
        returnFocusTo(holder?.querySelector('button'), { preventScroll: true });
    });
    return true;
  };
  showQIVDialog(address, save, 'dialog_selector_thumbnail', htmlLabel('dialog_selector_thumbnail'), {
    modal: true,
    validateLabel: htmlLabel('main_choose'),
  });
}

export function chooseLanguageAndTranslateFile(id: Id): void {
  void createViewDialog({
    component: 'document-viewer',
    view: 'i18n-choose-dialog',
    regionId: 'i18n_choose_language',
    viewOptions: { docId: id, title: T('translation_choose_languages') },
    dialogOptions: {
      confirmLabel: T('translate'),
      waitOnConfirm: true,
      waitLabel: T('translation_progress'),
      onClose: () => mainChannel.trigger('store:capitalized-document:translate-abort'),
    },
  });
}

/** In the copy dialog, only a copy that is added starts from the document's own sections. */
export function inputRadioChanged(
  group: { getValue(): string },
  targetId: string,
  firstValue: string,
  firstText: string,
): void {
  // 'AddCopy' puts in the given value and text, 'MoveCopy' and 'SimpleCopy' empty both, and
  // another mode leaves them as they are.
  const mode = group.getValue();
  if (!['AddCopy', 'MoveCopy', 'SimpleCopy'].includes(mode)) return;
  const [value, text] = mode === 'AddCopy' ? [firstValue, firstText] : ['', ''];
  const [display, field] = [
    one('#f_listerub_selected .treeviewSelectedText'),
    byId<HTMLInputElement>(targetId),
  ];
  // The shown text and the field that is sent are set separately, and either may be missing.
  if (display) showFragment(display, asHtml(text));
  if (field) field.value = value;
}
