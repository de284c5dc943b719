import App from '@/app';
import { Consts, type RightName, type TypeName } from '@/consts';
import Widgets from '@/corvex/collections/widgets.coll';
import { Events } from '@/events';
import { getConfig, saveUserPref } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import {
  ALL_ITEMS,
  many,
  one,
  onlySet,
  RelationalModel,
  restUrl,
  type Actions,
  type AnyModel,
  type Collection,
  type Id,
  type RequestOptions,
} from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { cardPictures, type CardPictures } from './card-pictures';
import { commandsOf } from './commands';
import type Newsletter from './newsletter.model';
import type PublishedTopic from './published-topic.model';
import type Widget from './widget/widget.model';

/** An entity as its area knows it. */
interface EntityOfArea extends AnyModel {
  toggleFollow(event?: Event): void;
  onClickEdit(): void;
}

/** Somebody who may change a dashboard. */
export interface Owner {
  id: Id;
  name: string;
  login: string;
}

export interface DashboardAttributes extends CardPictures {
  id: Id;
  name: string;
  summary: string;
  /** Its place among the user's dashboards. */
  position: number;
  /** Empty or "area": a topic; "area_entity": the area of an entity; "page_entity": one of its pages. */
  identifier: '' | 'area' | 'area_entity' | 'page_entity';
  /** The entity that an area belongs to. */
  entity: EntityOfArea | null;
  parentId?: Id | null;
  owners: Owner[];
  widgets: Widgets;
  publishedTopics: Collection<PublishedTopic>;
  published: boolean;
  newsletters: Collection<Newsletter>;
  companies: Collection;
  /** The ids of the sections that it is about. */
  rubriques?: Id[];
  /** Whether the user follows it; an entity's area is followed through its entity. */
  isFollowed: boolean;
  /** The number of columns, and how they share the width. */
  areasNumber: number;
  areasDisposition: number;
  /** The theme of its charts. */
  graphTemplate?: string;
  /** Six digits without "#". */
  color?: string;
  /** In the news feed: how many documents of its lists are still to be processed. */
  'nb-items'?: number;
  /** Whether readers may add documents, and where these go. */
  contributeAllow?: boolean;
  /** 1 for the platform's own setting, else 0. */
  contributeUseDefaultRubrique?: number | string;
  contributeUseDefaultStatus?: number | string;
  contributeRubrique?: Id | null;
}

/** What an answer holds beside the dashboard itself. */
export interface DashboardOptions {
  short: boolean;
  withIsMine: boolean;
  withOwners: boolean;
  withGroups: boolean;
  withSections: boolean;
  withWidgets: boolean;
  widgetWithContent: boolean;
  withPublished: boolean;
  withEntitiesArea: boolean;
  /** `false` spares the server the follow state. */
  computeFollow: boolean;
  publication: string;
  context: string;
  perPage: number;
  /** Sends the requests to the follow form. */
  followAction: boolean;
}

/** The query for what an answer is to hold, of one dashboard or of a list. */
export const includesQuery = (options: Partial<DashboardOptions>) => ({
  ...onlySet({
    short: options.short,
    with_owners: options.withOwners,
    with_groups: options.withGroups,
    with_sections: options.withSections,
    with_widgets: options.withWidgets,
    widget_with_content: options.widgetWithContent,
    with_published: options.withPublished,
    with_entitiesarea: options.withEntitiesArea,
    publication: options.publication,
  }),
  compute_follow: options.computeFollow === false ? false : undefined,
});

interface UrlOptions {
  action?: string;
  export?: boolean;
  exportPdf?: boolean;
}

/** The user's preference: which widgets are folded, by dashboard and widget. */
const FOLDED_WIDGETS = 'global.collapsedWidgets';
type FoldedWidgets = Record<Id, Record<Id, boolean>>;

const run = commandsOf(lazy(() => import('@/corvex/commands/dashboard-commands')));

/** A page of widgets: a topic, or the area of an entity. */
export default class Dashboard extends RelationalModel<DashboardAttributes, DashboardOptions> {
  static type = Consts.TYPE_DASHBOARD;
  static path = '/dashboards';

  static relations() {
    return {
      entity: one('Entity', { json: 'id' }),
      widgets: many('Widget', { reverse: 'dashboard', list: Widgets }),
      publishedTopics: many('PublishedTopic', { reverse: 'dashboard', json: false }),
      newsletters: many('Newsletter', { json: ['id'] }),
      companies: many('Company', { json: ['id'] }),
    };
  }

  static computed() {
    return {
      ...cardPictures,
      /** Those whose accounts are gone come as `null`. */
      owners: {
        get: (_dashboard: Dashboard, stored?: (Owner | null)[]) =>
          stored?.filter((owner) => owner !== null) ?? [],
      },
      isFollowed: {
        get(dashboard: Dashboard, stored?: boolean) {
          const entity = dashboard.isEntityArea() ? dashboard.get('entity') : null;
          return (entity?.get('isFollowed') as boolean | null | undefined) ?? stored;
        },
      },
    };
  }

  /** Which of the widgets the user keeps folded. */
  declare collapsedWidgetList?: Record<Id, boolean>;

  defaults() {
    return { ...super.defaults(), owners: [] };
  }

  query() {
    const { withIsMine, context, perPage } = this.options;
    return {
      ...onlySet({ with_isMine: withIsMine, context }),
      ...includesQuery(this.options),
      perPage: perPage || ALL_ITEMS,
    };
  }

  url(options: UrlOptions = {}) {
    const forms = {
      '/export': options.export,
      '/export-pdf': options.exportPdf,
      '/follow': options.action === 'follow' || this.options.followAction,
    };
    const form = Object.entries(forms).find(([, isAsked]) => isAsked)?.[0] ?? '';
    return restUrl(this.path() + form, this.query());
  }

  actions(_options?: RequestOptions): Actions {
    return {
      copy: `${Dashboard.path}/copy`,
      share: `${Dashboard.path}/share`,
      'link-newsletters': `${this.path()}/link-newsletters`,
      changeWidgetsPosition: `${this.path()}/change-widgets-position`,
    };
  }

  isEntityArea(): boolean {
    return this.get('identifier') === 'area_entity';
  }

  /** Whether a group shows this dashboard. */
  isInGroup(group: AnyModel): boolean {
    return this.get('publishedTopics').some((topic) => topic.get('group')?.id === group.id);
  }

  isAnOwner(userId: Id): boolean {
    return this.get('owners').some(({ id }) => String(id) === String(userId));
  }

  /** Whether the user may change it and its widgets: administrators may everywhere, others on their own pages. */
  mayBeChanged(): boolean {
    const may = (right: RightName) => checkUserRight(Consts.MODULE_SPACE, right);
    if (may(Consts.RIGHT_ADMIN)) return true;
    return may(Consts.RIGHT_EDIT) && this.isAnOwner(getConfig('publishedConfig.user.id', ''));
  }

  /** Reads once which widgets the user keeps folded here. */
  initCollapsedWidgetList(): void {
    this.collapsedWidgetList ??= { ...getConfig(FOLDED_WIDGETS, {})[this.id!] };
  }

  /** Remembers for the user that he folded a widget, or unfolded it. */
  onWidgetCollapsedChange(widget: Widget): void {
    this.initCollapsedWidgetList();
    const isFolded = widget.get('collapsed') === true;
    if ((this.collapsedWidgetList![widget.id!] ?? false) === isFolded) return;
    this.collapsedWidgetList![widget.id!] = isFolded;
    const folded = { ...getConfig(FOLDED_WIDGETS, {}), [this.id!]: this.collapsedWidgetList! };
    saveUserPref('collapsedWidgets', folded);
  }

  toggleFollow(event?: Event): void {
    event?.stopPropagation();
    run(({ toggleFollow }) => toggleFollow(this));
  }

  onClickEdit(options?: object): void {
    if (this.isEntityArea()) this.get('entity')?.onClickEdit();
    else this.navigate(Consts.TYPE_DASHBOARD_EDIT, this.id, { cfg: options });
  }

  onClickDuplicate(): void {
    run(({ duplicate }) => duplicate(this));
  }

  onClickShare(): void {
    run(({ share }) => share(this), { opens: true });
  }

  OnClickRemove(): void {
    run(({ removeFromGroup }) => removeFromGroup(this));
  }

  onClickDelete(): void {
    run(({ remove }) => remove(this), { opens: true });
  }

  onClickOpen(): void {
    if (this.isEntityArea()) return this.navigate(Consts.TYPE_ENTITY, this.get('entity')?.id, {});
    const shown = mainChannel.request('states:getCurrentContext');
    // Below a group stand only the pages that it shows.
    const isElsewhere = shown?.type === Consts.TYPE_GROUP && !this.isInGroup(shown.data as AnyModel);
    this.navigate(Consts.TYPE_DASHBOARD, this.id, isElsewhere ? { absolute: true } : {});
  }

  onShareSuccess(): void {
    run(({ tell }) => tell('harrowby:dashboard.share-success'));
  }

  getIconActionButtonStyleByAttribute(attribute: string): 'primary' | '' {
    return attribute === 'isFollowed' && this.get('isFollowed') ? 'primary' : '';
  }

  getToggleButtonAttributeName() {
    return 'isFollowed' as const;
  }

  getToggleButtonOnText(): string {
    return t('main:follow.actions.follow');
  }

  getToggleButtonFollowingText(): string {
    return t('main:follow.actions.following');
  }

  getToggleButtonOffText(): string {
    return t('main:follow.actions.unfollow');
  }

  getToggleButtonCallback(event?: Event): void {
    this.toggleFollow(event);
  }

  private navigate(type: TypeName, id: Id | undefined, options: object): void {
    ventChannel.trigger(Events.STATES_NAVIGATE, { route: [type], ids: { [type]: id }, ...options });
  }
}

ventChannel.on(Events.DASHBOARD_SHARE_SUCCESS, (id) => Dashboard.find(id)?.onShareSuccess());

App.setModels({ Dashboard });

declare module '@/events' {
  interface EventPayloads {
    /** Other people may now change the dashboard with this id. */
    [Events.DASHBOARD_SHARE_SUCCESS](id: Id): void;
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'publishedConfig.user.id': Id;
    'global.collapsedWidgets': FoldedWidgets;
  }
}
