import { Events } from '@/events';
import { diffChannel, korvaneChannel, mainChannel, ventChannel } from '@/message-channels';
import { whenStarted } from './front-end';
import { tellBridgeFailure } from './place';

/* The channels for callers that have nothing but names. Our own code imports them, typed. */

type Listener = (...payload: never[]) => unknown;

interface ChannelByName {
  on(name: string, listener: Listener): unknown;
  off(name: string, listener: Listener): unknown;
  trigger(name: string, data?: unknown): unknown;
  request(name: string, data?: unknown): unknown;
}

const CHANNELS = { mainChannel, ventChannel, korvaneChannel, diffChannel };

export type ChannelName = keyof typeof CHANNELS;

const channelOf = (name: ChannelName) => CHANNELS[name] as ChannelByName;

const EVENTS: Record<string, string | undefined> = Events;

/** "events.SHOW_LOADER" stands for that member of the shared table; any other text is the name itself. */
function resolve(path: string): string {
  const member = /^[eE]vents\.(.+)/.exec(path)?.[1];
  if (member && !EVENTS[member]) console.warn(`"${path}" is missing from the shared table of events`);
  return (member && EVENTS[member]) || path;
}

/** For each event of each channel, the identifiers under which it is heard. */
const heard = new Map<string, Set<unknown>>();

/** A fragment that is drawn again subscribes again: of two subscriptions with one identifier the first stays. */
export function registerToChannelEvent(
  channelName: ChannelName,
  path: string,
  callback: Listener,
  context?: unknown,
  identifier = '',
  once = false,
): void {
  const [channel, name, key] = [channelOf(channelName), resolve(path), identifier || callback];
  const keys = heard.get(`${channelName} ${name}`) ?? new Set();
  if (keys.has(key)) return;
  heard.set(`${channelName} ${name}`, keys.add(key));
  const listener: Listener = (...payload) => {
    if (once && keys.delete(key)) channel.off(name, listener);
    Reflect.apply(callback, context, payload);
  };
  channel.on(name, listener);
}

export function triggerChannelEvent(channelName: ChannelName, path: string, data?: unknown): void {
  whenStarted().then(() => channelOf(channelName).trigger(resolve(path), data), tellBridgeFailure);
}

export async function requestChannelEvent(channelName: ChannelName, path: string, data?: unknown) {
  await whenStarted();
  return channelOf(channelName).request(resolve(path), data);
}
