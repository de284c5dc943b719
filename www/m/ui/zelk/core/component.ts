import { $, View, type AnyCollection, type AnyModel, type ViewOptions } from '@/lib/mvc';
import { emit } from '@/ui/core/emit';
import { WidgetState, type Computed } from '@/ui/core/widget-state';

/**
 * The base of the in-house widgets: views with props, which come from the element's attributes and from options.
 * They decorate the markup that they find. `onCreated` runs once, `onBeforeMounted` after every render, and
 * `onMounted` when the drawn element stands in the page.
 */
export default class ZELKComponent<
  P extends object = Record<string, unknown>,
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
> extends View<O & Partial<P>, M, C> {
  /** The props, which tell their changes as "change:<name>". */
  declare readonly zelkModel_: WidgetState<P>;
  declare readonly $refs: Record<string, HTMLElement | undefined>;
  declare private isPrepared: boolean;
  declare private isMounted: boolean;

  constructor(options?: O & Partial<P> & ViewOptions<M, C>) {
    super(options);
    const defaults = this.zelkDefaults();
    const given = Object.entries(options ?? {}).filter(([name]) => name in defaults);
    const values = {
      ...defaults,
      ...this.zelkData(defaults),
      ...this.data(defaults),
      ...(Object.fromEntries(given) as Partial<P>),
    };
    Object.assign(this, { zelkModel_: new WidgetState<P>(values, this.zelkComputed()), $refs: {} });
    $.data(this.el, 'zelk-view', this);

    this.triggerMethod('created');
    if (this.isRendered()) this.draw();
    this.on('render', this.draw, this);
    this.on('attach', this.mount, this);
  }

  /** The props and their values when nothing sets them. */
  zelkDefaults(): P {
    return {} as P;
  }

  zelkComputed(): Computed<P> {
    return {};
  }

  /** The props that the element's attributes set. */
  zelkData(_defaults: P): Partial<P> {
    return {};
  }

  /** The props that a more special component sets in advance. */
  data(_defaults: P): Partial<P> {
    return {};
  }

  getProp<K extends keyof P & string>(name: K): P[K] {
    return this.zelkModel_.get(name);
  }

  setProp<K extends keyof P & string>(name: K, value: P[K], options?: { silent?: boolean }): void;
  setProp(values: Partial<P>, options?: { silent?: boolean }): void;
  setProp(...args: Parameters<WidgetState<P>['set']>): void {
    this.zelkModel_.set(...args);
  }

  /** Tells what happened as an event of the element and, with that event, of the view. */
  $emit(type: string, data?: object, bubbles?: boolean): void {
    emit(this, type, data, bubbles);
  }

  private draw(): void {
    this.isPrepared = false;
    this.isMounted = false;
    this.prepare();
    if (this.isAttached()) this.mount();
  }

  private prepare(): void {
    if (this.isPrepared) return;
    this.isPrepared = true;
    this.triggerMethod('before:mounted');
  }

  private mount(): void {
    this.prepare();
    if (this.isMounted) return;
    this.isMounted = true;
    this.triggerMethod('mounted');
  }
}
