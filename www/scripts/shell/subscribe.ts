/*
 * Turns one call into a DOM listener, a wait for an element, a timer or a hub subscription, chosen
 * by the event's type first and then by the target. Whatever is chosen hangs on one owner, so the
 * returned `detach` undoes it by ending that owner.
 */
import { ClassicEvents } from './events';
import { hub, type Subscription } from './hub';
import { all, toNode, whenPresent, type NodeOrSelector } from './nodes';
import { Owner } from './owner';
import { inVelquorContext } from './page-state';

type Listener = (...values: never[]) => unknown;

const endsWithContent = (value: unknown) =>
  typeof value === 'object' && value !== null && 'contextAtach' in value && value.contextAtach === true;

const isNode = (value: unknown): value is NodeOrSelector =>
  typeof value === 'string' || value instanceof HTMLElement;

/** `Qiv.on`: how the server's scripts hear events of elements, of the window and of the hub. */
export function subscribe(
  type: string,
  listener: Listener,
  target?: unknown,
  receiver?: unknown,
  ...extra: unknown[]
): Subscription {
  const owner = new Owner();
  const { signal } = owner;
  // A single extra argument with `contextAtach: true` ties the subscription to the present
  // content.
  if (extra.some(endsWithContent)) hub.listen(ClassicEvents.ON_CONTENT_REQUESTED, () => owner.end(), signal);
  const call = (self: unknown, ...values: unknown[]) =>
    void Reflect.apply(listener, receiver ?? self, [...values, ...extra]);
  const listenTo = (source: EventTarget, name: string, self: unknown = source) =>
    source.addEventListener(name, (event) => call(self, event), { signal });

  if ((type === 'contentready' || type === 'available') && isNode(target)) {
    // In the front-end, an element already in the page is served before `subscribe` returns;
    // otherwise the call comes later, from a timer.
    const present = inVelquorContext() && toNode(target);
    if (present && present.isConnected) call(present);
    else whenPresent(target, call, signal);
  } else if (type === 'domready') {
    if (document.readyState === 'loading') listenTo(document, 'DOMContentLoaded', target);
    else owner.later(0, () => call(target));
  } else if (type === 'windowresize') listenTo(window, 'resize', target);
  else if (target === 'document') listenTo(document, type);
  else if (target instanceof EventTarget) listenTo(target, type);
  else if (typeof target === 'string') {
    // The selector is resolved when this runs, so matching elements added afterwards aren't heard.
    const listenToAll = () => all(target).forEach((element) => listenTo(element, type));
    if (toNode(target)) listenToAll();
    else whenPresent(target, listenToAll, signal);
  } else owner.onEnd(hub.on(type, (...payload) => call(target, ...payload)).detach);
  return { detach: () => owner.end() };
}
