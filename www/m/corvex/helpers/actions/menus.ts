import type { Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { Region } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import type { ComponentHandle } from '@/lib/vue';
import { ZELKBtn, type BtnProps } from '@/ui/zelk/components/btn/ZELKBtn';
import type { MenuComponent } from './menu-component';

/** An entry of a menu. */
export type MenuItem =
  | { label: string; fn?(): void; value?: unknown; itemClass?: string }
  | { separator: true }
  | { customContent: string | Html; onShow?(): void };

type MenuCorner = `${'top' | 'center' | 'bottom'} ${'start' | 'end'}`;

export interface MenuProps {
  /** Aligns the menu with the end of its anchor. */
  end?: boolean;
  /** Runs each time that the menu opens. */
  onShow?(): void;
  menuProps?: { end?: boolean; anchor?: MenuCorner; self?: MenuCorner };
  [setting: string]: unknown;
}

export interface ButtonMenuProps extends MenuProps {
  btnProps?: Partial<BtnProps>;
  tooltip?: string;
}

/** A menu that is made but not mounted. */
export interface MenuHandle extends ComponentHandle {
  show(): Promise<void>;
}

const loadMenuComponent = lazy(() => import('./menu-component'));

/** Menus come with the first view that holds one: a page without them does without their framework too. */
function createMenu(props: Record<string, unknown>): MenuHandle {
  let shown: MenuComponent | null = null;
  let isDestroyed = false;
  let component: ComponentHandle | undefined;
  /** Where it still has to be mounted: its code may come only at the next try, after a lost connection. */
  let place: Element | undefined;
  const whenLoaded = async (act?: (loaded: ComponentHandle) => void) => {
    const createMenuComponent = await loadMenuComponent();
    if (isDestroyed) return;
    component ??= createMenuComponent(props, (instance) => (shown = instance));
    if (place) component.mount(place);
    place = undefined;
    act?.(component);
  };
  return {
    mount(element) {
      place = element;
      whenLoaded().catch(console.error);
    },
    update(changes) {
      whenLoaded((loaded) => loaded.update(changes)).catch(console.error);
    },
    show: () => openLate(loadMenuComponent(), () => whenLoaded(() => shown?.show())),
    destroy() {
      component?.destroy();
      isDestroyed = true;
    },
  };
}

/** A menu that opens at the element on which it is mounted. */
export function createActionsMenu(actions: MenuItem[], { menuProps, ...props }: MenuProps = {}): MenuHandle {
  return createMenu({ actions, ...menuProps, ...props });
}

/**
 * A small round button with a menu; nothing when there is nothing to choose. Lists show hundreds of them, so the menu
 * is made when it first opens.
 */
export function createActionsBtnMenu(
  actions: MenuItem[],
  { btnProps, tooltip, ...menuProps }: ButtonMenuProps = {},
): MenuHandle | undefined {
  if (actions.length === 0) return undefined;
  const { icon = 'dots-vertical', ...look } = btnProps ?? {};
  const button = new ZELKBtn({
    round: true,
    flat: true,
    size: 'sm',
    tooltip: tooltip ?? t('main:common.grid.actions'),
    ...look,
    icon: icon.replace(/^mdi-/, ''),
  });
  const menu = createActionsMenu(actions, menuProps);
  let anchor: Element | undefined;
  let isMade = false;
  const show = async () => {
    if (!isMade && anchor) menu.mount(anchor);
    isMade = true;
    try {
      await menu.show();
    } catch (error) {
      // Its code couldn't be had: the next press tries again.
      isMade = false;
      throw error;
    }
  };
  return {
    ...menu,
    show,
    mount(element) {
      anchor = element;
      new Region({ el: element as HTMLElement }).show(button);
      element.classList.add('print-hide');
      button.listenToDom(element, 'click', (event) => {
        // The card around it isn't meant.
        event.preventDefault();
        event.stopPropagation();
        // From then on the menu itself follows the clicks on its anchor.
        if (!isMade) show().catch(console.error);
      });
    },
    destroy() {
      // The button takes everything around it along.
      menu.destroy();
      button.destroy();
    },
  };
}
