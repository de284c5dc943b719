import App from '@/app';
import Source from '@/corvex/models/source.model';
import { onlySet, PageableCollection, type Id, type PageOptions } from '@/lib/mvc';

/** What a list of sources is restricted to. */
export interface SourceFilters {
  status?: 'all' | 'enabled' | 'disabled';
  /** Where the source tree was clicked: a type of node, its value and the kind of what it stands for. */
  type?: string | false;
  value?: Id;
  subtype?: string;
  category?: string | false;
  server?: Id | { id?: Id; name?: string; type?: string };
  source_ids?: Id | readonly Id[];
  source_keys?: string | readonly string[];
  nb_sources?: number;
  pageSize?: number;
  q?: string;
}

export default class Sources extends PageableCollection<Source, { data: SourceFilters }> {
  static model = Source;
  static path = Source.path;

  firstState() {
    return { pageSize: 15 };
  }

  /** Those that were switched on or off no longer pass the filter, and others have moved up into their places. */
  getNextPage(options?: PageOptions) {
    const { status = 'all' } = this.options.data ?? {};
    const isStillWhole =
      status === 'all' || this.every((source) => source.get('status') === Number(status === 'enabled'));
    return isStillWhole ? super.getNextPage(options) : this.getPage(this.state.currentPage, options);
  }

  query() {
    const { server, ...filters } = this.options.data ?? {};
    const { id, name } = typeof server === 'object' ? server : { id: server, name: undefined };
    return {
      server_id: Number.isNaN(Number(id)) ? undefined : id,
      ids: filters.source_ids,
      keys: filters.source_keys,
      nb_sources: filters.nb_sources,
      ...onlySet({
        status: filters.status,
        // The server calls the node's type "mode", and its kind "type".
        mode: filters.type,
        type: filters.subtype,
        value: filters.value,
        parent: filters.category || filters.subtype,
        server_name: name,
        perPage: filters.pageSize,
        q: filters.q,
      }),
    };
  }
}

App.setCollections({ Sources });
