import type { Call } from '../../core/call';
import { asText } from '../../core/form';
import { html, type Html, type HtmlValue } from '../../core/html';
import { boxed } from '../../core/outside-markup';
import { words, type Words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import type { DocumentText } from '../../data/types';
import { mayEdit } from '../../domain/contributions';
import { relevanceOf, textIn } from '../../domain/documents';
import { label } from '../pieces/labels';
import { button, iconButton } from '../pieces/page';
import { js, script } from '../pieces/script';
import { statusChoices } from '../pieces/status';
import { viewerChoices } from './document-access';
import { VIEWER_PICTURES } from './document-pictures';
import { attachedFiles, icon, thumbnail, tight } from './document-pieces';
import { byline, decisions, PROPERTY_TABS, propertyTabs, triangle } from './document-properties';
import { duplicateScoreOf } from '../../domain/duplicates';

/** What a page that shows documents names among its `jsFiles`. */
export const VIEWER_FILES = ['scripts/qivDocumentView.js'];

export interface FragmentOptions {
  /** It has the buttons that lead through the list. */
  inList?: boolean;
  /** The mode that it is asked for in. */
  mode?: string;
  atDiscussion?: boolean;
}

const chosenTab = (call: Call) =>
  PROPERTY_TABS.find((tab) => tab === viewerChoices(call).viewer_selected_tab) ?? 'info';

/** Makes the page's one document view. */
export function viewerScript(
  call: Call,
  id: string | number,
  searchTerms: string[] = [],
  module = 'diff',
): string {
  const pictures = ['sm_down.gif', 'sm_horiz.gif'].map((name) => [name, VIEWER_PICTURES + name]);
  const statuses = Object.entries(statusChoices(call));
  const noSource = call.say(words('No source', 'Pas de source'));
  const variables = {
    statuses,
    module,
    lang: call.language,
    click_to_edit: noSource,
    external_image_list_url: 'server-scripts/ready-pictures.js',
    external_image_list: 'readyPictures',
    ...Object.fromEntries(pictures),
  };
  return js`window.viewerVariables = new ViewerVariables(${variables});
    window.documentViewer = new DocumentView(${id}, ${module}, ${searchTerms});
    Object.assign(documentViewer, { qiv_mm_storage_server: true, PropertyTabConf: 'preserved', PropertyTabSelect: ${chosenTab(call)} });`;
}

function listButtons(call: Call, id: string): Html {
  const one = (name: string, picture: string, text: Words, more?: Record<string, string>) =>
    iconButton(`icon-${picture}`, call.say(text), { class: name, ...more });
  const move = (way: string, picture: string, text: Words) =>
    one(`view_article_list_${way}`, picture, text, { id: `view_article_list_${way}` });
  return html`<div class="classic-document__moves">
    ${move('previous', 'chevron-up', words('Previous document (↑)', 'Document précédent (↑)'))}
    ${move('next', 'chevron-down', words('Next document (↓)', 'Document suivant (↓)'))}
    ${one('classic-document__list', 'th-list', words('Documents of the list', 'Documents de la liste'), { onclick: 'return article_list.displayList(this)' })}
    <div id="arrow_list_${id}" hidden></div>
  </div>`;
}

function fileDisplay(call: Call, document: CapturedDocument): Html {
  const main = html`<label class="checkbox attachment_main">
    <input
      type="checkbox"
      onchange="documentViewer.setMainDocument(this)"
    />${call.say(words('Main document', 'Document principal'))}
  </label>`;
  return html`<div id="attachments_viewer_${document.id}" class="classic-document__files" hidden>
    <div class="classic-document__file-bar">
      <button type="button" class="select mdc-button" aria-haspopup="menu">
        <span class="attachment_name"></span><span class="arrow">${icon('angle-down')}</span>
      </button>
      ${mayEdit(call, document) && main}
      <span class="attachment_download"
        ><a class="mdc-button" download
          >${icon('download-alt')}${call.say(words('Download', 'Télécharger'))}</a
        ></span
      >
    </div>
    <div class="viewer"></div>
  </div>`;
}

function fragmentScript(call: Call, document: CapturedDocument, mode: string): string {
  const { id, truth, mood, votes } = document;
  const editable = call.may('editor') && mayEdit(call, document);
  const bar = (key: string, value: number | null, imgWidth: number) => ({
    id: `${key}_${id}`,
    idContainer: `rate_${key}_${id}`,
    imagesPrefix: `${VIEWER_PICTURES}${key}_`,
    value,
    editable,
    imgWidth,
    imgHeight: 24,
  });
  const votesBar = {
    ...bar('viewer_relevance', relevanceOf(document), 0),
    capitalizedId: id,
    capitalized: call.user.id in votes,
  };
  const duplicateScore = duplicateScoreOf(id, call);
  const upload = { mod: 'diff', action: 'join_file', id_art: id };
  return js`{
    const id = ${id};
    (window.attachedFiles ??= {})[id] = { files: ${attachedFiles(call, document)}, current: null };
    const modes = (Qiv['switcher_view_' + id] = new ViewSwitcher('switcher_view_' + id, {
      ['read' + id]: () => documentViewer.showViewMode(documentViewer.viewer_selected),
      ['original' + id]: () => documentViewer.showOriginalMode(),
      ['edit' + id]: () => documentViewer.showEditMode(),
    }));
    const tabs = ${PROPERTY_TABS}.map((tab) => [tab + id, () => documentViewer.showPropertyTab(tab)]);
    Qiv['switcher_info_view_' + id] = new ViewSwitcher('switcher_info_view_' + id, Object.fromEntries(tabs));

    new qivRelevanceVoteRateBar(${votesBar}).display();
    const bars = { truth: new qivTruthRateBar(${bar('truth', truth, 72)}), mood: new qivMoodRateBar(${bar('mood', mood, 24)}) };
    for (const [key, bar] of Object.entries(bars)) {
      bar.onChange = () => DocumentView.requestKeyAttributeChange(key, id, bar.value);
      bar.display();
    }
    if (${mayEdit(call, document)}) {
      const uploader = new DDFileUploader({
        url: '/ajax.php',
        suffix: id,
        requestParams: ${upload},
        uploadCallback: (answer) => onJoinedFileUploaded(JSON.parse(answer), id) || uploader.onError(),
      });
      Qiv.one('#joined_' + id).append(uploader.render());
    }
    if (${duplicateScore} > 0) mountDuplicateSummary(id, 'docviewer_duplicates_' + id, ${duplicateScore});
    modes.display(id, ${mode});
  }`;
}

/** A document with all that reads and edits it. Its script reports when it can be shown. */
export function documentFragment(
  call: Call,
  document: CapturedDocument,
  options: FragmentOptions = {},
): Html {
  const { id, translations } = document;
  const choices = viewerChoices(call);
  const editable = mayEdit(call, document);
  const files = attachedFiles(call, document).filter(Boolean);
  const modes = { read: !files.some((file) => file?.main), original: files.length > 0, edit: editable };
  const isOffered = (name: string) => Reflect.get(modes, name) === true;
  const mode = [options.mode ?? '', asText(choices.viewer_selected), 'read', 'original'].find(isOffered)!;
  const wanted = asText(choices.i18n);
  const shown = Object.hasOwn(translations, wanted) && wanted !== document.lang ? wanted : 'default';
  const languages = ['default', ...Object.keys(translations).filter((lang) => lang !== document.lang)];

  /** One element for each language. */
  const each = (
    type: 'title' | 'summary' | 'text',
    member: keyof DocumentText,
    draw: (attributes: Html, value: string) => Html,
  ) =>
    languages.map((lang) => {
      const isOwn = lang === 'default';
      const value = textIn(document, isOwn ? document.lang : lang, call)[member];
      const isHidden = lang !== shown || (type === 'text' && mode !== 'read');
      const code = isOwn ? document.lang : lang;
      return draw(
        html`id="${type}_${isOwn ? '' : `${lang}_`}${id}" data-i18n="${lang}" data-article-id="${id}"
        data-content-type="${type}" data-empty-content="${String(!value)}" dir="auto"
        ${code !== 'xx' && html`lang="${code}"`} ${isHidden && html`hidden`}`,
        value,
      );
    });
  const modeButton = (name: keyof typeof modes, text: Words, more?: HtmlValue) =>
    html`<button
      type="button"
      id="${name}${id}"
      aria-pressed="${String(name === mode)}"
      ${!modes[name] && html`hidden`}
      ${more}
    >
      ${call.say(text)}
    </button>`;
  const summaryTool = (text: Words, picture: string, onclick: string) =>
    editable && button({ label: call.say(text), icon: picture, look: 'icon', onclick });
  const isSummaryOpen = choices.summaryOpened !== false;
  const editSummary = js`documentViewer.toggleTriangle(${`summaries_${id}`}, ${`triangle_summaries_${id}`}, null, true); documentViewer.editSummary()`;
  const recompute = words('Compute the summary anew', 'Recalculer le résumé');
  const question = words(
    'Replace the summary by one that is made from the text?',
    'Remplacer le résumé par un résumé tiré du texte ?',
  );
  const askToRecompute = js`showConfirmDialog(${call.say(question)}, () => (documentViewer.recalcSummary(${id}), true), ${call.say(recompute)}, ${{ validateLabel: call.say(words('Replace', 'Remplacer')) }})`;
  const noText = call.say(words('This document has no text.', 'Ce document n’a pas de texte.'));

  return html`<div
    id="content_${id}"
    class="classic-document ${editable && 'editable'}"
    tabindex="-1"
    ${options.atDiscussion && html`data-open-discussion`}
  >
    <div class="mat-toolbar classic-document__bar">
      ${options.inList && listButtons(call, id)}
      <div
        id="switcher_view_${id}"
        class="classic-document__modes"
        role="group"
        aria-label="${call.say(words('Display', 'Affichage'))}"
      >
        ${modeButton('read', words('Text', 'Texte'))}${modeButton('original', words('Files', 'Fichiers'))}
        ${editable && modeButton('edit', words('Edit', 'Modifier'), html`aria-keyshortcuts="e" title="${call.say(words('Edit the text (E)', 'Modifier le texte (E)'))}"`)}
      </div>
      <div class="js-document-toolbar"></div>
    </div>
    <div class="doc_viewer_new">
      ${document.status === 'trash' && html`<p class="document-viewer-header__deleted">${call.say(words('This document has been deleted.', 'Ce document a été supprimé.'))}</p>`}
      <div class="doc_header">
        <div class="classic-document__heading">
          <div class="classic-document__title" role="heading" aria-level="${options.inList ? 2 : 1}">
            ${each('title', 'title', (attributes, title) => tight('div', html`${attributes} class="${editable && 'inplace'}"`, title))}
          </div>
          ${byline(call, document)}
        </div>
        <div class="document_image">${thumbnail(call, document)}</div>
      </div>
      ${decisions(call, document)}
      <div class="classic-document__summary-bar">
        ${triangle(`summaries_${id}`, 'summaryOpened', isSummaryOpen, call.say(words('Summary', 'Résumé')))}
        ${summaryTool(words('Edit the summary', 'Modifier le résumé'), 'pencil', editSummary)}
        ${summaryTool(recompute, 'refresh', askToRecompute)}
        <div class="viewer_toolbar_langSelector"></div>
      </div>
      <div id="summaries_${id}" class="doc_summary" ${!isSummaryOpen && html`hidden`}>
        ${each('summary', 'summary', (attributes, summary) => tight('section', html`${attributes} data-empty-text="${label(call, 'diff_no_summary')}"`, boxed(summary)))}
      </div>
      ${propertyTabs(call, document, choices.detailsOpened === true, chosenTab(call))}
      <div class="article">
        ${each('text', 'body', (attributes, body) => tight('section', html`${attributes} class="article-content reading" data-empty-text="${noText}"`, boxed(body)))}
        ${fileDisplay(call, document)}
      </div>
      <div id="discussion_${id}" class="classic-document__discussion"></div>
    </div>
    <div class="js-document-viewer__mark-menu--${id}"></div>
    <div class="js-view-anchor" hidden></div>
    ${script(fragmentScript(call, document, mode))}
  </div>`;
}
