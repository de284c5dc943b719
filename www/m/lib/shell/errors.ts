import App from '@/app';
import { Consts } from '@/consts';
import { Events } from '@/events';
import type { CustomError } from '@/lib/helpers/helpers-files';
import { t } from '@/lib/i18n';
import { reasonOf } from '@/lib/server';
import type { ViewSource } from '@/lib/view-source';
import { mainChannel, uiChannel, ventChannel } from '@/message-channels';

/** A failed request, as far as it decides what the user is told. */
interface FailedResponse {
  status: number;
  responseJSON?: unknown;
}

interface AlertDetails extends Omit<CustomError, 'response'> {
  /** What is missing is something that the page asked for, not the page. */
  isPart?: boolean;
  /** The status that tells why, where the caller doesn't know. */
  cause?: number;
}

/** Turns a failed request into the notification of its kind of error. */
export function handleHTTPGlobalErrors(response: FailedResponse): void {
  ventChannel.trigger(Events.ON_BEFORE_ERROR);
  const body = response.responseJSON as { code?: string; title?: string } | undefined;
  if (response.status === 500 && body?.code === 'ARANGO_FOXX_ERROR') {
    ventChannel.trigger(Events.ERROR_HTTP_CUSTOM, {
      response: body,
      message: body.title,
      subtitle: t('main:entity.error.foxx-version-error'),
    });
    return;
  }
  if (response.status === 403) ventChannel.trigger(Events.ERROR_HTTP_403, { response });
  else if (response.status === 404) ventChannel.trigger(Events.ERROR_HTTP_404, { response });
  else ventChannel.trigger(Events.ERROR_HTTP_DEFAULT, { response });
  ventChannel.trigger(Events.ON_AFTER_ERROR);
}

const goHome = () => ventChannel.trigger(Events.GO_HOME);
/** An application without states has its one screen; those of the analysts lie outside the states. */
const isAnythingShown = () =>
  !App.withStates() ||
  APP_NAME === Consts.APP_KORVANE ||
  mainChannel.request('states:getCurrentContext') !== undefined ||
  mainChannel.request('states:holdsInput');

export function showErrorModal(status: number | 'custom', details: AlertDetails = {}): void {
  ventChannel.trigger(Events.HIDE_LOADER);
  if (App.stateHandler?.silentError) return;
  // An empty page behind the alert would be a dead end.
  const leaveEmptyPage = () => {
    if (App.withStates() && !isAnythingShown()) goHome();
  };
  ventChannel.trigger(Events.SHOW_MODAL, {
    title: 'main:alertGeneric.title',
    contentView: 'corvex/components/alert-generic/views/alert-generic.view',
    actionsView: 'corvex/components/alert-generic/views/alert-generic-actions.view',
    params: { ...details, status, onConfirm: details.onConfirm ?? leaveEmptyPage },
  });
}

/** Whoever followed an old link, or went back to what is gone, would wonder why he is elsewhere. */
export function tellOldLink(): void {
  const texts = ['notfound-subtitle', 'notfound-message'].map((name) => t(`main:alertGeneric.${name}`));
  uiChannel.trigger('notice:error', texts.join(' '));
}

/** An address or a state that doesn't exist. */
export function onRouteNotFound(): void {
  ventChannel.trigger(Events.ON_BEFORE_ERROR);
  if (!App.withStates()) {
    showErrorModal(404);
    return;
  }
  if (!isAnythingShown()) {
    tellOldLink();
    goHome();
    return;
  }
  // The address tells again what is shown.
  mainChannel.trigger('controller:updateUrl');
  const isFirstState =
    mainChannel.request('states:getRoutePathHistory').length === 0 &&
    mainChannel.request('states:getRoutePathContext').length < 2;
  showErrorModal(404, isFirstState ? { onConfirm: goHome } : {});
}

export function followErrors(): void {
  ventChannel.on(Events.ERROR_HTTP_DEFAULT, ({ response }) =>
    showErrorModal(response.status, { message: reasonOf(response) }),
  );
  ventChannel.on(Events.ERROR_HTTP_403, ({ response }) => showErrorModal(response.status));
  ventChannel.on(Events.ERROR_HTTP_CUSTOM, ({ response, ...details }) =>
    showErrorModal('custom', { ...details, cause: (response as FailedResponse | undefined)?.status }),
  );
  // What a screen asks for may be missing without the screen being so.
  ventChannel.on(Events.ERROR_HTTP_404, () =>
    App.isInKORVANEContext() || (App.withStates() && isAnythingShown())
      ? showErrorModal(404, { isPart: true })
      : onRouteNotFound(),
  );
  ventChannel.on(Events.ROUTE_NOT_FOUND, onRouteNotFound);
  ventChannel.on(Events.ON_AFTER_ERROR, () => ventChannel.trigger(Events.ERROR_RESET_STATES));
}

/** What the generic modal holds. Its texts are named by their keys. */
export interface ModalOptions {
  type?: typeof Consts.MODAL_CONFIRM | typeof Consts.MODAL_MESSAGE | typeof Consts.MODAL_VIEW;
  title: string;
  contentText?: string;
  contentView?: ViewSource;
  actionsView?: ViewSource;
  /** For both views, and for whoever hears that the modal was confirmed. */
  params?: { onConfirm?: () => void; [name: string]: unknown };
  buttonPositiveLabel?: string;
  buttonNegativeLabel?: string;
  footerClass?: string;
  /** Saves what was confirmed; the modal stays until that is done. It tells a failure itself. */
  save?(values: unknown): PromiseLike<unknown>;
}

declare module '@/events' {
  interface EventPayloads {
    [Events.SHOW_MODAL](options: ModalOptions): void;
    [Events.ON_BEFORE_ERROR](): void;
    [Events.ON_AFTER_ERROR](): void;
    [Events.ERROR_RESET_STATES](): void;
    [Events.ERROR_HTTP_DEFAULT](error: { response: FailedResponse }): void;
    [Events.ERROR_HTTP_403](error: { response: FailedResponse }): void;
    [Events.ERROR_HTTP_404](error: { response: FailedResponse }): void;
  }
}
