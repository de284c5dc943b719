/*
 * Makes a textarea of the one-line text field and can fit its height to the text. This happens on
 * attaching, on input and after `setValue`, through `fitText`, which does nothing without
 * `autoSize`.
 */
import { registerEditor } from '@/ui/form/registry';
import TextEditor from './text.editor';

interface TextAreaSchema {
  /** The look of the Material forms. */
  material?: boolean;
  /** It is as high as its text. */
  autoSize?: boolean;
  onKeyUp?(event: KeyboardEvent): void;
}

export default class TextAreaEditor extends TextEditor<TextAreaSchema> {
  initialize() {
    super.initialize();
    const { material, autoSize, onKeyUp } = this.schema;
    if (material) this.el.classList.replace('form-control', 'mat-input-element');
    if (autoSize) this.el.addEventListener('input', () => this.fitText());
    this.el.addEventListener('keyup', (event) => onKeyUp?.(event));
    this.on('focus blur', () => {
      this.el.closest('.mat-form-field')?.classList.toggle('mat-focused', this.hasFocus());
    });
  }

  tagName() {
    return 'textarea';
  }

  attributes() {
    // Leaves out the inherited `type`, which a textarea doesn't have.
    return {};
  }

  onAttach() {
    this.fitText();
  }

  setValue(value: unknown): void {
    super.setValue(value);
    this.fitText();
  }

  errorClass() {
    return this.schema.material ? 'mat-warn' : '';
  }

  private fitText(): void {
    // An element without a layout has a `scrollHeight` of 0, which would shrink it to 2px.
    if (!this.schema.autoSize || !this.el.scrollHeight) return;
    // `scrollHeight` is at least the present height, so without this reset the field could grow
    // but not shrink again.
    this.el.style.height = 'auto';
    this.el.style.height = `${this.el.scrollHeight + 2}px`;
  }
}

registerEditor('TextArea', TextAreaEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    TextArea: TextAreaSchema;
  }
}
