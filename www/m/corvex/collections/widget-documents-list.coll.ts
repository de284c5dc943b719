import App from '@/app';
import type Document from '@/corvex/models/documents/document.model';
import type Widget from '@/corvex/models/widget/widget.model';
import {
  modelFactory,
  PageableCollection,
  type ModelClass,
  type PageState,
  type RequestOptions,
} from '@/lib/mvc';

interface ReadingState extends PageState {
  /** Only the documents that the reader left in this state. */
  filter_state: string;
}

/** The documents of one widget, page after page. A request's option `state` changes which ones are listed. */
export default class WidgetDocumentsList extends PageableCollection<Document, { widget: Widget }> {
  static mode = 'infinite' as const;

  declare state: ReadingState;

  firstState(): Partial<ReadingState> {
    return { filter_state: 'unprocessed' };
  }

  modelFor(item: { type?: string }): ModelClass {
    return modelFactory.registeredModels.get(item.type ?? '') ?? this.model;
  }

  path() {
    const { widget } = this.options;
    if (!widget) throw new Error("Option 'widget' is missing in widget-documents.coll");
    return `${widget.path()}/documents`;
  }

  query() {
    return { state: this.state.filter_state };
  }

  fetch(options: RequestOptions = {}) {
    Object.assign(this.state, options.state);
    return super.fetch(options);
  }
}

App.setCollections({ WidgetDocumentsList });
