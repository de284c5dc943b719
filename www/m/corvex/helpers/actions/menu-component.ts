import { h, type Component } from 'vue';
import { createComponent, type ComponentHandle } from '@/lib/vue';
import ActionsMenu from '@/ui/zelk/components/menu/ActionsMenu.vue';

export interface MenuComponent {
  show(): void;
}

const Menu: Component = ActionsMenu;

/** The component of a menu; `onMounted` gets the instance that opens it. */
export default function createMenuComponent(
  props: Record<string, unknown>,
  onMounted: (menu: MenuComponent | null) => void,
): ComponentHandle {
  const ref = (instance: unknown) => onMounted(instance as MenuComponent | null);
  return createComponent((given: object) => h(Menu, { ...given, ref }), props);
}
