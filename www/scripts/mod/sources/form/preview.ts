/*
 * Opens a preview of what the source form describes, without saving it. The current values of the
 * form become the query of the dialog's address, and a waiting sign shows until the dialog has
 * rendered or ended.
 */
import { createQIVDialog } from '@classic/dialogs/form-dialog';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { byId } from '@classic/shell/nodes';
import { sourceForm, valueOf } from './source-form';

/**
 * A mode that isn't listed here is previewed as 'news'.
 */
const MEDIA_TYPES: Record<string, string> = {
  qiv_any_media: 'all',
  qiv_forums: 'forum',
  qiv_blogs: 'blog',
  qiv_rss: 'rss',
  qiv_links: 'links',
};

/** They read addresses, and take no query. */
const WITHOUT_QUERY = new Set(['qiv_rss', 'qiv_links']);

function previewQuery(form: HTMLFormElement): string {
  // The two lists update for this form before `listed` reads their hidden fields; in the other
  // order, the query could carry older values.
  window.rezirarurez_source_restrict_hostDynList?.updateConfigItem(form);
  window.rezirarurez_source_urlsDynList?.updateConfigItem(form);
  const listed = (name: string) =>
    form.querySelector<HTMLInputElement>(`.hidden_CFrezirarurez_source_${name}`)?.value;
  // For 'qiv_sites' the real mode stands in another control: with 'qiv_blogs' in trendmode, the
  // query gets the mode 'qiv_blogs' and the media type 'blog'.
  const mode = valueOf(valueOf('selmode') === 'qiv_sites' ? 'trendmode' : 'selmode');
  return stringifyRequest({
    restrict_host: listed('restrict_host'),
    urls: listed('urls'),
    query: WITHOUT_QUERY.has(mode) ? '' : valueOf('rezirarurez_source_querycairnel'),
    language_restrict: valueOf('language_restrict'),
    mode,
    media_type: MEDIA_TYPES[mode] ?? 'news',
  });
}

/** Shows what the source in the form would bring. */
export function cairnelPreview(): void {
  const form = sourceForm();
  if (!form) return;
  const dialog = createQIVDialog(
    `ajax.php?mod=data&action=cairnelpreview&mode=cairnel&${previewQuery(form)}`,
    false,
    'cairnel_preview',
    { editable: false, modal: true, errorLabel: htmlLabel('preview_unavailable') },
  );
  // Leaves before the waiting sign is touched, as nothing new would be rendered to hide it.
  if (dialog.alreadyFound) return;
  const showWaiting = (isWaiting: boolean) =>
    byId('preview_load_indic')?.style.setProperty('display', isWaiting ? 'inline' : 'none');
  showWaiting(true);
  dialog.onRendering = () => showWaiting(false);
  // Covers a dialog that ends before it has rendered. Hiding the sign twice does no harm.
  dialog.owner.onEnd(() => showWaiting(false));
  dialog.initAndShow();
}
