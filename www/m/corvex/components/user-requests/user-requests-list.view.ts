/*
 * Lists the saved searches, sorted, and lets the user run, pin, edit or delete each of them. The
 * list view hands its collection to the items, because the limits for pins and alerts are counted
 * over the whole collection; an item listens to it and refreshes its state menu on a change.
 * Requests to the server go through mainChannel, and while a state is saved or a search deleted
 * the item's buttons are held. The texts sit in a child view of their own, which renders again
 * without touching the menus beside it.
 */
import App from '@/app';
import { Consts } from '@/consts';
import type UserRequests from '@/corvex/collections/user-requests.coll';
import { createActionsBtnMenu, type MenuItem } from '@/corvex/helpers/actions/menus';
import { openDialog } from '@/corvex/helpers/model-dialogs';
import type UserRequest from '@/corvex/models/user-request.model';
import { useMetaSearch } from '@/corvex/state-modules/meta-search/meta-search';
import type { SearchParams } from '@/corvex/state-modules/meta-search/search-state';
import { getDataSources } from '@/corvex/state-modules/meta-search/search-types';
import { useUserRequests } from '@/corvex/state-modules/meta-search/user-requests';
import { QUIETLY } from '@/lib/quietly';
import { Events } from '@/events';
import confirmed from '@/ui/Dialog/confirmed';
import { getConfig } from '@/lib/helpers/helpers';
import { html, htmlText } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { CollectionView, View } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { parseQueryString } from '@/lib/helpers-urls';
import { createComponent, pinia, type ComponentHandle } from '@/lib/vue';
import { mainChannel, ventChannel } from '@/message-channels';
import ComponentInstanciate, { type ComponentAccess } from '@/ui/behaviors/ComponentInstanciate';
import { holdFor } from '@/ui/core/hold';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { stateOf, type RequestState } from './states';
import UserRequestStateMenu from './UserRequestStateMenu.vue';

const loadEditForm = lazy(() => import('./user-requests-list-item-edit-form.view'));

const NOTICE_DURATION = 6000;

/** What opens the search page as it was when the search was saved. */
const paramsOf = (request: UserRequest) =>
  parseQueryString(request.get('config')?.portal_route) as SearchParams;

/** The media search knows outside documents alone: what looks for the platform's own content runs in the portal. */
const isForPortal = ({ filters }: SearchParams) =>
  APP_NAME === Consts.APP_ORBELLE && !Object.hasOwn(getDataSources(), String(filters?.idx));

/** What the search is called, what it looks for and where, and what its runs found. */
class SummaryView extends View<object, UserRequest> {
  /**
   * Just the summary renders again on a change of the model. The item around it stays, and with it
   * the mounted menus and the focus in them.
   */
  modelEvents() {
    return { change: 'render' };
  }

  template() {
    const { model } = this;
    const { filters, name, newDocumentsCount } = model.attributes;
    const last = { date: model._getQueryDate(), time: model._getQueryTime() };
    const previous = {
      date: model._getPreviousQueryDate(),
      time: model._getPreviousQueryTime(),
      count: model._getPreviousQueryNbRes(),
    };
    const { getFiltersInBooleanLanguage: inWords } = useUserRequests(pinia);
    // These words are compared with the name: a search that is called after its own filters
    // doesn't show them a second time.
    const words = inWords(filters);
    // Undefined when the index is not among the data sources, which leaves the line out. With a
    // source "press", idx=press shows its label and idx=CapitalizedDocument shows nothing.
    const outsideIndex = getDataSources()[String(paramsOf(model).filters?.idx)];
    return html`<h3 class="user-request__name">
        <button type="button">${name}</button>
        ${
          newDocumentsCount > 0 &&
          model._hasPreviousResults() &&
          html`<small>${t('harrowby:search-history.new-documents', { count: newDocumentsCount })}</small>`
        }
      </h3>
      ${words !== name && html`<p class="user-request__filters mat-multiline-2">${inWords(filters, true)}</p>`}
      <p class="user-request__runs">
        ${outsideIndex && html`${outsideIndex.label}<br />`}
        ${last.time && t('harrowby:search-history.last-run', last)}
        ${model._hasPreviousResults() && html`<br />${t('harrowby:search-history.previous-run', previous)}`}
      </p>`;
  }

  /** Long filters are cut. */
  onRender(): void {
    // The paragraph is missing when the name says the same. Its textContent holds the terms
    // without markup, so a term like <wind> reads in the hint as it was typed.
    const filters = this.el.querySelector<HTMLElement>('.user-request__filters');
    if (filters) filters.title = filters.textContent;
  }
}

/** A saved search: a click runs it. */
export class UserRequestItemView extends View<{ list: UserRequests }, UserRequest> {
  /**
   * Typed only, so that no class field is created that could cover what the behavior supplies.
   */
  declare initComponent: ComponentAccess['initComponent'];
  declare initOnceComponent: ComponentAccess['initOnceComponent'];
  /**
   * Empty until the first refreshState, which creates the menu; later calls update it.
   */
  declare private stateMenu?: ComponentHandle<{ state: RequestState }>;

  behaviors() {
    return { ComponentInstanciate };
  }

  className() {
    return 'user-request';
  }

  regions() {
    return { summary: '.user-request__summary' };
  }

  ui() {
    return { button: '.js-state', stateMenu: '.js-state-menu', ellipsisMenu: '.js-actions' };
  }

  events() {
    return {
      click: 'run',
      // Pointer and focus both bring the button out, so that it can be reached by keyboard. Focus
      // also moves between the parts of one item, which is why leaving has a handler that looks at
      // where it goes.
      mouseenter: () => this.toggleStateButton(true),
      mouseleave: () => this.toggleStateButton(),
      focusin: () => this.toggleStateButton(true),
      focusout: 'onFocusOut',
    };
  }

  template() {
    return html`<div class="user-request__summary"></div>
      <div class="js-state"><span class="js-state-menu"></span></div>
      <div class="js-actions"></div>`;
  }

  onRender() {
    this.showChildView('summary', new SummaryView({ model: this.model }));
    // The limits count for all searches together.
    this.listenTo(this.options.list, 'change update', this.refreshState);
    // The listener hears later changes alone, so the first state has to be drawn here.
    this.refreshState();
    this.initOnceComponent('actions', this.getUI('ellipsisMenu')[0]!, () =>
      createActionsBtnMenu(this.getActions(), { btnProps: { size: 'sm' }, end: true })!,
    );
  }

  /** Opens the search page with this search, or starts it there when the page is shown. */
  run(): void {
    const { model } = this;
    const params = paramsOf(model);
    // With earlier results to compare with, the run is asked for the new documents alone.
    const onlyNewDocs = model._hasPreviousResults();
    if (isForPortal(params)) {
      // For request 3 with the route "filters[query]=wind" this gives
      // "filters[query]=wind&requestId=3", and "&onlyNewDocs" follows when there are previous
      // results. The saved route goes in as it is, not parsed and put together again.
      const query = `${model.get('config')?.portal_route ?? ''}&requestId=${model.id}${onlyNewDocs ? '&onlyNewDocs' : ''}`;
      mainChannel.request('controller:goToBrightfold', { route: `search?${query}` });
      return;
    }
    // The saved parameters come first, so that the three values after them win over keys of the
    // same name in the route.
    const cfg = { ...params, requestId: model.id, onlyNewDocs, useCache: false };
    // The flag of the current context tells whether to navigate to the search page or to start the
    // search in place. Without a context the search starts in place.
    if (mainChannel.request('states:getCurrentContext')?.displayQuickSearch) {
      ventChannel.trigger(Events.STATES_NAVIGATE, { route: [Consts.TYPE_META_SEARCH], ids: null, cfg });
    } else {
      useMetaSearch(pinia).initFromRouting({ ...cfg, keepPage: true });
    }
    // The list lies over the page, except in the search page's own dialog, which closes by itself.
    ventChannel.trigger(Events.HIDE_INNER_LAYOUT_RIGHT);
  }

  async selectState(state: RequestState): Promise<void> {
    // Unpinning takes the alert away as well, since both flags are saved as false.
    if (state === 'unpin') await this.save(false, false);
    else await this.pinOrAlert(state === 'alert');
  }

  /** Pins the search, and has its new results sent or not. Its user then says how, and names it. */
  async pinOrAlert(alert: boolean): Promise<void> {
    // Read before the save, which changes the model: the last check below needs to know how the
    // search was before.
    const isPinned = this.model.get('isFavorite');
    const hasTooManyAlerts = this.options.list.hasTooManyAlerts();
    // The limit for pins stops a search that isn't pinned yet, also on its way to an alert. The
    // notice is for somebody who chose an alert that the alert limit alone would have allowed;
    // when both limits are reached, nothing is said.
    if (!isPinned && this.options.list.hasTooManyFavorites()) {
      if (alert && !hasTooManyAlerts) {
        const message = t('harrowby:search-history.cannot-alert-too-many-favorites');
        SnackBarModule().open(message, null, { type: 'warning', duration: NOTICE_DURATION });
      }
      return;
    }
    // Comes after the pin check, so it is met by pinned searches and by plain ones that could
    // still be pinned. Nothing has been sent at this point.
    if (alert && hasTooManyAlerts) return;
    // The form follows a new pin or a new alert. An alert that becomes a mere pin was pinned
    // before and gets none, and neither does a search whose save failed.
    if (!(await this.save(true, alert)) || (isPinned && !alert)) return;
    // There is no cancel button, as the new state is already saved and cancelling would not undo
    // it.
    await this.edit(false);
    this.toggleStateButton();
  }

  async edit(cancelButton: boolean): Promise<void> {
    // The limits are read in the callback, once the form's code is there, so that they fit the
    // moment in which the dialog opens.
    await openLate(loadEditForm(), (EditForm) => {
      const { list } = this.options;
      const form = new EditForm({
        model: this.model,
        hasTooManyAlerts: list.hasTooManyAlerts(),
        maxAlerts: list.maxAlerts,
      });
      const dialog = openDialog({
        title: t('harrowby:search-history.edit-dialog-title'),
        confirmLabel: t('main:dialog.validate'),
        cancelButton,
        waitOnConfirm: true,
        childView: form,
      });
      // The form triggers this after the store has accepted the changes. A failed validation or
      // request therefore leaves the dialog open with what was typed.
      form.on('onFormSubmitted', () => dialog.close());
    });
  }

  async delete(): Promise<void> {
    const question = {
      title: t('harrowby:search-history.delete-dialog-title'),
      message: htmlText('harrowby:search-history.delete-dialog-content'),
      confirmLabel: t('main:button.delete'),
    };
    // A plain search goes without a question. For a pinned one or an alert, a "no" ends here with
    // nothing sent.
    if (stateOf(this.model) !== 'unpin' && !(await confirmed(question))) return;
    const deleting = mainChannel.request('store:user-request:delete', { id: this.model.id! });
    // The request is not awaited, so delete() resolves before the server has answered. The empty
    // catch keeps a refusal from becoming an unhandled rejection.
    this.hold(deleting).catch(() => {});
  }

  /** A search without a state shows the button for it only while the user is at it. */
  toggleStateButton(show = false): void {
    const isPlain = stateOf(this.model) === 'unpin';
    // Only with both limits reached is there nothing left to choose for a plain search, and then
    // its button stays hidden on mobile too. With room for one more pin or alert it can still
    // appear.
    const isFull = this.options.list.hasTooManyAlerts() && this.options.list.hasTooManyFavorites();
    const isShown = !isPlain || (!isFull && (App.isMobile() || show));
    this.getUI('button').toggleClass('invisible', !isShown);
  }

  onFocusOut({ relatedTarget }: JQuery.FocusOutEvent): void {
    // Null when the focus goes to nothing in the page, which counts as leaving. The open menu is
    // rendered in a portal outside this element, so contains() misses it and the id has to tell.
    const next = relatedTarget as Element | null;
    // The menu gives the focus back to its button, which has to be there.
    if (!this.el.contains(next) && !next?.closest('[id^="q-portal"]')) this.toggleStateButton();
  }

  private refreshState(): void {
    // A search that is deleted ends in the very change of the list that it hears of.
    if (this.isDestroyed()) return;
    const state = stateOf(this.model);
    // The pin limit disables pinning for a plain search alone: an alert can still step down to a
    // pin when the limit is reached.
    const props = {
      state,
      disablePin: state === 'unpin' && this.options.list.hasTooManyFavorites(),
      disableAlert: this.options.list.hasTooManyAlerts(),
    };
    const create = () =>
      createComponent(UserRequestStateMenu, {
        ...props,
        'onSelect:state': (chosen: RequestState) => void this.selectState(chosen),
      });
    // The right side runs only while there is no menu yet, which is why create is a function.
    // Later changes of the list pass new props to the same component instead of building another
    // under the user's hand.
    this.stateMenu ??= this.initComponent('state', this.getUI('stateMenu')[0]!, create());
    this.stateMenu.update(props);
    // The list can change while the pointer or the focus is on this item. The DOM is asked, so
    // that a refresh doesn't hide a button in use.
    this.toggleStateButton(this.el.matches(':hover, :focus-within'));
  }

  /** Answers whether the server has saved both: when it refuses one, the other is taken back. */
  private async save(isFavorite: boolean, isAlert: boolean): Promise<boolean> {
    const { model } = this;
    const id = model.id!;
    const wanted = { isFavorite, isAlert };
    // What to go back to. It has to be read before the first request, because a successful one
    // changes the model.
    const before = { isFavorite: model.get('isFavorite'), isAlert: model.get('isAlert') };
    // Sends both flags, changed or not. The id and the state are spread last, so that the extra
    // options can't replace them.
    const send = async (state: typeof wanted, asked = {}) => {
      // Waits for both outcomes, also when one is refused early. Promise.all would reject at the
      // first refusal, and the taking back could then overtake a request that is still under way.
      const answers = await Promise.allSettled([
        mainChannel.request('store:user-request:updatePin', { ...asked, id, state: state.isFavorite }),
        mainChannel.request('store:user-request:updateAlert', { ...asked, id, state: state.isAlert }),
      ]);
      const isDone = answers.every(({ status }) => status === 'fulfilled');
      // Each answer holds both values, and the one that comes last may be the older one.
      if (isDone) model.set(state);
      return isDone;
    };
    const saving = async () => {
      // When a plain search is to become an alert and the alert is refused, four requests go out:
      // pin true, alert true, pin false, alert false. The answer is still false, even if the
      // taking back succeeds.
      const isSaved = await send(wanted);
      // What can't be taken back is what the icon says.
      if (!isSaved) await send(before, QUIETLY);
      return isSaved;
    };
    // Also false when the item is gone by now, so that the caller doesn't open a form for it.
    return (await this.hold(saving())) && !this.isDestroyed();
  }

  /** By its buttons alone: the menu from which the user has chosen gives the focus back to one of them. */
  private hold<T>(request: PromiseLike<T>): Promise<T> {
    return holdFor(request, this.el.querySelectorAll<HTMLElement>('button'));
  }

  private getActions(): MenuItem[] {
    const { model } = this;
    const id = model.id!;
    const action = (name: string, fn: () => void): MenuItem => ({
      label: t(`harrowby:search-history.${name}`),
      fn,
    });
    const items = [
      action('edit-action', () => void this.edit(true)),
      { separator: true as const },
      action('delete-action', () => this.delete()),
    ];
    // Compared as a string: the number 1 would not bring out the demo entries.
    if (getConfig('rights.userFeatures.main_access_demo_features') !== '1') return items;
    const demo = (name: string, fn: () => void) => ({ ...action(name, fn), itemClass: 'bg-warning' });
    if (model.get('newDocumentsCount') !== 0 && model._hasPreviousResults()) {
      const tellSent = () => SnackBarModule().success(t('harrowby:meta-search.sendByMailSuccess'));
      const send = () => void mainChannel.request('store:user-request:demoSendMail', { id }).done(tellSent);
      items.push(demo('demo-send-mail-action', send));
    }
    // Looks at the last of the stored results. No results at all and a last count of 0 both leave
    // the entry out.
    if (Object.values(model.get('results') ?? {}).at(-1)?.resultCount) {
      const forget = () => void mainChannel.request('store:user-request:demoRemoveOldResults', { id });
      items.push(demo('demo-remove-some-old-results', forget));
    }
    return items;
  }
}

/**
 * The 0 stands for a search that has never run. Without it Math.max would give -Infinity for an
 * empty list, and the difference of two such values is NaN, which can't be sorted by.
 */
const lastRunOf = (request: UserRequest) =>
  Math.max(0, ...Object.values(request.get('results') ?? {}).map(({ date }) => Date.parse(date)));

class EmptyView extends View {
  className() {
    return 'user-requests__note';
  }

  template() {
    return html`${t('harrowby:search-history.empty')}`;
  }
}

export default class UserRequestsListView extends CollectionView<
  object,
  UserRequest,
  UserRequests,
  UserRequestItemView
> {
  static childView = UserRequestItemView;
  static emptyView = EmptyView;

  /** What the user keeps at hand first, then the latest. */
  viewComparator({ model: one }: UserRequestItemView, { model: other }: UserRequestItemView): number {
    // A pinned search against a plain one gives 0 - 1 = -1 and goes first. Two of the same kind
    // give 0, so the difference of their last runs decides, the later one first.
    return (
      Number(other.get('isFavorite')) - Number(one.get('isFavorite')) || lastRunOf(other) - lastRunOf(one)
    );
  }

  childViewOptions() {
    // Every item gets the same collection, which is where it asks for the limits.
    return { list: this.collection };
  }
}
