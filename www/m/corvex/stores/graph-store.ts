import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { restUrl, type AnyModel, type Collection, type Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import Store, { type FailedResponse, type StorePromise, type StoreRequest } from './store';

export type IdsRequest = StoreRequest & { ids: readonly Id[] };

/** The base of the stores whose requests end in the platform's graph service. */
export default class GraphStore<M extends AnyModel, C extends Collection = Collection<M>> extends Store<
  M,
  C
> {
  /**
   * Sends a request whose answer isn't remembered. A failure is left to the caller, but for that of an outdated graph
   * service, which the user can't do anything about.
   */
  direct<T = unknown>(
    request: StoreRequest<T>,
    type: 'GET' | 'POST' | 'PATCH' | 'DELETE',
    path: string,
    body?: object,
    read?: (answer: unknown) => T,
  ): StorePromise<T> {
    const settings = {
      type,
      url: restUrl(path),
      headers: { mode: APP_NAME },
      ...(body && { data: JSON.stringify(body), contentType: 'application/json' }),
    };
    return this.send(settings, request, read).fail((_url, response) => reportOutdatedService(response));
  }

  /** Deletes several items at once; the answer is the server's. */
  deleteAll(request: IdsRequest, path: string): StorePromise<unknown> | undefined {
    const { ids } = request;
    return Array.isArray(ids) ? this.direct(request, 'POST', `${path}/delete`, { ids }) : undefined;
  }
}

function reportOutdatedService({ responseJSON }: FailedResponse): void {
  if (responseJSON?.code !== 'ARANGO_FOXX_ERROR') return;
  ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, {
    response: responseJSON,
    message: responseJSON.title,
    subtitle: t('main:entity.error.foxx-version-error'),
  });
}
