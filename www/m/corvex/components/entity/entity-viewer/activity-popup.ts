/*
 * Mounts a Vue pop-up in a given element and wraps it in two plain functions, so that callers need
 * no Vue.
 */
import { h } from 'vue';
import type Entity from '@/corvex/models/entity.model';
import { createComponent, type ComponentHandle } from '@/lib/vue';
import EntityActivityPopup, { type EntityViewer } from '@/corvex/components/activity/EntityActivityPopup.vue';

export type ActivityPopup = Pick<ComponentHandle, 'destroy'> & { show(): void };

/** Makes the pop-up with an entity's activity in an element; it is closed at first. */
export default function mountActivityPopup(
  place: Element,
  entityModel: Entity,
  entityViewer?: EntityViewer,
): ActivityPopup {
  let popup: { show?(): void } | null = null;
  // Vue passes the instance on mounting and null on unmounting, which makes a later `show` do
  // nothing.
  const ref = (instance: object | null) => void (popup = instance);
  const handle = createComponent(() => h(EntityActivityPopup, { entityModel, entityViewer, ref }), {});
  handle.mount(place);
  return { show: () => popup?.show?.(), destroy: () => handle.destroy() };
}
