import App from '@/app';
import Source from '@/corvex/models/source.model';
import { PageableCollection, type Id } from '@/lib/mvc';

/** What a list of sources is restricted to. */
export interface SourceFilters {
  status?: 'all' | 'enabled' | 'disabled';
  /** Where the source tree was clicked: a type of node, its value and the kind of what it stands for. */
  type?: string;
  value?: Id;
  subtype?: string;
  category?: string;
  server?: Id | { id?: Id; name?: string };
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

  query() {
    const { server, ...filters } = this.options.data ?? {};
    const { id, name } = typeof server === 'object' ? server : { id: server, name: undefined };
    return {
      status: filters.status || undefined,
      // The server calls the node's type "mode", and its kind "type".
      mode: filters.type || undefined,
      type: filters.subtype || undefined,
      value: filters.value || undefined,
      parent: filters.category || filters.subtype || undefined,
      server_id: Number.isNaN(Number(id)) ? undefined : id,
      server_name: name || undefined,
      ids: filters.source_ids,
      keys: filters.source_keys,
      nb_sources: filters.nb_sources,
      perPage: filters.pageSize || undefined,
      q: filters.q || undefined,
    };
  }
}

App.setCollections({ Sources });
