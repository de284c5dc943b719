/*
 * Builds the block of the document that opens a discussion, and ties its buttons to the comments,
 * to the editor and to the listener that captures or refuses it. The constructor takes the search
 * over from the viewer and then builds the block once. While building, the listener gets its
 * parameters, and the handlers look it up again by `docid` when they run. The capture and edit
 * tools appear only if the viewer has a rubrique set, and the comments are made only when someone
 * opens them.
 */
import { openCapturedDocument } from '@classic/mod/coll/reader/open-document';
import { qivSourcesReaderListener, readerListenerOf } from '@classic/mod/coll/reader/reader-listener';
import { htmlLabel, T, TF } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { whenPresent } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { getModuleRight, isOn, settings } from '@classic/shell/settings';
import { qivRelevanceRateBar } from '@classic/widget/rate-bar/kinds';
import { cleanExcerpt } from '@classic/shell/markup/outside';
import { html, safeUrl } from '@/lib/html';
import { commentsViewer } from './comments-viewer';
import { formatDate, parseDate } from './dates';
import type { MasterDocument, TalkSearch } from './protocol';
import type { communitySourcesViewer } from './viewer';

/** The platform's own picture, where it has one. */
const pictureOr = (address: string | undefined, icon: string) =>
  address ? html`<img src="${safeUrl(address)}" alt="" />` : icon;

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** Documents are captured with a level of relevance. */
    QIV_RELEVANCE?: Flag;
  }
}

const hasRelevance = () => isOn(settings.QIV_RELEVANCE);
const webAddress = (address: string | false = '') =>
  address && /^https?:\/\//i.test(address) ? safeUrl(address) : '';

/** The document that opens a discussion, with the way to its comments and the controls that capture it. */
export class articleDoc implements TalkSearch {
  static readonly formatDate = formatDate;
  static readonly parseDate = parseDate;

  readonly age_restrict: TalkSearch['age_restrict'];
  readonly query: TalkSearch['query'];
  readonly hyp: TalkSearch['hyp'];
  readonly nbmaxcomments: number;
  readonly htmlDoc: HTMLElement;
  /** Made when the comments are first opened. */
  comments?: commentsViewer;
  /**
   * Field initialisers run before the constructor's body, so the listener exists by the time
   * `build` needs it.
   */
  private readonly listener = new qivSourcesReaderListener();

  constructor(
    private readonly item: MasterDocument,
    private readonly viewer: communitySourcesViewer,
  ) {
    // These four are copied because the article passes itself to `commentsViewer` as the context
    // of its search.
    this.age_restrict = viewer.age_restrict;
    this.query = viewer.query;
    this.hyp = viewer.hyp;
    this.nbmaxcomments = viewer.nbmaxcomments;
    this.htmlDoc = this.build();
  }

  build(): HTMLElement {
    const { item, viewer } = this;
    const { docid, title, nbcomments = 0 } = item;
    const { date, hour } = formatDate(item.date_article).view;
    // The key joins viewer and document, so that two viewers showing the same document get
    // different ids: viewer `v` and document 12 give `more_v_12`.
    const [address, thumbnail, key] = [
      webAddress(item.xurl),
      safeUrl(item.thumbnail || ''),
      `${viewer.id}_${docid}`,
    ];
    // Prepared in any case, but put into the title only when the count is above zero. `Number` is
    // there because the count may come as text.
    const commentsLink = html`<button
      type="button"
      id="external_comments_${key}"
      class="external_comments mdc-button"
      aria-label="${TF('community_comments', nbcomments)}"
      aria-expanded="false"
    >
      <i class="icon-chat" aria-hidden="true"></i>(${nbcomments})
    </button>`;
    const block = createNode(
      html`<div id="w_${docid}" class="document_block reader-item">
        <div class="document_info">
          ${item.formated_date_article || `${date} ${hour}`} - <bdi>${item.author}</bdi> (
          <bdi>${item.server}</bdi> )
        </div>
        <div class="document_title">
          ${address ? html`<a href="${address}" target="_blank" rel="noopener noreferrer" dir="auto">${title}</a>` : html`<span dir="auto">${title}</span>`}
          ${Number(nbcomments) > 0 && commentsLink}
        </div>
        <div class="reader-item__text" dir="auto">
          ${thumbnail && html`<img class="reader-item__picture" src="${thumbnail}" alt="" loading="lazy" referrerpolicy="no-referrer" />`}
          ${cleanExcerpt(item.text)}
        </div>
        <div id="more_${key}" class="community_more" hidden></div>
      </div>`,
    );
    // Without comments there is no button, hence the optional call. The handler needs `htmlDoc`,
    // which is set only once `build` has returned; a click comes later than that.
    block
      .querySelector('.document_title > .external_comments')
      ?.addEventListener('click', () => this.getComments());
    // The address given here is `xurl`, or `url` where that is empty; it doesn't pass through
    // `webAddress`, which serves only the link of the title.
    this.listener.initParams(docid, {
      idContainer: viewer.id,
      idRubrique: item.rubrique,
      sourcekey: item.sourcekey,
      docid,
      url: item.xurl || item.url,
      initialRelevance: item.normalizedRelevance,
      initialImage: hasRelevance() && `${viewer.relevanceRatebarImagesPrefix}0.gif`,
    });
    if (viewer.isSetRubrique()) {
      const tools = createNode(html`<div class="reader-item__tools"></div>`);
      tools.append(this.buildEditBlock(), this.buildStick());
      // The last child is the area for the comments, so the tools land between the text and the
      // comments. An element added after that area in the template would change where they go.
      block.lastElementChild!.before(tools);
    }
    return block;
  }

  buildEditBlock(): HTMLElement {
    const block = createNode(
      html`<div class="stick_edit_button ${!hasRelevance() && 'stick_edit_button--end'}"></div>`,
    );
    // The block is built even for a document that hasn't been collected, but stays hidden, since
    // there is nothing captured to edit or refuse yet.
    if (!isOn(this.item.collected)) block.style.display = 'none';
    // `append` would write `false` out as a word, so a missing refuse button is replaced by an
    // empty text.
    block.append(this.getEditButtonNode(), this.getRefuseButtonNode() || '');
    return block;
  }

  getEditButtonNode(): HTMLElement {
    const icon = pictureOr(settings.imgs.a_edit_16, 'icon-pencil');
    return createIconButton(icon, T('my_edit_article'), () => this.openDocumentHandler(), 'editNewsArticle');
  }

  getRefuseButtonNode(): HTMLElement | false {
    // The right to delete in either of the two modules is enough; the button is left out only when
    // both are missing.
    if (!getModuleRight('diff', 'delete') && !getModuleRight('share', 'delete')) return false;
    const icon = pictureOr(settings.imgs.a_delete_16, 'icon-trash');
    // `button` is declared on the next line. That works because this function reads it at the
    // click, when it has its value.
    const refuse = () => readerListenerOf(this.item.docid)?.removeDocument(button);
    const button: HTMLElement = createIconButton(icon, T('my_refuse_article'), refuse, 'refuseNewsArticle');
    return button;
  }

  /**
   * Capturing has two forms. Without relevance, the label is a button and a click captures. With
   * relevance, the label is plain text, and a change in the rate bar beside it captures.
   */
  buildStick(): HTMLElement {
    const { docid, collected, normalizedRelevance, originalRelevance } = this.item;
    const [id, label] = [`community_stick_button${docid}`, htmlLabel('collect_document')];
    const control = hasRelevance()
      ? html`<span class="stick_label">${label}</span>`
      : html`<span class="cursor"
          ><button type="button" class="stick_label stick_link mdc-button">${label}</button></span
        >`;
    const block = createNode(html`<div id="${id}" class="stick_reader">${control}</div>`);
    // Hidden by visibility rather than removed, so the label keeps its room and the row doesn't
    // shift.
    if (isOn(collected)) block.querySelector<HTMLElement>('.stick_label')!.style.visibility = 'hidden';
    const capture = () => readerListenerOf(docid)?.doStick(block, true);
    // With relevance the control holds no button, so nothing is bound here and the bar does the
    // work.
    block.querySelector('button')?.addEventListener('click', () => void capture());
    if (!hasRelevance()) return block;
    const bar = new qivRelevanceRateBar({
      id: docid,
      idContainer: id,
      name: '',
      imagesPrefix: this.viewer.relevanceRatebarImagesPrefix,
      value: normalizedRelevance,
      originalValue: originalRelevance,
      capitalized: isOn(collected),
      imgWidth: 75,
      imgHeight: 21,
    });
    bar.onChange = capture;
    // The block isn't in the page yet, while the bar is given its container by id. Drawing
    // therefore waits until the block is there, and the owner's signal calls the waiting off.
    whenPresent(block, () => bar.display(), ownerOf(block).signal);
    return block;
  }

  openDocumentHandler(): boolean {
    const { id_article, base64_res = '' } = this.item;
    // A document with an article id is opened by that id; otherwise its `base64_res` is passed on,
    // as an empty string if it has none.
    return openCapturedDocument(id_article ? { id_art: id_article } : { base64_res });
  }

  getComments(): void {
    // Looks only among the direct children, so that a block nested deeper, such as one inside the
    // comments, can't be taken for this area.
    const area = this.htmlDoc.querySelector<HTMLElement>(':scope > .community_more');
    if (!area) return;
    // Each call turns the state round: the first shows the area and sets `aria-expanded` to true,
    // the second hides it and sets false.
    area.hidden = !area.hidden;
    this.htmlDoc.querySelector('.external_comments')?.setAttribute('aria-expanded', String(!area.hidden));
    const { docid, sourcekey } = this.item;
    // Made at the first opening and kept, so later clicks only show or hide what is there. The
    // area is already visible at this point, and its id tells the viewer where to draw.
    this.comments ??= new commentsViewer(area.id, {
      idselect: docid,
      masterid: docid,
      sourceid: '',
      bouquet: this.viewer.getBouquet(),
      sources: this.viewer.getSources(),
      context: this,
      sourcekey,
    });
  }
}
