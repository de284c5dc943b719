import App from '@/app';
import { Consts } from '@/consts';
import { RelationalModel } from '@/lib/mvc';

export interface ContextAttributes {
  /** Its `@form` describes the fields of the resource's forms. */
  '@context': { '@form'?: Record<string, unknown> };
}

export interface ContextOptions {
  contextName: string;
}

/** The server's description of the forms of a resource. */
export default class Context extends RelationalModel<ContextAttributes, ContextOptions> {
  static type = Consts.TYPE_CONTEXT;

  path() {
    const name = this.options.contextName ?? '';
    return name === 'MetaSearch' ? '/MetaSearch/context' : `/contexts/${encodeURIComponent(name)}`;
  }
}

App.setModels({ Context });
