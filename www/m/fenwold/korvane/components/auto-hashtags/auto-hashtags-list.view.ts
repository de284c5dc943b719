/*
 * Shows the term lists with search and paging, and saves what is changed in their cells. getData
 * asks the store with savedFilters, and showLists puts the answer into a new grid and pager and
 * notes search and page in the place, from which initialize takes them up again. Changes arrive
 * over gridListChannel and go out as store requests whose endings saving defines. These rely on
 * accepted, which is filled as rows are rendered, so a row has to be rendered before a change to
 * it can be saved.
 */
import { Consts } from '@/consts';
import type Hashtags from '@/corvex/collections/hashtags.coll';
import KDBLists from '@/corvex/collections/kdb-lists.coll';
import type { SelectedCellChange } from '@/corvex/components/grid-generic/cells/selection-cell.view';
import type { ToggleChange } from '@/corvex/components/grid-generic/cells/toggle-cell.view';
import GridSearchView from '@/corvex/components/grid-generic/grid-search.view';
import { noteInPlace, pagingFields, readPaging, readPlace } from '@/corvex/helpers/classic-place';
import { isInCurrentContext } from '@/corvex/helpers/source-catalogue';
import Hashtag from '@/corvex/models/hashtag.model';
import KDBList from '@/corvex/models/kdb-list.model';
import type { StoreRequest } from '@/corvex/stores/store';
import { loadQivClassic } from '@/lib/classic';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { mergeList, parseId, restUrl, View, type AnyModel, type PageState } from '@/lib/mvc';
import { askForList, reasonOf } from '@/lib/server';
import { gridListChannel, mainChannel } from '@/message-channels';
import FlatButton from '@/ui/Button/FlatButton.view';
import FontIcon from '@/ui/Icon/FontIcon.view';
import { holdPressed } from '@/ui/core/hold';
import { notePlace } from '@/ui/core/refusals';
import Pagination from '@/ui/Pagination/Pagination.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import AutoHashtagsGrid from './auto-hashtags-grid.view';

/** What can be changed of a list here. */
interface Settings {
  hashtags: Hashtag[];
  activeAutoHashtags: boolean;
  detectionLevel: 0 | 1;
}

/** A list as the server answers it. */
interface ListRecord {
  '@id': string;
  /**
   * When this is missing, withOthers sends the user's choice as it is.
   */
  hashtags?: object[];
}

const GRID = 'js-auto-hashtags-list-grid-region';
const PAGER = 'auto-hashtags-list-paginator';
const mod = Consts.MODULE_COLL;

const naming = (list: KDBList) => ({ listName: list.get('value'), ida: list.id!, mod });

/** The term lists of the knowledge base, with the hashtags that documents get for their terms. */
export default class AutoHashtagsListView extends View<object, AnyModel, KDBLists | undefined> {
  /**
   * With declare no class field is emitted that could reset what preinitialize and initialize have
   * set. A new search replaces the object instead of changing it, because getData recognises its
   * latest request by the object's identity.
   */
  declare private savedFilters: { query?: string; state?: Partial<PageState> };
  /** What the server last said or accepted: a refused change goes back to it. */
  declare private accepted: WeakMap<KDBList, Settings>;

  preinitialize() {
    this.savedFilters = {};
    this.accepted = new WeakMap();
  }

  initialize() {
    // The list goes on as the user has left it.
    this.savedFilters = { query: readPlace().get('q') ?? undefined, state: readPaging() };
    this.listenTo(gridListChannel, {
      'row:rendered': this.rememberSettings,
      'tags:change': this.onTagUpdate,
      'autoHashtagsList:onToggle': this.toggleListActive,
      'selectedCell:change': this.changeDetectionSelected,
    });
  }

  className() {
    return 'auto-hashtags';
  }

  regions() {
    return { [GRID]: `.${GRID}`, [PAGER]: `.${PAGER}`, add: '.js-add', search: '.tableToolbar_filter' };
  }

  events() {
    return { 'click .js-retry': 'getData' };
  }

  template() {
    return html`<h1 class="pageHeader_title">${t('korvane:autoHashtags:title')}</h1>
      <p class="auto-hashtags__lead">${t('korvane:autoHashtags:lead')}</p>
      <div class="auto-hashtags__card">
        <div class="auto-hashtags__toolbar">
          <div class="tableToolbar_actions">
            ${this.mayAddLists() && html`<span class="js-add"></span><span class="separator showOnSelection"></span>`}
          </div>
          <div class="tableToolbar_filter"></div>
        </div>
        ${waitingBar({ class: 'js-waiting' })}
        <p class="auto-hashtags__note js-failure" hidden>
          ${t('korvane:autoHashtags:load-failed')}
          <button type="button" class="btn btn-flat btn-primary js-retry">${t('main:tree.retry')}</button>
        </p>
        <div class="auto-hashtags__grid ${GRID}"></div>
        <p class="auto-hashtags__note source-list-empty" hidden>${t('korvane:autoHashtags:search.empty')}</p>
        <div class="${PAGER}"></div>
      </div>`;
  }

  onRender() {
    this.getData();
  }

  getData(): void {
    const { savedFilters } = this;
    // Answers can overtake each other. If the answer for "en" comes after the user has searched
    // for "energy", its filters are no longer the current object, so it neither replaces the grid
    // nor hides the waiting bar. A retry keeps the object and stays current.
    const isLatest = () => savedFilters === this.savedFilters;
    this.$('.js-failure').prop('hidden', true);
    this.$('.js-waiting').css('visibility', '');
    void mainChannel
      .request('store:list:getCollection', {
        ...savedFilters,
        useCache: false,
        module: mod,
        withAutoHashtags: true,
        searchInTerms: true,
        context: this,
        success: (lists) => isLatest() && this.showLists(lists),
        // With no grid to keep, the failure stands in its place.
        error: (_lists, _response, event) => {
          // A grid from an earlier answer stays on show, and the event keeps its default handling.
          if (this.collection) return;
          event.preventDefault();
          this.$('.js-failure').prop('hidden', false);
        },
      })
      .always(() => isLatest() && this.$('.js-waiting').css('visibility', 'hidden'));
  }

  onTagUpdate(hashtags: Hashtags, list: AnyModel, waitFor?: (request: PromiseLike<unknown>) => void): void {
    if (!this.holds(list)) return;
    // The models are copied because saveHashtags waits for the server before it uses them, and the
    // collection could change meanwhile. The sender gets the promise through waitFor, so it can
    // wait for the outcome too.
    const saving = this.saveHashtags(list, [...hashtags.models]);
    waitFor?.(saving);
    const tell = () =>
      SnackBarModule().open(t('korvane:hashtags.updated'), t('main:qjob_handler_window'), {
        type: 'success',
        onClickAction: () => void loadQivClassic().then((classic) => classic.qWindow(), console.error),
      });
    // The error callback from saving tells of a refusal, so the empty handler just keeps it from
    // surfacing as an unhandled rejection.
    saving.then(tell, () => {});
  }

  private async saveHashtags(list: KDBList, chosen: Hashtag[]): Promise<void> {
    // The request carries the complete set of hashtags, not the difference, so the set has to be
    // brought up to date first. The merged set, not the chosen one, is what counts as accepted
    // afterwards.
    const hashtags = await this.withOthers(list, chosen);
    const data = {
      hashtagsIds: hashtags.map(({ id }) => id!),
      listsNames: [list.get('value')],
      idas: [list.id!],
      mod,
    };
    await mainChannel.request('store:list:updateAutoHashtag', {
      ...this.saving(list, 'hashtags', hashtags),
      data,
    });
  }

  /** The chosen hashtags, with those that others have added or taken off since the list was read. */
  private async withOthers(list: KDBList, chosen: Hashtag[]): Promise<Hashtag[]> {
    const idsOf = (hashtags: Hashtag[]) => hashtags.map(({ id }) => String(id));
    // The search goes by name and may find several lists, so the right one is picked by id. If the
    // request fails, lists is empty and the chosen hashtags are sent unmerged.
    const query = { q: list.get('value'), mod, with_autohashtags: true };
    const lists = await askForList<ListRecord>(restUrl(KDBLists.path, query)).catch(() => []);
    const present = lists.find((one) => String(parseId(one['@id'])) === String(list.id))?.hashtags;
    if (!present) return chosen;
    const known = [...chosen, ...present.map((record) => Hashtag.fromAnswer(record))];
    // The accepted ids tell the two kinds of difference apart. With 1 and 2 accepted, 1 chosen and
    // 1, 2 and 4 present, 2 was taken off by the user and 4 was added by somebody else.
    const ids = mergeList(idsOf(chosen), idsOf(this.accepted.get(list)!.hashtags), present);
    // The chosen models stand first in known, so they win over those built from the answer when
    // both have the same id. The ids are compared as strings, whatever type they have on either
    // side.
    return ids.map((id) => known.find((hashtag) => String(hashtag.id) === id)!);
  }

  toggleListActive({ model: [list], status: active }: ToggleChange): void {
    if (!this.holds(list)) return;
    // The switch takes effect on the model before the server answers; saving puts the accepted
    // value back if the change is refused.
    list.set('activeAutoHashtags', active);
    const saving = mainChannel.request('store:list:toggleListActivation', {
      ...this.saving(list, 'activeAutoHashtags', active),
      data: { active, ...naming(list) },
    });
    // Of two changes under way, the server might take the first one last.
    holdPressed(saving).catch(() => {});
  }

  changeDetectionSelected({ changed: { selectedValue } }: SelectedCellChange, list: AnyModel): void {
    if (!this.holds(list)) return;
    // It is read as 0 or 1, and written as the number of the option.
    const level = selectedValue === 2 ? 1 : 0;
    list.set('detectionLevel', level);
    // The model gets the level and the request the option number: the second option is set as 1
    // and sent as 2, the first as 0 and 1.
    const data = { detectionLevel: selectedValue, ...naming(list) };
    const saving = mainChannel.request('store:list:changeDetectionLevel', {
      ...this.saving(list, 'detectionLevel', level),
      data,
    });
    // Held like the switch, and the refusal has already been told by the error callback.
    holdPressed(saving).catch(() => {});
  }

  rememberSettings(list: AnyModel): void {
    if (!(list instanceof KDBList)) return;
    const { activeAutoHashtags, detectionLevel } = list.attributes;
    // The array of models is copied since the collection can be changed in place; otherwise a
    // removed hashtag would vanish from the accepted state too and couldn't be put back.
    this.accepted.set(list, {
      hashtags: [...list.get('hashtags').models],
      activeAutoHashtags,
      detectionLevel,
    });
  }

  /** All grids of the page speak on the same channel, and a classic page keeps those of its other contexts. */
  private holds(row: AnyModel): row is KDBList {
    // Where the browser lacks checkVisibility the call gives undefined, which differs from false,
    // so the view counts as visible.
    return row instanceof KDBList && this.el.checkVisibility?.() !== false;
  }

  /** How the request for a change ends. */
  private saving<K extends keyof Settings>(list: KDBList, name: K, value: Settings[K]): StoreRequest {
    const accepted = this.accepted.get(list)!;
    // Just the one attribute is set, so another change under way in the same row is left alone.
    const settle = () => list.set({ [name]: accepted[name] });
    // This is the imported function, not the method of the same name below. It is called as the
    // request is prepared, not when it fails.
    const tell = notePlace();
    return {
      success: () => {
        // The accepted value has to be stored before settle reads it, or the change would be
        // undone. Settling after a success matters for hashtags, where the merged set can differ
        // from the one on show.
        accepted[name] = value;
        settle();
      },
      error: (_object, response) => {
        settle();
        const refusal = t('korvane:autoHashtags:save-failed', { name: list.get('value') });
        // Only the general alert leads back into an ended session.
        tell(response.status === 401 ? response : undefined, `${refusal} ${reasonOf(response)}`.trim());
      },
    };
  }

  private showLists(collection: KDBLists): void {
    // The title, the button and the search field are built with the first answer only. Later
    // answers replace the grid and the pager, so the field in which the user is typing stays.
    if (!this.collection) {
      this.showTotal(collection);
      this.buildToolbar();
      this.buildSearchInput();
    }
    const { query } = this.savedFilters;
    // The note is for searches without a hit; an empty knowledge base without a query doesn't show
    // it.
    const showEmptiness = () => this.$('.source-list-empty').prop('hidden', !query || !collection.isEmpty());
    showEmptiness();
    // Otherwise page changes of the replaced collection would still be noted.
    if (this.collection) this.stopListening(this.collection);
    this.collection = collection;
    this.listenTo(collection, 'pageable:state:change', this.notePlace);
    // Noted once by hand, because the new collection has not reported a change of state yet. It
    // reads this.collection, so it has to come after the assignment.
    this.notePlace();
    this.showChildView(GRID, new AutoHashtagsGrid({ collection, label: t('korvane:autoHashtags:title') }));
    const paging = {
      showPageSelector: true,
      showPerPage: true,
      afterGettingPage: () => void showEmptiness(),
    };
    this.showChildView(PAGER, new Pagination({ collection, ...paging }));
  }

  private notePlace(): void {
    if (isInCurrentContext(this.el))
      noteInPlace({ q: this.savedFilters.query, ...pagingFields(this.collection!.state) });
  }

  /** Counts all lists, also when the first ones on show are those of a search. */
  private showTotal(shown: KDBLists): void {
    const show = ({ state, length }: KDBLists) => {
      const count = state.totalRecords ?? length;
      this.$('.pageHeader_title').text(`${t('korvane:autoHashtags:title')} (${count})`);
    };
    if (!this.savedFilters.query) return show(shown);
    // A number that can't be had is not worth an alert.
    const error: StoreRequest['error'] = (_lists, _response, event) => event.preventDefault();
    // One record per page is enough, as the total comes with the state. If a restored search shows
    // 3 of 40 lists, the title says 40.
    const asking = { useCache: false, module: mod, withAutoHashtags: true, state: { pageSize: 1 }, error };
    this.whileAlive(mainChannel.request('store:list:getCollection', asking)).then(show, console.warn);
  }

  private mayAddLists(): boolean {
    return checkUserRight(Consts.MODULE_KDBM, Consts.RIGHT_ADD);
  }

  private buildToolbar(): void {
    // The template leaves out the js-add element on the same condition, so there would be no place
    // for the button.
    if (!this.mayAddLists()) return;
    const place = { mod: Consts.MODULE_KDBM, section: 'kdbs', url: 'context=list' };
    const button = new FlatButton({
      label: t('korvane:autoHashtags:action.add-list'),
      icon: new FontIcon({ iconName: 'plus' }),
      styleType: 'primary',
      onClick: () => void loadQivClassic().then((classic) => classic.setCurrentModule(place), console.error),
    });
    this.showChildView('add', button);
  }

  private buildSearchInput(): void {
    const search = (query: string) => {
      // The paging state is dropped, so a new search doesn't start on a page that its result may
      // not have. An emptied field becomes undefined, which counts as no search.
      this.savedFilters = { query: query || undefined };
      this.getData();
    };
    const placeholder = t('korvane:autoHashtags:search:placeholder');
    // The field starts with the query taken from the place, so it agrees with the lists on show.
    const input = new GridSearchView({ placeholder, search, searched: this.savedFilters.query });
    input.el.setAttribute('name', 'query');
    input.el.classList.add('hideOnSelection');
    this.showChildView('search', input);
  }
}
