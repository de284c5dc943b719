import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { restUrl, type AnyModel, type Collection, type Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import type { HttpMethod } from '@/lib/server';
import Store, { type FailedResponse, type StorePromise, type StoreRequest } from './store';

export type IdsRequest = StoreRequest & { ids: readonly Id[] };

/** The base of the stores whose requests end in the platform's graph service. */
export default class GraphStore<M extends AnyModel, C extends Collection = Collection<M>> extends Store<
  M,
  C
> {
  /**
   * `sendQuietly` for the graph service. Callers get the text of the error; the user is told only that the service is
   * outdated, which they can't do anything about.
   */
  direct<T = unknown>(
    request: StoreRequest<T>,
    method: HttpMethod,
    path: string,
    json?: object,
    read?: (answer: unknown) => T,
  ): StorePromise<T> {
    const error: StoreRequest['error'] = (_object, response, event) =>
      request.error?.(response.statusText, response, event);
    return this.sendQuietly({ ...request, error }, { method, url: restUrl(path), json, read }).fail(
      (_object, response) => reportOutdatedService(response),
    );
  }

  /** Deletes several items at once; the answer is the server's. */
  deleteAll(request: IdsRequest, path: string): StorePromise<unknown> | undefined {
    const { ids } = request;
    return Array.isArray(ids) ? this.direct(request, 'POST', `${path}/delete`, { ids }) : undefined;
  }
}

export function reportOutdatedService({ responseJSON }: FailedResponse): void {
  if (responseJSON?.code !== 'ARANGO_FOXX_ERROR') return;
  ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, {
    response: responseJSON,
    message: responseJSON.title,
    subtitle: t('main:entity.error.foxx-version-error'),
  });
}
