import { html } from '@/lib/html';
import type { AnyView, ViewClass } from '@/lib/mvc';
import NestedEditor from '@/ui/form/nested-editor';
import { registerEditor } from '@/ui/form/registry';

interface WrapperSchema {
  /** The view's class. It gets the form's `model`, the field's `key` and its `schema`. */
  childView: ViewClass;
  contentClass?: string;
  [option: string]: unknown;
}

/** What a view offers to edit a value. It triggers "change". */
interface ValueView extends AnyView {
  getValue?(): unknown;
  setValue?(value: unknown): void;
}

/** Any view as the editor of a field. */
export default class ViewWrapper extends NestedEditor<unknown, WrapperSchema> {
  regions() {
    return { content: 'div' };
  }

  template() {
    return html`<div class="${this.schema.contentClass}"></div>`;
  }

  onRender() {
    const { childView } = this.schema as WrapperSchema;
    const { key, schema } = this.options;
    const view: ValueView = new childView({ model: this.model, key, schema });
    this.listenTo(view, 'change', () => this.change(this.getValue()));
    this.showChildView('content', view);
  }

  getValue(): unknown {
    const view = this.isRendered() ? this.view() : undefined;
    return view?.getValue ? view.getValue() : this.current;
  }

  protected showValue(): void {
    this.view()?.setValue?.(this.current);
  }

  private view(): ValueView | undefined {
    return this.getChildView('content');
  }
}

registerEditor('ViewWrapper', ViewWrapper);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    ViewWrapper: WrapperSchema;
  }
}
