import { Consts } from '@/consts';
import type { AddInformationsOptions } from '@/corvex/components/entity/entity-viewer/entity-drawer.view';
import type Entity from '@/corvex/models/entity.model';
import { edit, editPages } from '@/corvex/models/entity-commands';
import WidgetDefinition, {
  type WidgetDefinitionAttributes,
} from '@/corvex/models/widget/widget-definition.model';
import '@/corvex/stores/widget.store';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { hasModule, loadModule } from '@/lib/modules';
import { CollectionView, View, type AnyView, type MnObject, type ViewClass } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import AddInformationsMenuItemView from './menu-item.view';

interface DrawerOptions extends AddInformationsOptions {
  entity?: Entity;
  canViewComments?: boolean;
  /** Connects the catalogue of widgets with the page shown. */
  controller?: MnObject;
}

const CATALOGUE = 'harrowby/components/dashboard-viewer/widget-add-menu.view';
const NEWSLETTERS = 'corvex/components/entity/entity-newsletters/entity-newsletters-admin.view';
const RELATION = 'corvex/components/entity/entity-relation-editor/entity-relation-editor.view';

const ICONS = {
  addPage: 'file-text',
  addWidget: 'view-dashboard',
  addNewsletter: 'mail',
  addFreeText: 'edit',
  addRelation: 'link',
  addTable: 'th-list',
  addAlias: 'account',
  addHashtag: 'tag',
  showComments: 'chat',
};
type Action = keyof typeof ICONS;

/** What can be added to an entity, beside its pages. Triggers "close". */
export default class AddInformationsView extends View<DrawerOptions> {
  declare private items: Map<string, AddInformationsMenuItemView>;
  declare private currentAction?: string;
  declare private commentsView?: AnyView;

  initialize() {
    this.items = new Map();
    this.listenTo(ventChannel, {
      [Events.ENTITY_ADD_INFORMATIONS]: (what: { event: string; relatedEntity?: Entity }) => this.start(what),
      [Events.ENTITY_IS_RENDERED]: ({ commentsView }: { commentsView?: AnyView }) => {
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
    const list = new CollectionView();
    this.showChildView('items', list);
    for (const event of this.offered()) {
      const item = new AddInformationsMenuItemView({
        icon: ICONS[event],
        title: t(`main:entity.add-informations.${event}.title`),
        description: t(`main:entity.add-informations.${event}.description`),
      });
      this.listenTo(item, 'choose', () => ventChannel.trigger(Events.ENTITY_ADD_INFORMATIONS, { event }));
      this.items.set(event, item);
      list.addChildView(item);
    }
  }

  onAttach() {
    const { addRelation, openAddWidgets, openNewsletters } = this.options;
    const event = openAddWidgets
      ? 'addWidget'
      : addRelation
        ? 'addRelation'
        : openNewsletters && 'addNewsletter';
    if (event) this.start({ event, relatedEntity: this.options.entity });
  }

  onBeforeDestroy() {
    this.leaveComments();
  }

  close(): void {
    this.triggerMethod('close');
  }

  private offered(): Action[] {
    const { canViewComments = true } = this.options;
    return (Object.keys(ICONS) as Action[]).filter((event) => {
      if (event === 'showComments') return canViewComments;
      return event !== 'addNewsletter' || hasModule(NEWSLETTERS);
    });
  }

  private start({ event, relatedEntity }: { event: string; relatedEntity?: Entity }): void {
    if (!this.items.has(event)) return;
    const entity = relatedEntity ?? ventChannel.request(Events.ENTITY_GET_SELECTED_ENTITY);
    for (const [name, item] of this.items) item.select(name === event);
    // Another viewer may be meant.
    if (!entity || entity.id !== this.options.entity?.id) return;
    this.currentAction = event;
    this.run(event as Action);
  }

  private run(event: Action): void {
    const mayEdit = checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_EDIT);
    if (!mayEdit && event !== 'showComments') return;
    const entity = this.options.entity!;
    const { controller, addRelation } = this.options;
    const change = async (command: (entity: Entity) => Promise<void>) =>
      command(await mainChannel.request('store:entity:getItem', { id: entity.id! }));
    const actions: Record<Action, () => Promise<void>> = {
      addPage: () => change(editPages),
      addAlias: () => this.whole(() => change(edit)),
      addHashtag: () => this.whole(() => change(edit)),
      addFreeText: () => this.whole(() => this.addWidget('space.myfreetext')),
      addTable: () => this.whole(() => this.addWidget('space.myspreadsheet')),
      addWidget: () =>
        this.showAction(event, async () => {
          const [Catalogue, collection] = await Promise.all([
            loadModule<ViewClass>(CATALOGUE),
            mainChannel.request('store:widget:getWidgetList'),
          ]);
          return new Catalogue({ collection, controller });
        }),
      addNewsletter: () =>
        this.showAction(event, async () => new (await loadModule<ViewClass>(NEWSLETTERS))({ model: entity })),
      addRelation: () =>
        this.showAction(
          event,
          async () => new (await loadModule<ViewClass>(RELATION))({ model: entity, ...addRelation }),
        ),
      showComments: () =>
        this.showAction(event, async () => {
          const view = await ventChannel.request(Events.ENTITY_GET_COMMENTS_VIEW);
          this.leaveComments();
          this.commentsView = view;
          return view;
        }),
    };
    // The stores tell the user what failed.
    actions[event]().catch(console.warn);
  }

  private async addWidget(identifier: string): Promise<void> {
    if (!ventChannel.request(Events.ENTITY_GET_SELECTED_DASHBOARD)) return;
    const { id: userid } = await mainChannel.request('store:user:getCurrent');
    // The page shown creates it, at its top.
    const definition = new WidgetDefinition({ identifier, userid } as WidgetDefinitionAttributes);
    this.options.controller?.trigger('widget:add', definition);
  }

  /** Leaves the room to the list. */
  private whole(run: () => Promise<void>): Promise<void> {
    this.leaveComments();
    this.getRegion('action').empty();
    this.toggleReduceMode(false);
    return run();
  }

  private async showAction(event: Action, create: () => Promise<AnyView | undefined>): Promise<void> {
    const view = await create();
    // Meanwhile the user may have chosen something else.
    if (!view || this.isDestroyed() || this.currentAction !== event) return;
    if (view !== this.commentsView) this.leaveComments();
    this.stopListening(view, 'close');
    this.listenTo(view, 'close', this.close);
    this.toggleReduceMode(true);
    this.showChildView('action', view);
  }

  private toggleReduceMode(isReduced: boolean): void {
    this.el.classList.toggle('add-informations--reduced', isReduced);
    for (const item of this.items.values()) item.toggleTooltip(isReduced);
  }

  /** The comments belong to the viewer, with what is being written there. */
  private leaveComments(): void {
    if (this.commentsView && this.getChildView('action') === this.commentsView)
      this.detachChildView('action');
    this.commentsView = undefined;
  }
}
