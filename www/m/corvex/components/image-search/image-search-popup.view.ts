/*
 * Runs the search for copies of a picture and shows what comes back in a dialog. Rendering first
 * puts an empty document item in place and then sends the request. A good answer fills the paged
 * collection, the document item, the count and the list; a failure puts its reason where the count
 * would stand. The list and the pagers share one collection, so turning a page changes what the
 * list shows.
 */
import '@/corvex/stores/image-search.store';
import { html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, PageableCollection, View, type Id, type Model } from '@/lib/mvc';
import { reasonOf } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import MDCDialog, { type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';
import Pagination from '@/ui/Pagination/Pagination.view';
import DocumentItem, { type FoundDocument, type PictureSize } from './document-item.view';
import { getAttributesFromQivMMData } from './multimedia-data';
import ImageResultView, { type Backlink, type ImageResult } from './result.view';

export interface ImageSearchOptions extends MDCDialogOptions {
  /** What the platform keeps with the picture. */
  multimediaData: string;
  documentId?: Id;
  isMobileBehavior?: boolean;
}

/** What the service finds. */
interface Answer {
  document: FoundDocument;
  image: PictureSize;
  results: (Omit<ImageResult, 'backlinksGroups'> & {
    backlinks: { url: string; date?: string; fileName?: string }[];
  })[];
}

const pathOf = (url: string) => (URL.canParse(url) ? new URL(url).pathname : url);

/**
 * Groups the pages of a result by file name, in the order in which the names first appear. Pages
 * named "a.jpg", nothing and "a.jpg" again give a group "a.jpg" with 2 pages and a group "" with
 * 1.
 */
function toResult({ backlinks, ...result }: Answer['results'][number]): ImageResult {
  const groups = new Map<string, Backlink[]>();
  for (const { url, date, fileName = '' } of backlinks) {
    const pages = groups.get(fileName) ?? [];
    groups.set(fileName, [...pages, { backlink: url, pathname: pathOf(url), date }]);
  }
  return {
    ...result,
    backlinksGroups: [...groups].map(([fileName, pages]) => ({
      fileName,
      nbBacklinks: pages.length,
      backlinks: pages,
    })),
  };
}

class NoResult extends View {
  tagName() {
    return 'li';
  }

  template() {
    return html`${t('main:img-search.text.no-result')}`;
  }
}

class Results extends CollectionView {
  static childView = ImageResultView;
  /**
   * Shown for an answer with no results. After a failed search the list is not shown at all, so
   * this text does not appear beside the reason.
   */
  static emptyView = NoResult;

  tagName() {
    return 'ul';
  }
}

/** Shows where else on the web a picture of a document stands. */
export default class ImageSearchPopup extends MDCDialog<ImageSearchOptions> {
  /**
   * `declare` emits no field, so nothing overwrites the collection that `preinitialize` has
   * stored.
   */
  declare private results: PageableCollection<Model<ImageResult>>;

  preinitialize(options: ImageSearchOptions) {
    super.preinitialize(options);
    // In client mode the full collection holds all the results, and this one holds the page in
    // view.
    this.results = new PageableCollection<Model<ImageResult>>([], {
      mode: 'client',
      state: { pageSize: 10 },
    });
  }

  className() {
    return `image-search ${this.options.isMobileBehavior ? 'image-search--mobile' : ''}`;
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return {
      document: '.js-document',
      results: '.js-results',
      top: '.js-pager-top',
      bottom: '.js-pager-bottom',
    };
  }

  template() {
    const picture = safeUrl(getAttributesFromQivMMData(this.options.multimediaData).src);
    return html`<h2 class="mdc-dialog__title">${t('main:img-search.title.image-search')}</h2>
      <div class="mdc-dialog__content">
        <div class="image-search__searched">
          <img src="${picture}" alt="" />
          <div class="js-document"></div>
        </div>
        <div class="image-search__found">
          <h3 class="js-count" role="status"></h3>
          <div class="js-pager-top"></div>
          <div class="js-results"></div>
          <div class="js-pager-bottom"></div>
        </div>
        <div zelk-inner-loading class="js-loading"><span zelk-spinner></span></div>
      </div>`;
  }

  onRender() {
    const { multimediaData, isMobileBehavior } = this.options;
    // The item must be in its region before the answer comes, because `showAnswer` fetches it from
    // there.
    this.showChildView('document', new DocumentItem({ multimediaData, isMobileBehavior }));
    this.search();
  }

  private search(): void {
    const { multimediaData, documentId } = this.options;
    // `documentId` comes last, so it wins over an entry of that name in the picture's data.
    const data = { ...getAttributesFromQivMMData(multimediaData), documentId };
    mainChannel
      .request('store:image-search:tineye', { data })
      .done((answer) => {
        // The dialog may have been closed while the request ran, and then there is nothing left to
        // fill.
        if (!this.isDestroyed()) this.showAnswer(answer as Answer);
      })
      .fail((_object, response) => {
        // Without a reason from the server a general text is shown.
        if (!this.isDestroyed()) this.showCount(reasonOf(response) || t('main:img-search.text.failed'));
      });
  }

  private showAnswer({ document, image, results }: Answer): void {
    const collection = this.results;
    // The reset goes to the full collection, so that the results are divided into pages; the count
    // below is taken from the whole answer.
    collection.fullCollection!.reset(results.map(toResult));
    (this.getChildView('document') as DocumentItem).setFound(document, image);
    this.showCount(t('main:img-search.text.results', { count: results.length }));
    this.showChildView('results', new Results({ collection }));
    // Exactly 10 results fit on one page and need no pagers; 11 bring one above and one below the
    // list.
    if (results.length <= collection.state.pageSize!) return;
    for (const place of ['top', 'bottom'] as const) {
      this.showChildView(place, new Pagination({ collection, globalLoader: false }));
    }
  }

  /**
   * Serves success and failure alike, so the loading sign goes away in both cases.
   */
  private showCount(text: string): void {
    this.$('.js-count').text(text);
    this.$('.js-loading').addClass('hidden');
  }
}

/**
 * The picture dialogs import the parser from here, along with the popup.
 */
export { DocumentItem, getAttributesFromQivMMData };
