import { Events } from '@/events';
import type { AnyCollection, AnyModel, AnyView } from '@/lib/mvc';
import { screenSizes } from '@/lib/screen';
import { ventChannel } from '@/message-channels';
import { div, wrapContent } from '@/ui/core/div';
import { borrowFocus } from '@/ui/core/focus';
import { isHeldIn } from '@/ui/core/input-guard';
import { openLayer } from '@/ui/core/layers';
import { noteSpot, returnFocusTo } from '@/ui/core/returning-focus';
import { lockScroll } from '@/ui/core/scroll-lock';
import type { Computed } from '@/ui/core/widget-state';
import ZELKComponent from '@/ui/zelk/core/component';
import { followClasses, readProps } from '@/ui/zelk/utils/markup';

declare module '@/events' {
  interface EventPayloads {
    [Events.TOGGLE_RIGHT_DRAWER_OVERLAY](): void;
  }
}

type Side = 'left' | 'right';

interface LayoutProps {
  /** In pixels, as measured. */
  width: number;
}

/** The base of screens with drawers at their sides: their template holds elements with `zelk-layout-drawer`. */
export class ZELKLayout<O extends object = object, M = AnyModel, C = AnyCollection> extends ZELKComponent<
  LayoutProps,
  O,
  M,
  C
> {
  declare readonly instances: Partial<Record<Side, ZELKDrawer>>;
  declare private observer: ResizeObserver;

  zelkDefaults(): LayoutProps {
    return { width: window.innerWidth };
  }

  onCreated() {
    const observer = new ResizeObserver(() => this.measure());
    Object.assign(this, { instances: {}, observer });
    this.el.setAttribute('zelk-layout', '');
    this.el.classList.add('zelk-layout');
    this.once('before:destroy', () => observer.disconnect());
  }

  onMounted() {
    this.observer.observe(this.el);
    this.measure();
  }

  /** Shows a view in the right drawer, open or closed. */
  setDrawerView(view: AnyView): void {
    this.instances.right?.showView(view);
  }

  /** Takes the view out of the right drawer, for somebody who keeps it. */
  detachDrawerView(): AnyView | undefined {
    return this.instances.right?.detachView();
  }

  /** Whether the right drawer lies over the page when it is open. */
  isRightOver(): boolean {
    return this.instances.right?.getProp('belowBreakpoint') ?? false;
  }

  isRightOpen(): boolean {
    return this.instances.right?.getProp('showing') ?? false;
  }

  toggleRight(): void {
    if (this.isRightOpen()) this.instances.right?.hide();
    else this.instances.right?.show();
  }

  private measure(): void {
    if (this.el.offsetWidth) this.setProp('width', this.el.offsetWidth);
  }
}

interface DrawerProps {
  side: Side;
  /** In pixels. */
  width: number;
  /** The drawer lies over a layout that isn't wider than this. */
  breakpoint: number;
  /** Lies over its layout ("mobile") or stands beside the content ("desktop") at any width. */
  behavior: string;
  showIfAbove: boolean;
  bordered: boolean;
  /** Opens the drawer of a wide layout. */
  value: boolean;
  /** The layout's width; there is none outside of a layout. */
  layoutWidth?: number;
  /** Lies over the content of a wide layout, too. */
  overlay: boolean;
  showing: boolean;
  /** Whether to open again when the layout becomes wide. */
  largeScreenState: boolean;
  /** The user opened it over the layout. */
  mobileOpened: boolean;
  belowBreakpoint: boolean;
  classes: string[];
}

/** A panel at a side of a layout, made of an element with `zelk-layout-drawer`. */
export class ZELKDrawer extends ZELKComponent<DrawerProps, { parentView?: AnyView }> {
  declare private uncover?: () => void;
  declare private findOpener?: ReturnType<typeof noteSpot>;

  zelkDefaults(): DrawerProps {
    return {
      side: 'left',
      width: 300,
      breakpoint: screenSizes.sm,
      behavior: '',
      showIfAbove: false,
      bordered: false,
      value: false,
      overlay: false,
      showing: false,
      largeScreenState: false,
      mobileOpened: false,
      belowBreakpoint: false,
      classes: [],
    };
  }

  zelkComputed(): Computed<DrawerProps> {
    return {
      belowBreakpoint: {
        depends: ['behavior', 'breakpoint', 'layoutWidth'],
        get: ({ behavior, breakpoint, layoutWidth }) =>
          layoutWidth === undefined ||
          behavior === 'mobile' ||
          (behavior !== 'desktop' && breakpoint >= layoutWidth),
      },
      classes: {
        depends: ['side', 'bordered', 'belowBreakpoint', 'overlay'],
        get: ({ side, bordered, belowBreakpoint, overlay }) => [
          `zelk-layout-drawer--${side}`,
          bordered ? 'zelk-layout-drawer--bordered' : '',
          belowBreakpoint
            ? 'fixed zelk-layout-drawer--on-top zelk-layout-drawer--mobile zelk-layout-drawer--top-padding'
            : `zelk-layout-drawer--standard ${overlay ? 'zelk-layout-drawer--on-top' : ''}`,
        ],
      },
    };
  }

  zelkData(): Partial<DrawerProps> {
    const { side, width, breakpoint, behavior, value, ...flags } = readProps<Record<string, string>>(
      this.el,
      ['side', 'width', 'breakpoint', 'behavior', 'value', 'show-if-above', 'bordered'],
    );
    const showIfAbove = flags['show-if-above'] === 'true';
    return {
      ...(side && { side: side as Side }),
      ...(width && { width: Number.parseInt(width, 10) }),
      ...(breakpoint && { breakpoint: Number.parseInt(breakpoint, 10) }),
      ...(behavior && { behavior }),
      showIfAbove,
      largeScreenState: showIfAbove,
      bordered: flags.bordered === 'true',
      value: Boolean(value),
      layoutWidth: this.layout()?.getProp('width'),
    };
  }

  onCreated() {
    const props = this.zelkModel_;
    const layout = this.layout();
    this.el.classList.add('zelk-drawer-container');
    props.set('showing', this.isShownBeside(props.get('largeScreenState')));
    if (layout) {
      layout.instances[props.get('side')] = this;
      this.listenTo(layout.zelkModel_, 'change:width', (_props: unknown, width: number) =>
        props.set('layoutWidth', width),
      );
    }
    this.listenTo(ventChannel, Events.TOGGLE_RIGHT_DRAWER_OVERLAY, () => {
      if (props.get('side') === 'right') props.set('overlay', !props.get('overlay'));
    });
    props.on('change:value', this.followValue, this);
    props.on('change:belowBreakpoint', this.crossBreakpoint, this);
    props.on('change', this.drawState, this);
    this.once('before:destroy', () => this.uncover?.());
  }

  onBeforeMounted() {
    const content = wrapContent(this.el, 'zelk-layout-drawer');
    if (content === this.$refs.content) return;
    content.tabIndex = -1;
    const backdrop = div('zelk-layout-drawer__backdrop fullscreen');
    backdrop.addEventListener('click', () => this.hide());
    this.el.prepend(backdrop);
    Object.assign(this.$refs, { content, backdrop });
    followClasses(content, this.zelkModel_);
    this.drawState();
  }

  onMounted() {
    if (!this.el.closest('[zelk-layout]')) console.error('ZELKLayoutDrawer needs to be child of ZELKLayout');
  }

  show(): void {
    this.findOpener = noteSpot(document.activeElement as HTMLElement | null);
    this.setProp({ showing: true, mobileOpened: this.getProp('belowBreakpoint') });
  }

  hide(): void {
    this.setProp({ showing: false, mobileOpened: false });
    if (this.$refs.content?.contains(document.activeElement))
      returnFocusTo(this.findOpener?.(), { preventScroll: true });
  }

  showView(view: AnyView): void {
    if (!this.hasRegion('content')) this.addRegion('content', { el: this.$refs.content! });
    this.showChildView('content', view);
  }

  detachView(): AnyView | undefined {
    return this.hasRegion('content') ? this.detachChildView('content') : undefined;
  }

  private layout(): ZELKLayout | undefined {
    const { parentView } = this.options;
    return parentView instanceof ZELKLayout ? parentView : undefined;
  }

  /** Whether a drawer that is wanted shows by itself: only where it takes nothing away. */
  private isShownBeside(wanted: boolean): boolean {
    const { behavior, breakpoint, layoutWidth = 0, overlay } = this.zelkModel_.values;
    return wanted && behavior !== 'mobile' && breakpoint < layoutWidth && !overlay;
  }

  private followValue(): void {
    const { showIfAbove, value, showing } = this.zelkModel_.values;
    const shown = this.isShownBeside(showIfAbove || value);
    if (shown === showing) return;
    if (shown) this.show();
    else this.hide();
  }

  private crossBreakpoint(): void {
    const { mobileOpened, belowBreakpoint, overlay, showing, largeScreenState } = this.zelkModel_.values;
    if (mobileOpened) return;
    if (belowBreakpoint) {
      if (!overlay) this.setProp('largeScreenState', showing);
      // Somebody writes there.
      if (showing && isHeldIn(this.el)) this.setProp('mobileOpened', true);
      else this.hide();
    } else if (!overlay) {
      if (largeScreenState) this.show();
      else this.hide();
    }
  }

  private drawState(): void {
    const { side, width, showing, belowBreakpoint, overlay } = this.zelkModel_.values;
    const { el } = this;
    el.classList.toggle('zelk-drawer-container--open', showing);
    el.style.setProperty('--width', `${width}px`);
    const room = showing && !belowBreakpoint && !overlay ? width : 0;
    this.layout()?.el.style.setProperty(`--drawer-${side}`, `${room}px`);
    this.coverPage(showing && belowBreakpoint);
  }

  /** Over the page, the drawer has the focus and the keyboard until it closes. */
  private coverPage(covers: boolean): void {
    const { content } = this.$refs;
    if (!content || covers === Boolean(this.uncover)) return;
    if (!covers) {
      this.uncover!();
      this.uncover = undefined;
      return;
    }
    const { activeElement } = document;
    // Whoever writes there as it comes over the page writes on.
    const start =
      activeElement instanceof HTMLElement && content.contains(activeElement) ? activeElement : content;
    const release = [
      lockScroll(),
      // Without its element, so that nobody is asked: what is typed in the drawer is there when it opens again.
      openLayer({ onEscape: () => this.hide(), coversPage: true }),
      borrowFocus(content, start),
    ];
    this.uncover = () => {
      for (const free of release) free();
    };
  }
}
