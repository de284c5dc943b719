import { addQuery, getQivRestUrl } from '@/lib/helpers/helpers-urls';
import { $, Application } from '@/lib/mvc';
import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { modelRegistry } from '@/lib/mvc/registry';

export type ModelClass = new (...args: never[]) => AnyModel;
export type CollectionClass = new (...args: never[]) => AnyCollection;

/** The server's configuration, in sections that are read by dotted path. */
export type QivConfig = Record<string, unknown>;

/** The one application object: the registries, the server's configuration and the state of the page. */
class KorvaneApplication extends Application {
  declare readonly Models: Record<string, ModelClass>;
  declare readonly Collections: Record<string, CollectionClass>;
  declare qivConfig: QivConfig;
  declare isStarted: boolean;
  declare isInEditMode: boolean;
  declare private inClassicPage: boolean;

  preinitialize() {
    Object.assign(this, {
      Models: {},
      Collections: {},
      qivConfig: {},
      isStarted: false,
      isInEditMode: false,
      inClassicPage: false,
    });
  }

  /** Makes model classes known by name: to relations, and to the factory by their type. */
  setModels(models: Record<string, ModelClass>): void {
    Object.assign(this.Models, models);
    modelRegistry.register(models);
  }

  setCollections(collections: Record<string, CollectionClass>): void {
    Object.assign(this.Collections, collections);
  }

  isInKORVANEContext(): boolean {
    return this.inClassicPage;
  }

  setKORVANEContext(inClassicPage: boolean): void {
    this.inClassicPage = inClassicPage;
  }

  /** Fetches the server's configuration, or the one part of it that is fetched apart. */
  loadQivConfig(part?: 'ArchiveQuery', index?: number): JQuery.jqXHR<QivConfig> {
    const url =
      part === 'ArchiveQuery'
        ? getQivRestUrl('/config/archive-query', index === undefined ? '' : `idx=${index}`)
        : getQivRestUrl('/config');
    return $.getJSON(addQuery(url, useCacheVersion()));
  }

  /** Whether a classic page shows the application in a frame. */
  isEmbeddedApp(): boolean {
    return this.getEmbeddedAppId() !== '';
  }

  /** The id of that frame, which names the server that a source catalogue works on. */
  getEmbeddedAppId(): string {
    return window.frameElement?.id ?? '';
  }

  inDebugMode(): boolean {
    return localStorage.getItem('debug') === '1';
  }
}

export const App = new KorvaneApplication();
window.App = App;

export default App;
