/*
 * Draws a bar that moves a paged collection and shows its position. The collection's state is the
 * single source: the handlers ask it for a page, a size or an order, and its state change event
 * brings the bar up to date, so no handler writes the new position itself. The requests share one
 * path, which keeps the picked records selected, runs the caller's callback and drives the page's
 * loader. The markup depends on the options, so the updating code has to allow for parts that
 * weren't drawn.
 */
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { AnyModel, PageableCollection, RequestOptions } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import UIView from '@/ui/UIView/UIView.view';
import type { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';
import { writeInterval } from './interval';

/** Under this label, documents are picked for a bulk action. */
const PICKED = 'readyForAction';

export interface PaginationOptions {
  collection: PageableCollection;
  /** Shows the buttons, the page and the interval; else there is only the order. */
  displayNavigation?: boolean;
  /** Lets the user go to any page. */
  showPageSelector?: boolean;
  /**
   * Adds a field for the number of items on a page.
   */
  showPerPage?: boolean;
  /** Never tells how much there is. */
  doNotShowTotal?: boolean;
  /** A text with %totalPages% and %currentPage%, where the field for the page stands. */
  navigationIntervalLabel?: string;
  /** A text with %interval% and %totalItems%. */
  intervalLabel?: string;
  /** The attributes by which the list can be ordered, with their names; a "-" before one turns the order round. */
  orderOptions?: Record<string, string>;
  /** Called after each page, whether it came or not. */
  afterGettingPage?(): void;
  /**
   * If false, neither of the loader's events is sent; otherwise a request is announced on the
   * shared channel.
   */
  globalLoader?: boolean;
  /** The bar stands in a screen of components, or in the search page. */
  componentContext?: boolean;
  componentMetasearchContext?: boolean;
}

/**
 * The first entry is the key in uiComponents and the end of the label's translation key; the third
 * is the name of the method a click calls, so renaming a handler means changing it here too. The
 * template takes the four apart by position, which fixes their order.
 */
const BUTTONS = [
  ['firstPage', 'first-page', 'onFirstPageButtonClick'],
  ['previousPage', 'angle-left', 'onPreviousPageButtonClick'],
  ['nextPage', 'angle-right', 'onNextPageButtonClick'],
  ['lastPage', 'last-page', 'onLastPageButtonClick'],
] as const;

/** Goes through the pages of a list and tells where it is. */
export default class Pagination<O extends PaginationOptions = PaginationOptions> extends UIView<
  O,
  Record<string, unknown>,
  AnyModel,
  PageableCollection
> {
  declare uiComponents: Record<(typeof BUTTONS)[number][0], ZELKBtn>;

  behaviors() {
    return { AutoInstanciateUi };
  }

  defaultOptions(): Partial<O> {
    return { displayNavigation: true } as Partial<O>;
  }

  className() {
    const { componentContext, componentMetasearchContext } = this.options;
    return `pagination row no-wrap q-pa-xs ${componentContext ? 'bg-surface rounded-borders' : ''} ${
      componentMetasearchContext ? 'justify-end' : ''
    }`;
  }

  ui() {
    return {
      pageSelector: '.pagination__page-selector',
      pageText: '.pagination__page-text',
      goToInput: '.pagination__go-to',
      currentInterval: '.pagination__interval',
    };
  }

  events() {
    return {
      'keydown .pagination__go-to': 'pressKeyInPage',
      'change .pagination__page-size': 'readPageSize',
      'change .pagination__order': 'readOrder',
    };
  }

  collectionEvents() {
    return { 'pageable:state:change': 'updateBar' };
  }

  template() {
    const { displayNavigation, showPerPage, orderOptions = {} } = this.options;
    // These are the values at the time of drawing. Later changes reach the fields through
    // updateBar, without drawing the bar again.
    const { pageSize, sortKey } = this.collection.state;
    const orders = Object.entries(orderOptions);
    const [first, previous, next, last] = BUTTONS.map(
      ([name, icon, method]) =>
        html`<button
          zelk-btn
          flat
          round
          icon="${icon}"
          data-ui-name="${name}"
          on-click="${method}"
          aria-label="${t(`main:pagination.${name}`)}"
        ></button>`,
    );
    return html`${
      orders.length > 0 &&
      html`<label class="pagination__part">
        ${t('main:pagination.order-by')}
        <select class="pagination__order form-control">
          ${orders.map(
            ([key, label]) =>
              html`<option value="${key}" ${key === sortKey && html`selected`}>${label}</option>`,
          )}
        </select>
      </label>`
    }
    ${
      displayNavigation &&
      html`<div class="pagination__part">
        ${first}${previous}
        <span class="pagination__interval"></span>
        ${next}${last}
        <label class="pagination__page-selector">
          <span class="pagination__page-text"></span>
          <input class="pagination__go-to form-control" inputmode="numeric" />
        </label>
      </div>`
    }
    ${
      showPerPage &&
      html`<label class="pagination__part inline">
        ${t('main:pagination.itemsPerPage')}
        <input class="pagination__page-size form-control" type="number" min="1" value="${pageSize}" />
      </label>`
    }`;
  }

  /**
   * The first update waits for this call and not for the rendering alone, since it sets properties
   * on the button components.
   */
  onUiReady() {
    this.updateBar();
  }

  onFirstPageButtonClick(): JQuery.Promise<unknown> {
    return this.turnPage((options) => this.collection.getFirstPage(options));
  }

  onPreviousPageButtonClick(): JQuery.Promise<unknown> {
    return this.turnPage((options) => this.collection.getPreviousPage(options));
  }

  onNextPageButtonClick(): JQuery.Promise<unknown> {
    return this.turnPage((options) => this.collection.getNextPage(options));
  }

  onLastPageButtonClick(): JQuery.Promise<unknown> {
    return this.turnPage((options) => this.collection.getLastPage(options));
  }

  /** Goes to the page that the user wrote, or to the nearest that there is. */
  goToInputOnSubmit(): JQuery.Promise<unknown> | undefined {
    // Leading digits are enough: "12abc" gives 12. An empty field gives NaN.
    const page = Number.parseInt(String(this.getUI('goToInput').val()), 10);
    if (Number.isNaN(page)) {
      // Nothing is asked for; this writes the current page back over what was typed.
      this.updateNavigationControls();
      return undefined;
    }
    const { lastPage } = this.collection.state;
    // With 3 pages, 99 becomes 3 and -2 becomes 1. If the last page is unknown, the number itself
    // is the upper limit and just the lower one holds.
    const wanted = Math.max(1, Math.min(page, lastPage ?? page));
    // Going to a typed page doesn't announce the loader.
    return this.turnPage((options) => this.collection.getPage(wanted, options), { loader: false });
  }

  /** Called with the number of items that the user wants on a page. */
  resizePage(pageSize: number): void {
    // The promise isn't returned, so a caller can't wait for the new page here; afterGettingPage
    // is the way to learn of its end.
    this.turnPage((options) => this.collection.setPageSize(pageSize, options));
  }

  updateNavigationControls(): void {
    const { collection } = this;
    const { currentPage, firstPage, lastPage } = collection.state;
    const { doNotShowTotal, showPageSelector, navigationIntervalLabel } = this.options;
    const buttons = this.uiComponents;
    buttons.firstPage.setProp('disable', currentPage === firstPage);
    buttons.previousPage.setProp('disable', !collection.hasPreviousPage());
    buttons.nextPage.setProp('disable', !collection.hasNextPage());
    // With an unknown end, lastPage is null and equals no page, so the button isn't disabled; it
    // is hidden below instead.
    buttons.lastPage.setProp('disable', currentPage === lastPage);

    // The end counts as unknown too when the total is known but mustn't be told.
    const isEndKnown = lastPage !== null && !doNotShowTotal;
    buttons.lastPage.el.classList.toggle('hidden', !isEndKnown);
    // The width follows the digits of the last page: 3 gives 4ch, 120 gives 6ch.
    this.getUI('goToInput')
      .prop({ disabled: !isEndKnown, hidden: !isEndKnown })
      .val(currentPage)
      .css('width', `${String(lastPage).length + 3}ch`);
    const label = navigationIntervalLabel ?? t('main:pagination.navigationIntervalLabel');
    // The field stands after this text, in place of %currentPage%. "%totalPages% pages, go to
    // %currentPage%!" with 3 pages becomes "3 pages, go to "; what follows the placeholder is
    // dropped. Without a known end there is no field, and the text names the page itself.
    this.getUI('pageText').text(
      isEndKnown
        ? label.replace('%totalPages%', String(lastPage)).split('%currentPage%')[0]!
        : t('main:pagination.navigationPageLabel').replace('%currentPage%', String(currentPage)),
    );
    // Without a known end the label stays visible even if no selector was asked for, because it is
    // then what tells the page.
    this.getUI('pageSelector').toggleClass('hidden', isEndKnown && !showPageSelector);
  }

  updateCurrentInterval(): void {
    const { currentPage, pageSize, totalRecords } = this.collection.state;
    // No page size means that everything is on one page, so the total stands in for it, or 0 if
    // that is unknown as well.
    const place = { currentPage, pageSize: pageSize ?? totalRecords ?? 0, totalRecords };
    const isTotalShown = !this.options.doNotShowTotal;
    // Hiding the total means passing a label without its placeholder, so a custom intervalLabel is
    // ignored then.
    this.getUI('currentInterval').text(
      writeInterval(place, isTotalShown ? this.options.intervalLabel : '%interval%'),
    );
  }

  updateBar(): void {
    // The list may change its state before the bar is drawn, when there are no fields to fill.
    if (!this.isRendered()) return;
    const { pageSize, sortKey } = this.collection.state;
    this.$('.pagination__page-size').val(pageSize ?? '');
    const order = this.el.querySelector<HTMLSelectElement>('.pagination__order');
    // An order that isn't among the options gives -1, which becomes 0: the first option is shown,
    // not an empty field.
    if (order)
      order.selectedIndex = Math.max(
        0,
        [...order.options].findIndex(({ value }) => value === sortKey),
      );
    // Without the navigation the template has drawn neither buttons nor interval, so there is
    // nothing more to update.
    if (!this.options.displayNavigation) return;
    this.updateNavigationControls();
    this.updateCurrentInterval();
  }

  pressKeyInPage(event: JQuery.KeyDownEvent) {
    if (event.key === 'Enter') this.goToInputOnSubmit();
  }

  readPageSize({ target }: JQuery.ChangeEvent) {
    const input = target as HTMLInputElement;
    const pageSize = Number.parseInt(input.value, 10);
    // NaN > 0 is false, so an empty field ends up in the same branch as 0 or -5 and gets the
    // current size back.
    if (pageSize > 0) this.resizePage(pageSize);
    else input.value = String(this.collection.state.pageSize ?? '');
  }

  readOrder({ target }: JQuery.ChangeEvent) {
    const { value } = target as HTMLSelectElement;
    // The direction is fixed, as the minus in the value does the turning: "-date" is sent as
    // order[date]=desc.
    this.turnPage((options) => this.collection.setSorting(value, 'asc', options));
  }

  /** What was picked on one page stays picked on the others. */
  private turnPage(
    request: (options: RequestOptions) => JQuery.Promise<unknown>,
    { loader = true } = {},
  ): JQuery.Promise<unknown> {
    const { collection } = this;
    const { afterGettingPage, globalLoader } = this.options;
    const selection = collection.selection(PICKED);
    // Read before the request, because the new page replaces the records in the collection.
    const picked = selection.models;
    if (loader && globalLoader !== false) ventChannel.trigger(Events.SHOW_LOADER);
    // Whatever httpFetchMethod holds, a value that isn't empty leads to POST. The callback is hung
    // on always, so a refused page goes through the same steps as one that came.
    return request({ type: collection.options.httpFetchMethod ? 'POST' : 'GET' }).always(() => {
      // Selected again before the callback runs, so that afterGettingPage already finds the full
      // selection. It is called with the pager as its this.
      selection.select(picked);
      afterGettingPage?.call(this);
      if (globalLoader !== false) ventChannel.trigger(Events.HIDE_LOADER);
    });
  }
}
