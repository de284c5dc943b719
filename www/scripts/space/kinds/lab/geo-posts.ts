/*
 * Searches for posts and shows them as a paged list beside a map, with a slider that fades those
 * published after a chosen time. Submitting the form stores its values and the area of the map in
 * `myParams`, then sends the action that `act` turns into a request. The answer replaces the
 * header, the slider, the list and the map, while the form stays. A post is known by its index in
 * the whole result, which links list items, markers and actions.
 */
import { T, TF } from '@classic/shell/labels';
import { colon } from '@/lib/helpers/formats';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { loadInto, showFailure } from '@classic/shell/markup/waiting';
import { Splitter } from '@classic/page/splitter';
import type { GenericGis } from '@classic/widget/graphic/map/generic-gis';
import type { Area } from '@classic/widget/graphic/map/geography';
import { GetGisApi } from '@classic/widget/graphic/map/gis-api';
import type { MarkerPoint } from '@classic/widget/graphic/map/marker-points';
import { joined } from '@classic/widget/lab/cards';
import { LabPageList, timeOf } from '@classic/widget/lab/lab-page-list';
import type { LabAction, LabDocument } from '@classic/widget/lab/protocol';
import { trace } from '@classic/widget/lab/trace';
import { isValueFiltered } from '@classic/widget/lab/value-filter';
import { html, type Html } from '@/lib/html';
import { LabWidget, nothingToShow, takeDeclared, type LabPayload } from './lab-widget';
import { createTimeSlider } from './time-slider';

interface SearchParams {
  query: string;
  sort: string;
  /** The labels of the sorts by their keys. */
  soptions: Record<string, string>;
  place: string;
  /** "north,south,east,west" */
  geobounds: string | false;
  /** How many posts are listed at a time. */
  page: number | string;
  apikey: string | false;
}

export interface GeoPayload extends LabPayload {
  myData?: { data?: LabDocument[]; metadata?: { totalhits?: number } };
  myParams?: Partial<SearchParams>;
}

/**
 * Of the width that the list and the map share: 400 of 1000 pixels go to the list at first.
 */
const LIST_SHARE = 0.4;

function readArea(text: string | false): Area | false {
  // Missing parts become NaN, and one such part makes the area false. '48,41,9,-5' gives north 48,
  // south 41, east 9, west -5; '48,41' gives false. A degree of 0 is valid.
  const [north = NaN, south = NaN, east = NaN, west = NaN] = (text || '').split(',').map(Number.parseFloat);
  return [north, south, east, west].every(Number.isFinite) && { north, south, east, west };
}

function pointOf(post: LabDocument | undefined, id: number): MarkerPoint | undefined {
  const extra = post?.xmlExtra;
  const [lat, lng] = [
    Number.parseFloat(extra?.['QIV:GEOLAT'] ?? ''),
    Number.parseFloat(extra?.['QIV:GEOLON'] ?? ''),
  ];
  // The sum is NaN as soon as one of the two degrees is missing or unreadable, and such a post
  // gets no marker.
  if (!post || Number.isNaN(lat + lng)) return undefined;
  return {
    id,
    lat,
    lng,
    place: extra?.['QIV:GEOPLA'],
    avgLatLng: extra?.['QIV:GEOAVG'],
    timestamp: timeOf(post),
  };
}

/** A search for posts, whose result is a list and a map that a slider takes back in time. */
export class MyGeoTwitterWidget extends LabWidget<GeoPayload> {
  myData?: GeoPayload['myData'];
  readonly myParams: SearchParams = {
    query: '',
    sort: '',
    soptions: {},
    place: '',
    geobounds: false,
    page: 10,
    apikey: false,
  };
  mygis?: GenericGis;
  /** Of the posts, in seconds. */
  minDate = Number.MAX_SAFE_INTEGER;
  maxDate = 0;
  /**
   * The time chosen last, kept while the user turns pages; a new result sets it back to false.
   */
  lastFilterValue: number | false = false;
  protected readonly className = 'MyGeoTwitterWidget';
  private offset = 0;

  displayDialog(): void {
    const { id, myParams: params } = this;
    const option = ([key, label]: [string, string]) =>
      html`<option value="${key}" ${key === params.sort && html`selected`}>${label}</option>`;
    this.fill(
      'geotw_dialog',
      html`<form class="lab-bar">
          <label for="geotw_query_${id}">${T('query')}</label>
          <input
            type="text"
            size="40"
            id="geotw_query_${id}"
            class="form-control query"
            value="${params.query}"
          />
          <label for="geotw_sort_${id}">${T('main_sort')}</label>
          <select id="geotw_sort_${id}" class="form-control">
            ${Object.entries(params.soptions).map(option)}
          </select>
          <button class="mdc-button mdc-button--raised search">${T('search')}</button>
        </form>
        <div id="selectgis_${id}"></div>`,
    );
    const form = this.part('geotw_dialog')?.querySelector('form');
    form?.addEventListener('submit', (event) => {
      // Keeps the browser from sending the form and leaving the page. What was typed reaches the
      // parameters here, not while typing.
      event.preventDefault();
      params.query = form.querySelector('input')!.value;
      params.sort = form.querySelector('select')!.value;
      this.search();
    });
    // Needs the element that the markup above has just put below the form.
    this.mygis?.initSelectArea(`selectgis_${id}`, params.place || false, readArea(params.geobounds));
  }

  displayHeader(): void {
    const { query, sort, soptions, geobounds } = this.myParams;
    const area = readArea(geobounds);
    // Four decimals are shown, so 48.85661 and 2.3522 give '48.8566, 2.3522'.
    const corner = (...degrees: number[]) => degrees.map((value) => value.toFixed(4)).join(', ');
    const pieces = [
      query && html`${T('query')}${colon()}<span>${query}</span>`,
      TF('totalhits', this.myData?.metadata?.totalhits ?? 0),
      sort && html`${T('sortBy')}${colon()}<span>${soptions[sort] ?? sort}</span>`,
    ];
    const corners = area && `NE: ${corner(area.north, area.east)} SW: ${corner(area.south, area.west)}`;
    this.fill(
      'geotw_desc',
      html`${joined(pieces, ', ')}${corners && html`<br />${T('geo_filter_area')}${colon()}<span>${corners}</span>`}`,
    );
  }

  search(): void {
    const area = this.mygis?.getBounds();
    // The order must be the one that readArea expects. Without an area the value is false, which
    // the request sends as an empty string.
    this.myParams.geobounds = area ? [area.north, area.south, area.east, area.west].join() : false;
    this.processAction({ action: 'search' }, false);
  }

  updateFilters(): void {
    // Posts without a time drop out. If none has one, the bounds keep their starting values.
    const times = this.posts.flatMap((post) => timeOf(post) ?? []);
    this.minDate = times.reduce((one, other) => Math.min(one, other), Number.MAX_SAFE_INTEGER);
    this.maxDate = times.reduce((one, other) => Math.max(one, other), 0);
    this.lastFilterValue = false;
    this.addTimesliderContainer();
  }

  /** In the place of the one before. */
  addTimesliderContainer(): void {
    const slider = createTimeSlider(`time_slider_${this.id}`, this.minDate, this.maxDate, (time) =>
      this.filterDocuments(time),
    );
    this.part('geotw_other')?.replaceChildren(slider);
  }

  /** Fades what was published after a time; without one, after the time that was chosen last. */
  filterDocuments(time?: number): void {
    // A time of 0 counts as none. With posts up to 900, the first call without a time uses 900;
    // after a choice of 500, the next page uses 500 again.
    const bound = (this.lastFilterValue = time || this.lastFilterValue || this.maxDate);
    this.mygis?.filterMarkers('timestamp', 'lte', bound);
    for (const [index, node] of this.part('geotw_list')?.querySelectorAll('.lab-document').entries() ?? []) {
      // Nodes are counted from the start of the page, posts from the start of the result: at
      // offset 20, the third node is post 22. So renderPage must set the offset before it filters.
      const post = this.posts[this.offset + index]!;
      // isValueFiltered answers true for a post that passes the filter, hence the negation.
      node.classList.toggle('filtered', !isValueFiltered(timeOf(post), 'lte', bound));
    }
  }

  renderPage(offset = 0): void {
    const list = new LabPageList(this.id, 'list', 'twitter');
    list.max_width = 0;
    // An unreadable size, or 0, leaves the list's own default.
    list.page = Number.parseInt(String(this.myParams.page), 10) || list.page;
    list.locate = (post, id) => {
      // A post without coordinates gets no link to the map. For the others, the id comes back in
      // the action 'center' and must be an index into `posts`.
      const point = pointOf(post, id);
      return point && { label: point.place || T('lab_show_on_map'), action: { action: 'center', id } };
    };
    this.offset = offset;
    this.fill('geotw_list', list.render(this.posts, offset));
    // The new nodes don't carry the class of faded posts yet, so the chosen time is applied again.
    this.filterDocuments();
  }

  /** The posts whose indexes `id` joins by commas. */
  info({ id }: LabAction): Html | false {
    // The loose comparison catches null and undefined but lets 0 through, the index of the first
    // post.
    if (id == null || this.posts.length === 0) return false;
    const list = new LabPageList(this.id, 'list', 'twitter');
    const indexes = String(id).split(',').map(Number);
    // '3,7' gives the items of posts 3 and 7; an index without a post adds none.
    const posts = indexes.map((index) => this.posts[index] && list.itemMarkup(this.posts[index], index));
    return html`<div class="lab-posts-tooltip" tabindex="0">${posts}</div>`;
  }

  protected takeData({ myData, myParams }: GeoPayload): void {
    // Replaced even when the answer holds no data, so an old result doesn't stay under a new
    // search.
    this.myData = myData;
    takeDeclared(this.myParams, myParams);
  }

  protected draw(root: HTMLElement): void {
    const { id } = this;
    trace('myspace: updateContent');
    // Made at the first drawing and used again later, so a key that arrives afterwards has no
    // effect on it.
    this.mygis ??= GetGisApi('gmaps', { wid: id, merge: true, height: '600', apikey: this.myParams.apikey });
    showFragment(
      root,
      html`<div id="geotw_dialog_${id}" class="geotw_dialog"></div>
        <div id="geotw_desc_${id}" class="geotw_desc lab-info" role="status"></div>
        <div id="geotw_other_${id}" class="geotw_other"></div>
        <div id="geotw_result_${id}" class="geotw_result"></div>`,
    );
    this.displayDialog();
    // Before the first search there are no data, and the form stands alone.
    if (this.myData) this.renderResult();
  }

  protected act(record: LabAction): unknown {
    const { action, offset, id } = record;
    if (action === 'view') this.renderPage(offset);
    if (action === 'search') this.requestPosts();
    // False for the other actions; undefined if the post is unknown or has no coordinates, and
    // then the map doesn't move.
    const point = action === 'center' && pointOf(this.posts[Number(id)], Number(id));
    if (point) {
      this.mygis?.displayTooltip(point);
      this.part('geotw_map')?.scrollIntoView({ block: 'nearest' });
    }
    return action === 'info' ? this.info(record) : undefined;
  }

  protected readAction(text: string): LabAction | null {
    // The text of an action arrives percent-encoded here and must be decoded before it is parsed.
    return super.readAction(decodeURIComponent(text));
  }

  private get posts(): LabDocument[] {
    return this.myData?.data ?? [];
  }

  private requestPosts(): void {
    const result = this.part('geotw_result');
    const { query, sort, place, geobounds } = this.myParams;
    const asked = { query: query || undefined, sort: sort || undefined, place: place || undefined };
    if (!result) return;
    // The header and the slider describe the previous posts, so they go before the new answer is
    // there.
    for (const name of ['geotw_desc', 'geotw_other']) this.fill(name, html``);
    void loadInto(result, async ({ signal }) => {
      this.updateConfig(
        await this.request({ action: 'search', ...asked, geobounds: geobounds || '' }, signal),
      );
      // The form stays, with what was typed.
      if (this.myError) showFailure(result, asHtml(this.myError));
      else this.renderResult();
    });
  }

  private renderResult(): void {
    const { id, posts } = this;
    trace('MySpace: render');
    this.displayHeader();
    // Missing data give a message, whereas an empty list goes on and shows an empty map.
    if (!this.myData?.data) return this.fill('geotw_result', nothingToShow());
    this.fill(
      'geotw_result',
      html`<div id="bottom_${id}" class="geotw-list"><div id="geotw_list_${id}"></div></div>
        <div id="top_${id}" class="geotw-map-pane"><div id="geotw_map_${id}" class="geotw-map"></div></div>`,
    );
    const pane = this.part('bottom')!;
    // The width is 0 while the widget isn't displayed; a splitter would then have no range, so
    // none is made.
    const max = pane.parentElement!.clientWidth;
    if (max)
      pane.after(
        new Splitter(pane, { label: T('lab_resize_list'), min: 0, max, width: max * LIST_SHARE }).node,
      );
    // Must come before renderPage, whose filtering falls back on the latest time worked out here,
    // and which would otherwise apply the choice made for the old result.
    this.updateFilters();
    // Posts of one place share the marker of the first, which must show as soon as any of them is published.
    const time = ({ timestamp }: MarkerPoint) => Number(timestamp ?? Number.MAX_SAFE_INTEGER);
    // Ids are given before the sorting, so a marker still leads to its post. Posts without a time
    // go last.
    const points = posts
      .flatMap((post, index) => pointOf(post, index) ?? [])
      .toSorted((one, other) => time(one) - time(other));
    trace('MySpace: will render on resize');
    this.mygis?.render(`geotw_map_${id}`, points);
    // Follows the map, because it ends by filtering the markers as well as the list.
    this.renderPage();
  }
}
