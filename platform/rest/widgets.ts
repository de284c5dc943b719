/*
 * Offers the widgets of dashboards and works out what they show. `show` builds each answer and
 * calls `shownIn` when a flag asks for content; that function chooses how to get it by the
 * widget's `identifier`. Creating, copying, configuring and moving a widget are followed by an
 * answer built in the same way. `POST /doclist` goes the other way: from a link inside a widget or
 * an analysis back to the documents behind it.
 */
import { Consts } from '@/consts';
import { linkedBy } from '../analyses/links';
import { findAnalysis } from '../analyses/runs';
import { Study } from '../analyses/study';
import { analysisContent } from '../analyses/topic-widget';
import type { Call } from '../core/call';
import { number, readId, text } from '../core/fields';
import { asText } from '../core/form';
import { badRequest } from '../core/refusal';
import { resource } from '../core/resource';
import { words } from '../core/words';
import type { Dashboard } from '../data/portal';
import type { World } from '../data/world';
import { worldToday } from '../domain/world-today';
import { contentOf, documentsOf, linkedDocuments, narrowed } from '../data/widget-contents';
import { createWidgets, makeWidget, type Widget } from '../data/widgets';
import type { Document } from '../data/types';
import { fromForm, searchDocuments } from '../domain/documents';
import { feedDocuments } from '../domain/feed';
import { configureWidget, isMine, isPublished, pageOf } from '../domain/topic-pages';
import { fieldContent } from './custom-fields';

declare module '../core/resource' {
  interface Resources {
    widgets: Widget;
  }
}

/** What the widgets of each module are about. */
const CATEGORIES: Record<string, string> = {
  conso: Consts.WIDGET_CATEGORY_SOCIAL,
  diff: Consts.WIDGET_CATEGORY_DOCS,
  nlyz: Consts.WIDGET_CATEGORY_STATS,
  onto: Consts.WIDGET_CATEGORY_ENTITIES,
  space: Consts.WIDGET_CATEGORY_MEDIA,
};

/** A filter by which the client leaves out widgets of some pages. */
const unless =
  (test: (dashboard: Dashboard, call: Call) => boolean) =>
  (widget: Widget, [wanted]: string[], call: Call): boolean =>
    wanted !== 'false' || !test(pageOf(widget, call), call);

/** Keeps the settings that a form sends. */
const configure = (call: Call) =>
  call.item('widgets', configureWidget(call, call.find('widgets'), call.body));

/** The documents that a widget is computed for: those that pass what the reader asks, or else its settings. */
function explored({ settings }: Widget, page: Dashboard, { query }: Call, world: World): Document[] {
  // The query wins over the stored setting. Both a missing `to` and `to=true` fall back to
  // `settings.to`, while any other text is taken as it is.
  const wanted = (name: string) => {
    const asked = query.text(name);
    // A name alone asks for nothing.
    return asked && asked !== 'true' ? asked : asText(settings[name]);
  };
  // An unknown concept becomes `undefined` and stays in the list, so that the test below fails for
  // every document instead of passing over the concept. Without concepts, all documents pass that
  // test.
  const tags = query.list('concepts').map((name) => world.hashtags.find(({ value }) => value === name)?.id);
  return narrowed(documentsOf(page, world), wanted, world.now).filter(({ hashtagIds }) =>
    tags.every((id) => id !== undefined && hashtagIds.includes(id)),
  );
}

/** What a widget shows, with its documents in their whole form. */
function shownIn(widget: Widget, call: Call): object {
  // The page matters as much as the widget: its `parentId` leads to the entity for `onto.fields`,
  // and the page also decides which documents a widget is computed from.
  const page = pageOf(widget, call);
  const world = worldToday(call);
  if (widget.identifier === 'onto.fields') {
    const entity = call.table('entities').get(page.parentId);
    return entity ? { data: fieldContent(entity, call) } : {};
  }
  if (widget.identifier === 'nlyz.explore') {
    const documents = explored(widget, page, call, world);
    // The chart ends with the period that the reader has chosen.
    const now = (call.query.text('to') && documents[0]?.date) || world.now;
    // `contentOf` is given a copy of the world that holds just the documents found, so the world
    // itself keeps its full list. If `to` is set but nothing was found, `now` stays the world's
    // time.
    const found = { ...world, documents, now };
    // Twenty documents at most are sent in full, while the content is computed from all that were
    // found.
    const shown = documents.slice(0, 20).map(({ id }) => call.nested('capitalized-documents', id));
    return { ...contentOf(widget, page, found, call.language), documents: shown };
  }
  // An analysis comes first; the sample content is computed when `analysisContent` gives null or
  // undefined.
  const content = analysisContent(widget, call) ?? contentOf(widget, page, world, call.language);
  if (widget.identifier !== 'diff.recent') return content;
  // For `diff.recent` the content is a list of ids. Each is replaced by its document, and those
  // that yield nothing are dropped, so the list can get shorter.
  const { data } = content as { data: string[] };
  return { data: data.map((id) => call.nested('capitalized-documents', id)).filter(Boolean) };
}

/**
 * Keeps the order of the documents and drops those that the table does not hold, since an empty
 * array adds nothing in `flatMap`.
 */
const rowsOf = (documents: { id: string }[], { table }: Call) =>
  documents.flatMap(({ id }) => table('capitalized-documents').get(id) ?? []);

export default resource('widgets', {
  // Taken from each widget, since one table holds widgets of several types.
  type: ({ type }) => type,
  rows: createWidgets,
  includes: { dashboard: 'dashboards' },
  show(widget, call) {
    const { query } = call;
    // Any of the three flags will do. Without one, `shownIn` is not called and the answer holds
    // the settings alone.
    const hasContent = ['with_content', 'widget_with_content', 'compute_content'].some((name) =>
      query.flag(name),
    );
    // `nlyz.explore` gives `nlyz`, which is then looked up in `CATEGORIES`; a module that is not
    // listed there gets no category.
    const [moduleId = ''] = widget.identifier.split('.');
    return {
      // What was configured stays, whatever would be shown without it.
      ...(hasContent && shownIn(widget, call)),
      ...widget.settings,
      item_name: widget.name,
      settings: undefined,
      col: undefined,
      vord: undefined,
      configurationAttributes: { ...widget.settings, col: widget.col, vord: widget.vord },
      moduleId,
      category: CATEGORIES[moduleId],
      // Refreshing a viewer has its analysis recomputed.
      reloadType:
        widget.identifier === 'nlyz.mynlyzview' && call.may('editor') ? 2 : Number(moduleId === 'nlyz'),
    };
  },
  filters: {
    'dashboard-ids': ({ dashboard }, ids) => dashboard !== null && ids.includes(dashboard),
    // Any value other than `unpublished` asks for the published widgets.
    published: (widget, [wanted], call) =>
      isPublished(pageOf(widget, call), call) === (wanted !== 'unpublished'),
    can_view_published: unless(isPublished),
    can_view_mine: unless(isMine),
    can_view_entities: unless(({ parentId }) => parentId !== null),
  },
  write: 'editor',
  accepts: { name: text(), vord: number({ min: 0 }), col: number({ min: 0 }) },
  blank(call) {
    // The identifier is tried before the dashboard is looked up, so an unknown one is refused
    // first.
    const widget = makeWidget(asText(call.body.identifier), call.language);
    if (!widget) throw badRequest(words('There is no such widget.', 'Ce widget n’existe pas.'));
    const { id } = call.find('dashboards', readId(call.body.area));
    // The sample figures are for the tables that are there from the start.
    if (widget.type === Consts.WIDGET_TYPE_SPREADSHEET) widget.settings.spreadsheetContent = '';
    // `id` is the dashboard's: the widget made here is tied to the page named by `area` and to the
    // caller as its creator.
    return { ...widget, dashboard: id, creatorId: call.user.id };
  },
  actions: {
    'POST /copy'(call) {
      const original = call.find('widgets', call.query.text('fromWidget'));
      const target = call.query.text('toDashboard');
      // Without a target the copy goes to the dashboard of the original.
      const dashboard = target ? call.find('dashboards', target).id : original.dashboard;
      // The clone is deep, so configuring the copy later leaves the original's settings alone. The
      // id is taken out because the copy is added as a row of its own.
      const { id: _id, ...copy } = structuredClone(original);
      return call.item('widgets', call.table('widgets').add({ ...copy, dashboard, creatorId: call.user.id }));
    },
    'PATCH /:id/update-configuration': configure,
    'PATCH /:id/configuration': configure,
    'PATCH /:id/change-position': (call) =>
      call.item('widgets', call.change('widgets', call.find('widgets'))),
    'GET /:id/documents': feedDocuments,
    /** The documents behind a link that a widget or an analysis holds. */
    'POST /doclist'(call) {
      const asked = fromForm(call);
      // Links with `myqiv` belong to a widget. The others belong to an analysis, which is found by
      // `nid` and made into a study before the link is followed.
      if (!asked.query.has('myqiv')) {
        const study = Study.of(findAnalysis(call, asked.query.text('nid')), call);
        return searchDocuments('capitalized-documents', asked, linkedBy(asked.query, study));
      }
      // The widget's id is the part before the first underscore: `12_3` gives `12`, and the rest
      // is not used.
      const [id] = asked.query.text('myqiv').split('_');
      const widget = call.find('widgets', id);
      const names = [asked.query.text('ID0'), asked.query.text('ID1')];
      const documents = linkedDocuments(widget, pageOf(widget, call), worldToday(call), names);
      // The form is applied to the linked documents alone, not to the whole table.
      return searchDocuments('capitalized-documents', asked, rowsOf(documents, call));
    },
    'GET /:id/refresh-nlyz': (call) => call.item('widgets', call.find('widgets')),
  },
});
