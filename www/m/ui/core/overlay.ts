import { MnObject, Region, type AnyView } from '@/lib/mvc';
import { div } from './div';
type Length = number | string;

/** Where a pane stands in the window; numbers are pixels. */
export interface Position {
  bottom?: Length;
  top?: Length;
  right?: Length;
  left?: Length;
  'max-width'?: Length;
  height?: Length;
  width?: Length;
  overflow?: string;
  center?: 'horizontally' | 'vertically';
}

export class PositionStrategy {
  private wrapper?: HTMLElement;

  constructor(private readonly position: Position) {}

  /** Places the pane in a wrapper as large as the window, and forgets how it was placed before. */
  update(pane: HTMLElement): void {
    let wrapper = pane.parentElement;
    // Whoever emptied the page needs no place in it.
    if (!wrapper) return;
    if (!wrapper.classList.contains('cdk-global-overlay-wrapper')) {
      wrapper = div('cdk-global-overlay-wrapper');
      pane.replaceWith(wrapper);
      wrapper.append(pane);
    }
    const { center, ...styles } = this.position;
    pane.removeAttribute('style');
    wrapper.removeAttribute('style');
    for (const [name, value] of Object.entries(styles)) {
      if (value != null) pane.style.setProperty(name, typeof value === 'number' ? `${value}px` : value);
    }
    if (center === 'horizontally') wrapper.style.justifyContent = 'center';
    if (center === 'vertically') {
      pane.style.top = '50%';
      pane.style.transform = 'translateY(-50%)';
    }
    this.wrapper = wrapper;
  }

  dispose(): void {
    this.wrapper?.remove();
    this.wrapper = undefined;
  }
}

export class OverlayState {
  readonly positionStrategy?: PositionStrategy;
  readonly hasBackdrop: boolean;
  readonly backdropClass: string;

  constructor(config: {
    positionStrategy?: Position | PositionStrategy;
    hasBackdrop?: boolean;
    backdropClass?: string;
  }) {
    const { positionStrategy, hasBackdrop = false, backdropClass = 'cdk-overlay-dark-backdrop' } = config;
    this.positionStrategy =
      positionStrategy && !(positionStrategy instanceof PositionStrategy)
        ? new PositionStrategy(positionStrategy)
        : positionStrategy;
    this.hasBackdrop = hasBackdrop;
    this.backdropClass = backdropClass;
  }
}

/**
 * One pane above the page. Announces "backdrop:click" with the click and itself, and leaves it to its user to close
 * it. Destroying it gives the component back to where it was taken from.
 */
export class OverlayRef extends MnObject {
  declare readonly pane: HTMLElement;
  declare readonly state: OverlayState;
  /** Fades the backdrop in. */
  declare transition: boolean;
  declare private item: Region;
  declare private backdrop?: HTMLElement;
  declare private home?: HTMLElement | null;

  constructor(pane: HTMLElement, state: OverlayState) {
    super();
    Object.assign(this, { pane, state, transition: true, item: new Region({ el: pane }) });
  }

  getOverlayElement(): HTMLElement {
    return this.pane;
  }

  attach(component: AnyView): void {
    this.home = component.el.parentElement;
    this.item.show(component);
    this.open();
  }

  /** Places the pane and lays the backdrop under it. */
  open(): void {
    this.updatePosition();
    if (this.state.hasBackdrop && !this.backdrop) this.attachBackdrop();
  }

  updatePosition(): void {
    this.state.positionStrategy?.update(this.pane);
  }

  detach(component: AnyView): void {
    if (this.item.currentView === component) this.item.detachView();
    this.home?.append(component.el);
    this.state.positionStrategy?.dispose();
  }

  onBeforeDestroy(): void {
    if (this.item.currentView) this.detach(this.item.currentView);
    this.state.positionStrategy?.dispose();
    this.backdrop?.remove();
    this.pane.remove();
  }

  private attachBackdrop(): void {
    const backdrop = div(`cdk-overlay-backdrop ${this.state.backdropClass}`);
    const show = () => backdrop.classList.add('cdk-overlay-backdrop-showing');
    if (this.transition) setTimeout(show, 10);
    else show();
    backdrop.addEventListener('click', (event) => {
      event.stopPropagation();
      this.triggerMethod('backdrop:click', event, this);
    });
    // Right before its own pane, so that overlays cover each other in the order in which they were opened.
    this.pane.parentElement?.prepend(backdrop);
    this.backdrop = backdrop;
  }
}

let panes = 0;

const service = {
  create(state: OverlayState): OverlayRef {
    const pane = div('cdk-overlay-pane');
    pane.id = `cdk-overlay-${panes++}`;
    document.body.append(pane);
    return new OverlayRef(pane, state);
  },
};

/** The service that puts views above the page. */
export default function Overlay(): typeof service {
  return service;
}
