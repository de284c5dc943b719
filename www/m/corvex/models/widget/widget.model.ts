import App from '@/app';
import { Consts } from '@/consts';
import WidgetDocumentsList from '@/corvex/collections/widget-documents-list.coll';
import type { DrawingExport } from '@/corvex/components/charts/export-chart';
import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import { many, one, onlySet, RelationalModel, type Actions, type Id } from '@/lib/mvc';
import { forgetLooks } from '@/lib/navigation/steps';
import { mainChannel, ventChannel } from '@/message-channels';
import { commandsOf } from '@/corvex/models/commands';
import type Dashboard from '@/corvex/models/dashboard.model';

export interface WidgetAttributes {
  id: Id;
  /** The kind: a `WIDGET_TYPE_` value, or the name of a classic widget type. */
  type: string;
  /** The definition in the catalogue that it was made from, such as "onto.ont_inst". */
  identifier: string;
  /** What it is about: a `WIDGET_CATEGORY_` value. */
  category?: string;
  name: string;
  dashboard: Dashboard | null;
  documents: WidgetDocumentsList;
  /** In the news feed: how many of its documents are still to be processed. */
  'nb-items'?: number;
  /** The content; its form depends on the kind. */
  data?: unknown;
  /** 0: it can't be refreshed; 1: at once; above: after a question. */
  reloadType?: number;
  /** The analysis that it shows. */
  nlyzId?: Id;
  collapsed?: boolean;
  /** `false`: its edit dialog has no footer. */
  showFooter?: boolean;
  configurationAttributes?: {
    /** The column that it stands in, from 0. */
    col: number;
    /** Its place in the column, from 0. */
    vord: number;
    [setting: string]: unknown;
  };
}

/** How a chart is saved. */
export interface ChartExport {
  /** The ending of the file's name. */
  ext: string;
  fn: DrawingExport;
  /** The kind of file. */
  type: string;
}

export interface WidgetOptions {
  /** Lets the server compute the content anew. */
  computeCache: boolean;
  withContent: boolean;
  /** What a copy is made of, and the dashboard that it goes to. */
  fromWidget: Id;
  toDashboard: Id | null;
}

const runWithClassicForm = commandsOf(lazy(() => import('./widget-classic-form')));
const run = commandsOf(lazy(() => import('@/corvex/commands/widget-commands')));

/** A block of a dashboard. */
export default class Widget<A extends WidgetAttributes = WidgetAttributes> extends RelationalModel<
  A,
  WidgetOptions
> {
  static type: string = Consts.TYPE_WIDGET;
  static path = '/widgets';

  /** Its content is here: whoever shows it again needn't ask the server. */
  declare alreadyUpdated?: boolean;

  static relations() {
    return {
      dashboard: one('Dashboard', { reverse: 'widgets', json: 'id' }),
      documents: many('CapitalizedDocument', { list: WidgetDocumentsList, json: false }),
    };
  }

  initialize() {
    this.attributes.documents = new WidgetDocumentsList([], { widget: this });
    this.on('change:collapsed', () => this.get('dashboard')?.onWidgetCollapsedChange(this));
  }

  query() {
    const { computeCache, withContent } = this.options;
    return onlySet({ compute_content: computeCache, with_content: withContent });
  }

  actions(): Actions {
    const { fromWidget, toDashboard } = this.options;
    const own = (suffix: string) => ({ path: `${this.path()}/${suffix}`, query: this.query() });
    return {
      updateConfig: own('update-configuration'),
      updateConfigForm: own('configuration'),
      changePosition: own('change-position'),
      refreshNlyz: own('refresh-nlyz'),
      copy: { path: `${Widget.path}/copy`, query: { fromWidget, toDashboard, ...this.query() } },
    };
  }

  onClickRefresh(): void {
    run(({ refresh }) => refresh(this));
  }

  /** Reads the content again; the host shows the widget as busy meanwhile. */
  refreshContent(confirmed = false): void {
    if (confirmed && this.get('nlyzId')) return this.refreshNlyz();
    ventChannel.trigger(Events.WIDGET_REFRESH_START, this.id!);
    mainChannel
      .request('store:widget:refresh', { id: this.id! })
      .done(() => this.onAfterRefresh())
      .always(() => void ventChannel.trigger(Events.WIDGET_REFRESH_DONE, this.id!));
  }

  refreshNlyz(): void {
    run(({ refreshAnalysis }) => refreshAnalysis(this));
  }

  /** New settings count, whatever the reader had chosen in it. */
  onAfterConfiguration(): void {
    forgetLooks(this.id!);
    this.trigger('configured', this);
  }

  /** Tells the host that there is new content to draw. */
  onAfterRefresh(): void {
    this.trigger('refreshed', this);
  }

  onClickEdit(): void {
    run(({ edit }) => edit(this), { opens: true });
  }

  exportGeneric(cfg: ChartExport): void {
    run(({ saveChart }) => saveChart(this, cfg));
  }

  displayClassicDialog(): void {
    runWithClassicForm(({ openClassicForm }) => openClassicForm(this), { opens: true });
  }

  onRenderEditDialog(dialogId: string): void {
    if (/^(nlyz\.)?mynlyzview$/.test(this.get('identifier') ?? ''))
      runWithClassicForm(({ wireAnalysisForm }) => wireAnalysisForm(this, dialogId));
  }
}

App.setModels({ Widget });

declare module '@/events' {
  interface EventPayloads {
    /** The content of the widget with this id is being computed … */
    [Events.WIDGET_REFRESH_START](id: Id): void;
    /** … and no longer is, whether that succeeded or not. */
    [Events.WIDGET_REFRESH_DONE](id: Id): void;
  }
}
