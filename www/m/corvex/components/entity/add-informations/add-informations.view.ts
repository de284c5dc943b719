/*
 * Offers a menu of things to add to an entity and shows the chosen one beside it, or hands it to a
 * dialog or to the page. A click travels over the vent channel to start, which filters it and asks
 * an open relation form before choose and run carry it out. Views for the action region come
 * through showAction, which may finish late and so compares its event with currentAction; work
 * that needs no such view mostly goes through whole. The comments view is only borrowed and has to
 * be detached before anything else takes its place.
 */
import App from '@/app';
import { Consts } from '@/consts';
import type Entity from '@/corvex/models/entity.model';
import WidgetDefinition from '@/corvex/models/widget/widget-definition.model';
import '@/corvex/stores/widget.store';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { CollectionView, View, type AnyView } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { mainChannel, uiChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import type EntityRelationView from '@/corvex/components/entity/entity-relation-editor/entity-relation-editor.view';
import type { RelationFormOptions } from '@/corvex/components/entity/entity-relation-editor/entity-relation-editor.view';
import type { PageViews } from '@/corvex/components/entity/entity-viewer/page-views';
import AddInformationsMenuItemView from './menu-item.view';

/** How the drawer opens: on its menu, or on one of the things that can be added. */
export interface AddInformationsOptions {
  /** Opens the catalogue of widgets. */
  openAddWidgets?: boolean;
  /** Opens the newsletters that are linked to the entity. */
  addNewsletter?: boolean;
  /** Opens the form for a relation, with these options. */
  addRelation?: RelationFormOptions;
}

/**
 * The drawer needs just two methods of the page's views, so a small object with these is enough to
 * open it.
 */
interface DrawerOptions extends AddInformationsOptions {
  entity: Entity;
  canViewComments?: boolean;
  pageViews: Pick<PageViews, 'createCatalogue' | 'addWidget'>;
  getComments(): Promise<AnyView>;
}

/**
 * The event stays a plain string because senders elsewhere may name something this drawer doesn't
 * offer; start checks it before it is treated as an Action. Without an entity, the selected one is
 * meant.
 */
interface Choice {
  event: string;
  relatedEntity?: Entity;
  /** The one in which it was chosen: the same entity can be open twice. */
  drawer?: AddInformationsView;
}

/**
 * These imports wait until an action needs them, so opening the menu doesn't load the editors.
 */
const loadHelper = lazy(() => import('@/corvex/components/entity/entity-helper'));
const loadRelationForm = lazy(
  () => import('@/corvex/components/entity/entity-relation-editor/entity-relation-editor.view'),
);
const loadNewsletterLinks = lazy(
  () => import('@/corvex/components/entity/entity-newsletters/entity-newsletters-admin.view'),
);

/**
 * The keys do more than pick icons: their order is the order of the menu, they name the
 * translation keys, and they form the Action type. A new key therefore needs texts and an entry in
 * run.
 */
const ICONS = {
  addPage: 'file-text',
  addWidget: 'view-dashboard',
  addNewsletter: 'newspaper',
  addFreeText: 'edit',
  addRelation: 'link',
  addTable: 'th-list',
  addAlias: 'account',
  addHashtag: 'tag',
  showComments: 'chat',
};
type Action = keyof typeof ICONS;

/** They make widgets, which are filled in on a larger screen than a phone's. */
const ON_A_PAGE: readonly Action[] = ['addWidget', 'addFreeText', 'addTable'];

/** What can be added to an entity, beside its pages. Triggers "close", and "widget:added" when the page has a new widget. */
export default class AddInformationsView extends View<DrawerOptions> {
  /**
   * With "declare" no field is emitted, so nothing can reset to undefined what initialize has put
   * there.
   */
  declare private items: Map<string, AddInformationsMenuItemView>;
  declare private currentAction?: string;
  declare private commentsView?: AnyView;

  initialize() {
    this.items = new Map();
    // What is offered depends on whether the entity has a page and on the screen's size, so a
    // change of either rebuilds the list.
    this.listenTo(this.options.entity.get('dashboards'), 'update', this.showItems);
    this.listenTo(uiChannel, 'page:resized', this.showItems);
    this.listenTo(ventChannel, {
      [Events.ENTITY_ADD_INFORMATIONS]: (choice: Choice) => this.start(choice),
      [Events.ENTITY_IS_RENDERED]: ({ commentsView }: { commentsView?: AnyView }) => {
        // The viewer has drawn itself again with a comments view, so the one shown here may be
        // outdated; running the action again fetches the current one.
        if (commentsView && this.currentAction === 'showComments') this.run('showComments');
      },
    });
  }

  className() {
    return 'add-informations';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { action: '.js-action', items: '.js-items' };
  }

  template() {
    return html`<div class="add-informations__action js-action"></div>
      <div class="add-informations__menu">
        <header class="add-informations__header hiddenWhenReduced">
          <h2>${t('main:entity.actions.add')}</h2>
          <button
            zelk-btn
            round
            flat
            icon="cancel"
            title="${t('main:dialog.close')}"
            on-click="close"
          ></button>
        </header>
        <div class="js-items"></div>
      </div>`;
  }

  onRender() {
    this.showItems();
  }

  /**
   * Builds the list anew and restores its state: the tooltips from the reduced class on the
   * element, the mark from currentAction. A rebuild while something is open therefore leaves the
   * menu looking as before.
   */
  private showItems(): void {
    this.items.clear();
    const { entity } = this.options;
    const list = new CollectionView();
    this.showChildView('items', list);
    for (const event of this.offered()) {
      const item = new AddInformationsMenuItemView({
        icon: ICONS[event],
        title: t(`main:entity.add-informations.${event}.title`),
        description: t(`main:entity.add-informations.${event}.description`),
      });
      // The choice takes the same channel as requests from elsewhere, so both pass through start.
      // Naming this drawer keeps another one on the same entity from reacting as well.
      this.listenTo(item, 'choose', () =>
        ventChannel.trigger(Events.ENTITY_ADD_INFORMATIONS, { event, relatedEntity: entity, drawer: this }),
      );
      this.items.set(event, item);
      list.addChildView(item);
      item.toggleTooltip(this.el.classList.contains('add-informations--reduced'));
      item.select(event === this.currentAction);
    }
  }

  onAttach() {
    const { addRelation, addNewsletter, openAddWidgets } = this.options;
    // The first option that is set wins: with both openAddWidgets and addRelation, the catalogue
    // opens. With none of them the drawer stays on its menu.
    const event =
      (openAddWidgets && 'addWidget') || (addRelation && 'addRelation') || (addNewsletter && 'addNewsletter');
    if (event) this.start({ event, relatedEntity: this.options.entity });
  }

  /**
   * This has to come before the regions are torn down, since a comments view still inside would be
   * destroyed with them.
   */
  onBeforeDestroy() {
    this.leaveComments();
  }

  close(): void {
    this.triggerMethod('close');
  }

  /**
   * The comments depend on canViewComments alone, which counts as true when left out. The rest
   * needs the edit right, and the three widget actions also a page and a larger screen: an editor
   * on an entity without pages gets nine minus three, so six items.
   */
  private offered(): Action[] {
    const { canViewComments = true, entity } = this.options;
    const mayEdit = checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_EDIT);
    const takesWidgets = entity.get('dashboards').length > 0 && !App.isMobileSize();
    return (Object.keys(ICONS) as Action[]).filter((event) =>
      event === 'showComments' ? canViewComments : mayEdit && (takesWidgets || !ON_A_PAGE.includes(event)),
    );
  }

  /** Whether something is being written that goes with the drawer's content. The comments stay. */
  holdsInput(): boolean {
    // No relation form means nothing to lose, hence false.
    return this.relationForm()?.guard.isAtStake() ?? false;
  }

  /**
   * The form's class is imported here only as a type, so it can't be tested with instanceof. A
   * guard on the shown view marks it as the form.
   */
  private relationForm(): EntityRelationView | undefined {
    const form = this.getChildView('action') as Partial<EntityRelationView> | undefined;
    return form?.guard && (form as EntityRelationView);
  }

  /**
   * Drops a choice that isn't on offer here, as the map holds only offered items, and one made in
   * another drawer. A choice without a drawer passes in each open one.
   */
  private start(choice: Choice): void {
    if (!this.items.has(choice.event) || (choice.drawer ?? this) !== this) return;
    const form = this.relationForm();
    // An open form may hold unsaved input, so its guard receives the choice as a callback instead
    // of the choice running at once.
    if (form) form.guard.leave(() => this.choose(choice));
    else this.choose(choice);
  }

  /**
   * A drawer on entity 7 doesn't run a choice meant for entity 8. When the event names no entity,
   * the selected one is compared instead.
   */
  private choose({ event, relatedEntity }: Choice): void {
    const entity = relatedEntity ?? ventChannel.request(Events.ENTITY_GET_SELECTED_ENTITY);
    for (const [name, item] of this.items) item.select(name === event);
    // Another viewer may be meant.
    if (!entity || entity.id !== this.options.entity.id) return;
    // Set before run, because showAction compares against it once its view has loaded.
    this.currentAction = event;
    this.run(event as Action);
  }

  private run(event: Action): void {
    const { entity, pageViews, addRelation, getComments } = this.options;
    // The helper and the stored entity are requested together, and the dialog opens only when both
    // have arrived. If either fails, the rejection reaches the catch at the end of run.
    const prepare = () =>
      Promise.all([loadHelper(), mainChannel.request('store:entity:getItem', { id: entity.id! })]);
    const edit = (focusField: 'alias' | 'hashtags') =>
      this.whole(() =>
        openLate(prepare(), ([helper, model]) => helper.displayEditWizard(model, { focusField })),
      );
    // The entries are functions, so only the chosen action starts. The Record type makes the
    // compiler ask for one per key of ICONS.
    const actions: Record<Action, () => Promise<unknown>> = {
      addPage: () => openLate(prepare(), ([helper, model]) => helper.displayEditPages(model)),
      addAlias: () => edit('alias'),
      addHashtag: () => edit('hashtags'),
      addFreeText: () => this.whole(() => this.addWidget('space.myfreetext')),
      addTable: () => this.whole(() => this.addWidget('space.myspreadsheet')),
      addWidget: () => this.showAction(event, () => pageViews.createCatalogue()),
      addNewsletter: () => this.showAction(event, async () => new (await loadNewsletterLinks())({ entity })),
      addRelation: () =>
        this.showAction(event, async () => new (await loadRelationForm())({ model: entity, ...addRelation })),
      showComments: () =>
        this.showAction(event, async () => {
          const view = await getComments();
          // The order matters: leaveComments clears commentsView, so the new view can be stored
          // only afterwards. If the same view comes back, it is detached first and then shown
          // again.
          this.leaveComments();
          this.commentsView = view;
          return view;
        }),
    };
    // The stores tell the user what failed.
    actions[event]().catch(console.warn);
  }

  /**
   * Without a selected page it stops before asking for the user, and no "widget:added" is
   * triggered.
   */
  private async addWidget(identifier: string): Promise<void> {
    if (!ventChannel.request(Events.ENTITY_GET_SELECTED_DASHBOARD)) return;
    const { id: userid } = await mainChannel.request('store:user:getCurrent');
    // The page shown creates it, at its top.
    const definition = new WidgetDefinition({ identifier, userid });
    this.options.pageViews.addWidget(definition);
    this.trigger('widget:added');
  }

  /** Leaves the room to the list. */
  private whole(run: () => Promise<unknown>): Promise<unknown> {
    this.leaveComments();
    this.getRegion('action').empty();
    this.toggleReduceMode(false);
    return run();
  }

  /**
   * Creating the view can take an import or a request. If the user picks the catalogue and then a
   * relation, the catalogue arrives to find currentAction at 'addRelation' and is dropped.
   */
  private async showAction(event: Action, create: () => Promise<AnyView | undefined>): Promise<void> {
    const view = await create();
    // Meanwhile the user may have chosen something else.
    if (!view || this.isDestroyed() || this.currentAction !== event) return;
    // Showing a view in the region destroys the one it replaces, so the comments are taken out
    // first. If they are what is to be shown, commentsView already holds them and they stay.
    if (view !== this.commentsView) this.leaveComments();
    // The comments view can be shown several times, and each showing would otherwise add another
    // listener for "close".
    this.stopListening(view, 'close');
    this.listenTo(view, 'close', this.close);
    this.toggleReduceMode(true);
    this.showChildView('action', view);
  }

  /**
   * The class on the element is the only record of the mode, and showItems reads it back for new
   * items.
   */
  private toggleReduceMode(isReduced: boolean): void {
    this.el.classList.toggle('add-informations--reduced', isReduced);
    for (const item of this.items.values()) item.toggleTooltip(isReduced);
  }

  /** The comments belong to the viewer, with what is being written there. */
  private leaveComments(): void {
    // Detaching takes the view out without destroying it. Anything else in the region is left for
    // the caller to replace or empty.
    if (this.commentsView && this.getChildView('action') === this.commentsView)
      this.detachChildView('action');
    this.commentsView = undefined;
  }
}

/**
 * Adds the event's payload to the shared interface, so senders and listeners are checked against
 * the same Choice.
 */
declare module '@/events' {
  interface EventPayloads {
    /** Something of the drawer is to be shown. */
    [Events.ENTITY_ADD_INFORMATIONS](choice: Choice): void;
  }
}
