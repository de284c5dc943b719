/*
 * Opens and closes a pane that holds a Vue component, which is loaded and mounted at the first
 * opening and kept until the editor is drawn again or destroyed. `togglePane` mounts it through
 * `showPicker`, then collects in `release` the functions that undo the opening; that array is also
 * the sign that the pane is open. `updatePicker` hands a changed value to a component that is
 * already mounted.
 */
import type { Component } from 'vue';
import { createComponent, type ComponentHandle } from '@/lib/vue';
import { borrowFocus } from '@/ui/core/focus';
import { openLayer } from '@/ui/core/layers';
import { place } from '@/ui/core/place';
import Editor from './editor';

/** The base of editors with a component to choose from, which opens in the element `.form-pane`. */
export default abstract class PickerEditor<V = unknown, S extends object = object> extends Editor<V, S> {
  declare private component?: ComponentHandle;
  declare private release?: (() => void)[];

  initialize() {
    super.initialize();
    this.on('before:render before:destroy', () => {
      this.closePane();
      this.component?.destroy();
      this.component = undefined;
    });
  }

  /** The component is loaded when it is first wanted. */
  protected abstract loadPicker(): Promise<Component>;

  protected pickerProps(): Record<string, unknown> {
    return {};
  }

  /** The value as the component shows it. */
  protected pickerValue(): string | null {
    return null;
  }

  protected async showPicker(element: Element): Promise<void> {
    if (this.component) return;
    const component = await this.loadPicker();
    // The editor may have been destroyed or drawn again during the load. A component mounted then
    // would have missed the cleanup in `initialize`.
    if (this.isDestroyed() || !element.isConnected) return;
    this.component = createComponent(component, { ...this.pickerProps(), modelValue: this.pickerValue() });
    this.component.mount(element);
  }

  protected updatePicker(): void {
    this.component?.update({ modelValue: this.pickerValue() });
  }

  protected async togglePane(): Promise<void> {
    if (this.release) {
      this.closePane();
      return;
    }
    const pane = this.el.querySelector<HTMLElement>('.form-pane')!;
    await this.showPicker(pane.querySelector('.js-picker') ?? pane);
    // Another call may have opened the pane during the wait; a second array would replace the
    // first, whose functions would then never run.
    if (this.release || this.isDestroyed()) return;
    const close = () => this.closePane();
    pane.togglePopover(true);
    pane.tabIndex = -1;
    this.release = [
      openLayer({ element: this.el, onEscape: close, onPressOutside: close, isPopover: true }),
      place(pane, this.el, { placement: 'bottom-start' }),
      borrowFocus(pane, pane.querySelector<HTMLElement>('button.bg-primary, input') ?? pane),
      () => pane.isConnected && pane.togglePopover(false),
    ];
  }

  /**
   * Runs the releases in list order, so the popover is hidden last. With the pane closed it does
   * nothing, and the render and destroy hooks needn't ask first.
   */
  protected closePane(): void {
    for (const release of this.release ?? []) release();
    this.release = undefined;
  }
}
