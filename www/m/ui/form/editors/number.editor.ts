import Editor from '@/ui/form/editor';
import { registerEditor } from '@/ui/form/registry';
import type { FieldError } from '@/ui/form/schema';

export default class NumberEditor extends Editor<number> {
  declare readonly el: HTMLInputElement;

  tagName() {
    return 'input';
  }

  className() {
    return 'form-control';
  }

  attributes() {
    return { type: 'number', step: 'any' };
  }

  template(): unknown {
    return undefined;
  }

  validate(): FieldError | undefined {
    return this.el.validity.badInput
      ? { type: 'number', message: 'main:formErrorGeneric.error-number' }
      : undefined;
  }

  protected accept(value: unknown): number | null {
    const number = Number.parseFloat(String(value));
    return Number.isNaN(number) ? null : number;
  }

  protected showValue(): void {
    this.el.value = this.current === null ? '' : String(this.current);
  }

  protected readValue(): number | null {
    return this.accept(this.el.value);
  }
}

registerEditor('Number', NumberEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Number: object;
  }
}
