/*
 * Edits a colour, either behind a button that opens a pane or with the board shown in place. The
 * board is loaded on demand and works with "#" and six digits, while the value has no "#" and uses
 * a word for no colour; the translation happens on the way in and on the way out. A picked colour
 * is stored and announced first, then shown.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { iconButton } from '@/ui/core/icon-button';
import PickerEditor from '@/ui/form/picker-editor';
import { registerEditor } from '@/ui/form/registry';

const loadBoard = lazy(() => import('@/ui/form/color-board'));

interface ColorSchema {
  defaultValue?: string;
  /** A button that opens the colours, all of them in place, or a few to choose from. */
  pickerType?: 'select' | 'flat' | 'palette';
  /** Offers to have no colour at all. */
  clearButton?: boolean;
}

/**
 * Stored in place of the digits, so that a chosen "no colour" differs from a missing value, which
 * becomes the default.
 */
const NONE = 'none';

/** A colour as six hexadecimal digits, or "none". */
export default class ColorPickerEditor extends PickerEditor<string, ColorSchema> {
  className() {
    return 'form-color-picker';
  }

  events() {
    return {
      'click .form-color-picker__open': 'togglePane',
      'click .form-color-picker__clear': 'clear',
      'keydown input': 'onKeydown',
    };
  }

  template() {
    if (this.isInPlace()) return html`<div class="form-color-picker__board"></div>`;
    return html`<button class="form-control form-color-picker__open" type="button" aria-haspopup="dialog">
        <span class="form-color-picker__color"></span><span class="form-color-picker__name"></span>
      </button>
      ${
        this.schema.clearButton &&
        iconButton('icon-close', t('main:forms.no-color'), { class: 'form-color-picker__clear' })
      }
      <div class="form-pane" popover="manual" role="dialog"></div>`;
  }

  /**
   * Only the template for showing in place has this element, so the board loads at once there;
   * otherwise it waits for the pane.
   */
  onAttach() {
    const board = this.el.querySelector('.form-color-picker__board');
    if (board) void this.showPicker(board);
  }

  /** Takes what the picker shows: "#ff0000", or nothing for no colour. */
  onColorPick(color: string | null): void {
    // "#ff0000" is stored as "ff0000", and null as "none".
    this.change(color ? color.replace('#', '') : NONE);
    this.showValue();
  }

  /** Enter confirms the colour that is typed, not the form around it. */
  onKeydown(event: JQuery.KeyDownEvent): void {
    if (event.key !== 'Enter') return;
    // Otherwise Enter in an input could submit the surrounding form.
    event.preventDefault();
    this.closePane();
  }

  clear(): void {
    this.onColorPick(null);
  }

  protected loadPicker() {
    return loadBoard();
  }

  protected pickerProps() {
    const isPalette = this.schema.pickerType === 'palette';
    return {
      'onUpdate:modelValue': (color: string) => this.onColorPick(color),
      formatModel: 'hex',
      defaultView: isPalette ? 'palette' : 'spectrum',
      noHeader: isPalette,
      noHeaderTabs: true,
      noFooter: true,
      flat: true,
    };
  }

  /**
   * The reverse of `onColorPick`: "0b5d6e" becomes "#0b5d6e", and "none" becomes null.
   */
  protected pickerValue() {
    return this.current === NONE ? null : `#${this.current}`;
  }

  protected accept(value: unknown): string {
    // A colour made of digits only may arrive as a number: 123456 becomes "123456".
    if (typeof value === 'number') return String(value);
    // `||` lets an empty string fall back as null does, first to the schema's default and then to
    // white, so the value is never null.
    return (value as string | null) || (this.schema.defaultValue ?? 'ffffff');
  }

  protected showValue(): void {
    this.updatePicker();
    // In place there is no button, and so no name element to write to.
    if (this.isInPlace()) return;
    const { current } = this;
    const isNone = current === NONE;
    this.el.style.setProperty('--color', isNone ? 'transparent' : `#${current}`);
    this.el.querySelector('.form-color-picker__name')!.textContent = isNone
      ? t('main:forms.no-color')
      : `#${current}`;
  }

  /**
   * Input events from the board's own fields bubble up to the listener of the base editor, which
   * would announce a change with the old colour. Colours come in through `onColorPick` only.
   */
  protected readInput(): void {}

  private isInPlace(): boolean {
    return ['flat', 'palette'].includes(this.schema.pickerType ?? 'select');
  }
}

registerEditor('ColorPicker', ColorPickerEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    ColorPicker: ColorSchema;
  }
}
