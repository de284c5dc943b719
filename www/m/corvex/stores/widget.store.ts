import WidgetDefinitions from '@/corvex/collections/widget-definitions.coll';
import WidgetDocuments, { type WidgetDocumentsOptions } from '@/corvex/collections/widget-documents.coll';
import Widgets from '@/corvex/collections/widgets.coll';
import type { WidgetDefinitionAttributes } from '@/corvex/models/widget/widget-definition.model';
import '@/corvex/models/widget/widget-kinds';
import Widget from '@/corvex/models/widget/widget.model';
import { Consts } from '@/consts';
import { getDynamicQivUrl } from '@/lib/helpers-urls';
import { Collection, Model, type Id } from '@/lib/mvc';
import { ask, change } from '@/lib/server';
import { mainChannel } from '@/message-channels';
import Store, {
  step,
  type ItemRequest,
  type StoreAnswers,
  type StorePromise,
  type StoreRequest,
} from './store';
import { flagsOf } from './store-request';

type WidgetRequest = ItemRequest<Widget>;

/** A module's part of the widget catalogue. */
export type WidgetGroup = Model<{ name: string; widgets: WidgetDefinitions }>;

interface CatalogueAnswer {
  /** The modules in their order. */
  mods: string[];
  menu_items: Record<string, { name: string; items: WidgetDefinitionAttributes[] }>;
}

/** A request to the classic my-space, to which the catalogue and the settings of classic widgets belong. */
const ofSpace = (action: string, data: object) =>
  [
    getDynamicQivUrl('ajax.php'),
    { method: 'POST', data: { ...data, mod: 'space', action, returnJSON: 1 } },
  ] as const;

export class WidgetStore extends Store<Widget, Widgets> {
  static model = Widget;
  static collection = Widgets;

  /** Creates a widget, also from an entry of the catalogue. */
  create(request: WidgetRequest): StorePromise<Widget> {
    const isDefinition = request.model?.get('type') === Consts.TYPE_WIDGET_DEFINITION;
    const collection = this.listOf(isDefinition ? { ...request, model: undefined } : request);
    return super.create({ ...request, collection });
  }

  duplicate(request: WidgetRequest): StorePromise<Widget> | undefined {
    const { id, toDashboard, collection } = request;
    if (!id) return undefined;
    const original = Widget.findOrCreate({ id });
    return super.create({
      ...request,
      action: 'copy',
      collection: collection ?? original.collection,
      data: { fromWidget: id, toDashboard, computeCache: false, withContent: true },
    });
  }

  /** The widget catalogue, module by module. */
  getWidgetList(request: StoreRequest<Collection<WidgetGroup>> = {}): StorePromise<Collection<WidgetGroup>> {
    return this.remember({ ...request, once: true }, 'catalogue', async () => {
      const { id } = await step((asked) => mainChannel.request('store:user:getCurrent', asked));
      const answer = await ask<{ YUIParam: CatalogueAnswer }>(...ofSpace('initAccordeon', { user_id: id }));
      const { mods, menu_items: modules } = answer.YUIParam;
      const groups = mods.map((key) => ({
        name: modules[key]!.name,
        widgets: new WidgetDefinitions(modules[key]!.items),
      }));
      return new Collection<WidgetGroup>(groups, { model: Model });
    });
  }

  /** The documents behind a link of a widget. */
  getDocList(
    request: StoreRequest<WidgetDocuments> & Partial<WidgetDocumentsOptions>,
  ): StorePromise<WidgetDocuments> {
    const documents = new WidgetDocuments([], flagsOf(request));
    if (request.docListParams) documents.options.httpFetchMethod = 'POST';
    return this.getList(documents, request);
  }

  changePosition(request: WidgetRequest): StorePromise<Widget> {
    return super.update({ ...request, action: 'changePosition' });
  }

  /** Reads a widget with its content computed anew; `refreshNlyz` when its analysis has just been run again. */
  refresh(request: WidgetRequest & { id: Id; refreshNlyz?: boolean }): StorePromise<Widget> {
    const { refreshNlyz, ...rest } = request;
    const how = refreshNlyz ? { action: 'refreshNlyz' } : { computeCache: true, withContent: true };
    return this.getItem({ ...rest, ...how, useCache: false }).done((widget) => {
      widget.alreadyUpdated = true;
    });
  }

  /** Saves the settings of a classic widget, then reads it again. */
  update(request: WidgetRequest): StorePromise<Widget> {
    const widget = this.itemOf(request);
    const { data } = request;
    return this.send({ ...request, model: widget }, async () => {
      await change(...ofSpace('updateBox', { ...data, boxId: widget.id, save: 1, includeJS: 1 }));
      // It is saved, whatever becomes of the reading: its place in the page tries again, and tells of a failure.
      widget.alreadyUpdated = false;
      await step((asked) => this.refresh({ ...asked, id: widget.id! })).catch(() => {});
      return widget;
    });
  }

  'update-config'(request: WidgetRequest): StorePromise<Widget> {
    return super.update({ ...request, action: 'updateConfig' });
  }

  'update-config-form'(request: WidgetRequest): StorePromise<Widget> {
    return super.update({ ...request, action: 'updateConfigForm' });
  }
}

const operations = [
  'create',
  'duplicate',
  'delete',
  'getItem',
  'getCollection',
  'getWidgetList',
  'getDocList',
  'changePosition',
  'refresh',
  'update',
  'update-config',
  'update-config-form',
] as const;

export default new WidgetStore().answer('widget', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'widget', WidgetStore, typeof operations> {}
}
