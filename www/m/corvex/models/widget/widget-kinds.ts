/*
 * Gives widget kinds their own subclasses of `Widget`, most of which differ from it only in their
 * `type`, and registers them with the application when the module is loaded. `MetaWidget` goes
 * further: it carries the reader's filters and builds its address from them through
 * `getMetaWidgetUrl`, which also serves callers that have nothing but an object with a `path`.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { BARE, restUrl } from '@/lib/mvc';
import Widget, { type WidgetAttributes } from './widget.model';

/* The classes of the widget kinds, by the type that the server gives them. */

export class ContactInformationWidget extends Widget {
  static type = Consts.WIDGET_TYPE_CONTACT_INFORMATION;
}
export class EntityCustomfieldsWidget extends Widget {
  static type = Consts.WIDGET_TYPE_ENTITY_CUSTOMFIELDS;
}
export class EntityRelationshipsWidget extends Widget {
  static type = Consts.WIDGET_TYPE_ENTITY_RELATIONSHIPS;
}
export class FreeTextWidget extends Widget {
  static type = Consts.WIDGET_TYPE_FREETEXT;
}
export class GraphWidget extends Widget {
  static type = Consts.WIDGET_TYPE_GRAPH;
}
export class HtmlWidget extends Widget {
  static type = Consts.WIDGET_TYPE_HTML;
}
export class ImageWidget extends Widget {
  static type = Consts.WIDGET_TYPE_IMAGE;
}
export class MyNlyzWidget extends Widget {
  static type = Consts.WIDGET_TYPE_MY_NLYZ;
}
export class RecentDocumentsWidget extends Widget {
  static type = Consts.WIDGET_TYPE_RECENT_DOCUMENTS;
}
export class RecentEntitiesWidget extends Widget {
  static type = Consts.WIDGET_TYPE_RECENT_ENTITIES;
}
export class SourcesReaderWidget extends Widget {
  static type = Consts.WIDGET_TYPE_SOURCES_READER;
}
export class SpreadsheetWidget extends Widget {
  static type = Consts.WIDGET_TYPE_SPREADSHEET;
}
export class TagCloudWidget extends Widget {
  static type = Consts.WIDGET_TYPE_TAG_CLOUD;
}

interface MetaWidgetAttributes extends WidgetAttributes {
  selected: boolean;
  /** What the reader asks for: concepts, a query and a period. */
  filters: { concepts?: readonly string[]; query?: string; from?: string; to?: string };
}

/** Where a widget's content is computed for filters, which the server doesn't keep. */
export function getMetaWidgetUrl(
  widget: Pick<Widget, 'path'>,
  filters: MetaWidgetAttributes['filters'] = {},
): string {
  // The defaults cover filters that are left out, so a call without filters still yields a
  // complete address.
  const { concepts = [], query, from, to } = filters;
  // The address starts from `path()` alone, so the options that `query()` reads don't enter it. An
  // empty text counts like a missing one and leaves the bare name: concepts "a" and "b" with only
  // `from` set to "1" end in `&concepts[]=a&concepts[]=b&query&from=1&to`.
  return restUrl(widget.path(), {
    with_content: true,
    ignore_saving_cache: true,
    compute_content: true,
    'concepts[]': concepts,
    query: query || BARE,
    from: from || BARE,
    to: to || BARE,
  });
}

/** A widget whose content is computed for what the reader asks. */
export class MetaWidget extends Widget<MetaWidgetAttributes> {
  static type = Consts.TYPE_METAWIDGET;

  defaults() {
    return { ...super.defaults(), selected: false };
  }

  /**
   * The filters are read at each call, so a changed filter shows in the next address without
   * further steps.
   */
  url() {
    return getMetaWidgetUrl(this, this.get('filters'));
  }
}

App.setModels({
  ContactInformationWidget,
  EntityCustomfieldsWidget,
  EntityRelationshipsWidget,
  FreeTextWidget,
  GraphWidget,
  HtmlWidget,
  ImageWidget,
  MetaWidget,
  MyNlyzWidget,
  RecentDocumentsWidget,
  RecentEntitiesWidget,
  SourcesReaderWidget,
  SpreadsheetWidget,
  TagCloudWidget,
});
