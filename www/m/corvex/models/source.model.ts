import App from '@/app';
import { Consts } from '@/consts';
import { many, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import Hashtag from './hashtag.model';
import type SourceType from './source-type.model';

/** The type of a source, as its server describes it. */
export interface SourceMode {
  label: string;
  key: string;
  icon: string;
}

export interface SourceAttributes {
  id: Id;
  name: string;
  /** The name under which documents and searches know it; empty when it has none. */
  sourceKey: string;
  /** The server that collects it. */
  serverId: number;
  serverType: string;
  readOnly: boolean;
  /** Its id on that server; above 0 when it lives on another one. */
  remoteId: number;
  /** The settings of its type. */
  x_options: Record<string, unknown>;
  /** Only the type's key is stored and sent. */
  mode: SourceMode;
  tags: Collection<Hashtag>;
  creation?: number;
  modification?: number;
  /** 1: it is read. */
  status?: 0 | 1;
  /** While its form is open. */
  sourceType?: SourceType;
  sourceTypeKey?: string;
}

/** A place whose documents the platform collects. */
export default class Source extends RelationalModel<SourceAttributes> {
  static type = Consts.TYPE_SOURCE;
  // The server wants the last "/" in every case.
  static path = '/sources/';

  static relations() {
    return { tags: many(Hashtag) };
  }

  static computed() {
    return {
      mode: {
        get(source: Source, stored: SourceMode | string = ''): SourceMode {
          if (typeof stored !== 'string') return stored;
          const serverId = Math.max(-1, source.get('serverId'));
          const detail = mainChannel.request('store:source:getDetail', { serverId, mode: stored });
          return detail?.label
            ? { label: detail.label, key: detail.key, icon: detail.icon }
            : { label: stored, key: stored, icon: '' };
        },
        transient: true,
      },
    };
  }

  path() {
    return this.isNew() ? Source.path : Source.path + encodeURIComponent(this.id!);
  }
}

App.setModels({ Source });
