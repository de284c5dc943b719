/*
 * Slides a side panel over its container and keeps the keyboard with it while it is open. Opening
 * and closing only write `opened` into the state; its change event leads to `updateViewFromModel`,
 * which sets the classes and takes or gives back Escape and the focus. A click on the backdrop and
 * Escape go the same way through `close`, so state and page stay in step.
 */
import type { AnyView } from '@/lib/mvc';
import MdBaseBehavior from '@/ui/behaviors/MdBaseBehavior';
import { div } from '@/ui/core/div';
import { borrowFocus } from '@/ui/core/focus';
import { openLayer } from '@/ui/core/layers';
import { WidgetState } from '@/ui/core/widget-state';

interface SidenavState {
  mode: 'over';
  opened: boolean;
}

/**
 * Makes a container whose child with `md-sidenav` slides over the rest. The view holds it as `mdComponent`; the
 * backdrop and Escape close the panel.
 */
export default class MdSidenavContainer extends MdBaseBehavior<
  SidenavState,
  object,
  AnyView & { mdComponent?: MdSidenavContainer }
> {
  /**
   * `declare` emits no field, so no initialiser can overwrite what `preinitialize` has stored
   * here.
   */
  declare mdModel: WidgetState<SidenavState>;
  declare private release?: () => void;

  preinitialize() {
    this.mdModel = new WidgetState<SidenavState>({ mode: 'over', opened: false });
    this.view.mdComponent = this;
  }

  initialize() {
    this.listenTo(this.mdModel, 'change:opened', this.updateViewFromModel);
  }

  events() {
    return { 'click > .mat-drawer-backdrop': 'close' };
  }

  normalizeUiTemplate() {
    const { el } = this;
    el.classList.add('mat-drawer-container', 'mat-sidenav-container', 'mat-drawer-transition');
    if (!el.querySelector(':scope > .mat-drawer-backdrop')) el.prepend(div('mat-drawer-backdrop'));
    const panels = el.querySelectorAll<HTMLElement>(':scope > [md-sidenav]');
    if (panels.length !== 1) console.error('Sidenav not found !');
    for (const panel of panels) {
      panel.classList.add('mat-drawer', 'mat-sidenav');
      // Lets scripts focus the panel without making it a stop for the Tab key.
      panel.tabIndex = -1;
    }
  }

  updateViewFromModel() {
    const { el } = this;
    const opened = this.mdModel.get('opened');
    el.classList.toggle('mat-drawer-opened', opened);
    for (const part of el.querySelectorAll(':scope > :is(.mat-drawer-backdrop, [md-sidenav])')) {
      part.classList.toggle('mat-drawer-shown', opened);
    }
    // The former hold goes first, so that two are never kept at once.
    this.release?.();
    this.release = opened ? this.holdKeyboard() : undefined;
  }

  onBeforeDestroy() {
    // A container destroyed while open would otherwise leave its layer behind.
    this.release?.();
  }

  open(): void {
    this.mdModel.set('opened', true);
  }

  close(): void {
    this.mdModel.set('opened', false);
  }

  toggle(opened?: boolean): void {
    this.mdModel.set('opened', Boolean(opened));
  }

  private holdKeyboard(): () => void {
    const panel = this.el.querySelector<HTMLElement>(':scope > [md-sidenav]');
    const closeLayer = openLayer({ onEscape: () => this.close(), coversPage: true });
    // Without a panel this is null, and only the layer has to be closed later.
    const giveFocusBack = panel && borrowFocus(panel, panel);
    return () => {
      closeLayer();
      giveFocusBack?.();
    };
  }
}
