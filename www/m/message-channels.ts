import Radio, { type Channel as RadioChannel } from 'backbone.radio';
import type { EventPayloads } from './events';

type Operation = (...args: never[]) => unknown;
type Name<T> = keyof T & string;
type Arguments<F> = F extends (...args: infer A) => unknown ? A : never;
type Answer<F> = F extends (...args: never[]) => infer R ? R : never;

/*
 * The messages of each channel. Whoever answers a request or sends a notification declares it beside the code
 * that does it:
 *
 *   declare module '@/message-channels' {
 *     interface MainRequests { 'states:isInPrintMode'(): boolean }
 *   }
 */
/* oxlint-disable typescript/no-empty-object-type, typescript/no-empty-interface -- filled by declarations elsewhere */
export interface MainRequests {}
export interface MainNotifications {}
export interface VentRequests {}
export interface UiRequests {}
export interface UiNotifications {}
export interface KorvaneRequests {}
export interface KorvaneNotifications {}
export interface DiffRequests {}
export interface DiffNotifications {}
export interface MetasearchRequests {}
export interface MetasearchNotifications {}
export interface GridListRequests {}
export interface GridListNotifications {}
export interface DocToolbarNotifications {}
export interface DoclistNotifications {}
export interface ImgMenuNotifications {}
export interface NewsletterWizardNotifications {}
/* oxlint-enable typescript/no-empty-object-type, typescript/no-empty-interface */

/** Requests with one replier, and notifications with any number of listeners; both are delivered at once. */
export interface Channel<Requests, Notifications> {
  readonly channelName: string;
  request<N extends Name<Requests>>(name: N, ...args: Arguments<Requests[N]>): Answer<Requests[N]>;
  reply<N extends Name<Requests>>(name: N, reply: Requests[N], context?: unknown): this;
  reply(replies: Partial<Requests>, context?: unknown): this;
  /** With `reply`, only if nobody else has taken over. */
  stopReplying(name?: Name<Requests>, reply?: Operation): this;
  trigger<N extends Name<Notifications>>(name: N, ...payload: Arguments<Notifications[N]>): this;
  on<N extends Name<Notifications>>(name: N, listener: Notifications[N], context?: unknown): this;
  once<N extends Name<Notifications>>(name: N, listener: Notifications[N], context?: unknown): this;
  off(name?: string | null, listener?: Operation | null, context?: unknown): this;
}

const channel = <R, N>(name: string): Channel<R, N> => Radio.channel(name) as RadioChannel & Channel<R, N>;

export const mainChannel = channel<MainRequests, MainNotifications>('main');
export const ventChannel = channel<VentRequests, EventPayloads>('vent');
export const uiChannel = channel<UiRequests, UiNotifications>('ui');
/** The bridge between a classic page, or a frame, and the front-end that it hosts. */
export const korvaneChannel = channel<KorvaneRequests, KorvaneNotifications>('korvane');
export const diffChannel = channel<DiffRequests, DiffNotifications>('diff');
/** Between the search page and what stands around it. */
export const metasearchChannel = channel<MetasearchRequests, MetasearchNotifications>('metasearch');
/** What users do in the cells of grids, and what the screens around the grids answer. */
export const gridListChannel = channel<GridListRequests, GridListNotifications>('gridList');
/** Between what belongs to one document and its toolbar. */
export const docToolbarChannel = channel<object, DocToolbarNotifications>('docToolbar');
/** Between a list of documents and the place beside it where one of them opens. */
export const doclistChannel = channel<object, DoclistNotifications>('doclist');
/** Between the button that recommends a document and its menu. */
export const imgMenuChannel = channel<object, ImgMenuNotifications>('img-menu');
/** Between the toolbar of a newsletter's articles and their cards. */
export const newsletterWizardChannel = channel<object, NewsletterWizardNotifications>('newsletterWizard');

declare global {
  interface Window {
    mainChannel: typeof mainChannel;
    ventChannel: typeof ventChannel;
    uiChannel: typeof uiChannel;
    korvaneChannel: typeof korvaneChannel;
    diffChannel: typeof diffChannel;
  }
}

const channels = { mainChannel, ventChannel, uiChannel, korvaneChannel, diffChannel };

/** Warns when a message is sent under a name that is missing from the shared tables. */
const catchAll = {
  warn(kind: string, origin: RadioChannel, payload: unknown[]): void {
    console.warn(
      `Undefined eventName used for ${kind}. Probably not defined in events as it should! ` +
        'Activate app debug mode for more info',
    );
    if (window.App?.inDebugMode()) console.warn(payload, origin);
  },
};

for (const entry of Object.values(channels)) {
  // A missing member of a table arrives as this text when it is used as a name.
  const untyped = Radio.channel(entry.channelName);
  const warn =
    (use: string) =>
    (...payload: unknown[]) =>
      catchAll.warn(`${untyped.channelName}.${use}`, untyped, payload);
  untyped.on('undefined', warn('trigger'));
  untyped.reply('undefined', warn('request'));
}

// Classic pages and frames reach the channels through the window.
Object.assign(window, channels);

export default catchAll;
