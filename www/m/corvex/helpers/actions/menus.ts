import type { Component } from 'vue';
import { loadModule } from '@/lib/modules';
import type { ComponentHandle } from '@/lib/vue';

/** An entry of a menu. */
export type MenuItem =
  | { label: string; fn?(): void; value?: unknown; itemClass?: string }
  | { separator: true }
  | { customContent: string; onShow?(): void };

export interface MenuProps {
  /** Aligns the menu with the end of its anchor. */
  end?: boolean;
  /** Runs each time that the menu opens. */
  onShow?(): void;
  menuProps?: { end?: boolean };
  [setting: string]: unknown;
}

export interface ButtonMenuProps extends MenuProps {
  btnProps?: object;
  tooltip?: string;
}

/** A menu that is made but not mounted. */
export interface MenuHandle extends ComponentHandle {
  show(): Promise<void>;
}

interface MenuComponent {
  show(): void;
}

/** Menus come with the first view that holds one: a page without them does without their framework too. */
function createMenu(id: string, props: Record<string, unknown>): MenuHandle {
  let shown: MenuComponent | null = null;
  let isDestroyed = false;
  const load = async () => {
    const [component, { h }, { createComponent }] = await Promise.all([
      loadModule<Component>(id),
      import('vue'),
      import('@/lib/vue'),
    ]);
    const ref = (instance: unknown) => {
      shown = instance as MenuComponent | null;
    };
    return createComponent((given: object) => h(component, { ...given, ref }), props);
  };
  let handle: Promise<ComponentHandle> | undefined;
  const whenLoaded = (act: (loaded: ComponentHandle) => void) => {
    handle ??= load();
    return handle.then((loaded) => {
      if (!isDestroyed) act(loaded);
    });
  };
  return {
    mount(element) {
      whenLoaded((loaded) => loaded.mount(element)).catch(console.error);
    },
    update(changes) {
      whenLoaded((loaded) => loaded.update(changes)).catch(console.error);
    },
    show: () => whenLoaded(() => shown?.show()),
    destroy() {
      handle?.then((loaded) => loaded.destroy()).catch(console.error);
      isDestroyed = true;
    },
  };
}

/** A menu that opens at the element on which it is mounted. */
export function createActionsMenu(actions: MenuItem[], { menuProps, ...props }: MenuProps = {}): MenuHandle {
  return createMenu('ui/zelk/components/menu/ActionsMenu', { actions, ...menuProps, ...props });
}

/** A small round button with a menu; nothing when there is nothing to choose. */
export function createActionsBtnMenu(
  actions: MenuItem[],
  props: ButtonMenuProps = {},
): MenuHandle | undefined {
  if (actions.length === 0) return undefined;
  return createMenu('ui/zelk/components/menu/ActionsBtnMenu', { actions, ...props });
}
