import entityStore from '@/corvex/stores/entity.store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import Suggestions from '@/ui/core/suggestions';
import TextEditor from '@/ui/form/editors/text.editor';
import { registerEditor } from '@/ui/form/registry';
import type { FieldError } from '@/ui/form/schema';
import { UNCHOSEN } from '@/ui/form/validators';
import { notePlace } from '@/ui/core/refusals';

interface CategorySchema {
  /** The addresses, below the REST root, that answer the values for a text and take a new one. */
  crudServiceBaseUrlList?: string;
  /** Without it the user can only choose. */
  crudServiceBaseUrlCreate?: string;
}

interface Category {
  title: string;
  isNew?: boolean;
}

/** One of the platform's values, found by typing; what isn't there can be added. */
export default class AutocompleteArango extends TextEditor<CategorySchema> {
  declare private suggestions?: Suggestions<Category>;
  /** The server is being told of a new value. */
  declare private adding?: PromiseLike<Category>;

  initialize() {
    super.initialize();
    this.on('attach', () => {
      this.suggestions = new Suggestions<Category>(this.el, {
        search: (text) => this.search(text.trim()),
        // What is typed is only added when the user asks for it.
        labelOf: ({ title, isNew }) => (isNew ? '' : title),
        takesLabels: true,
        creating: () => this.adding,
        rowOf: ({ title, isNew }) =>
          isNew
            ? html`<i class="icon icon-plus"></i> ${t('main:common.add')} <b>${title}</b>`
            : html`${title}`,
        pick: (category) => this.pick(category),
        nothing: t('main:common.grid.no-result'),
        failed: t('main:entity.search-failed'),
        opensOnFocus: true,
      });
    });
    this.on('before:destroy', () => this.suggestions?.destroy());
  }

  /** What was typed without being chosen is no value. */
  validate(): FieldError | undefined {
    return this.el.value.trim() === (this.current ?? '').trim() ? undefined : UNCHOSEN;
  }

  protected readInput(): void {
    if (!this.el.value) this.change('');
  }

  private async search(text: string): Promise<Category[]> {
    const { crudServiceBaseUrlList = '', crudServiceBaseUrlCreate } = this.schema;
    // The whole list is offered until the user writes something else.
    const query = text === this.current ? '' : text;
    const path = `${crudServiceBaseUrlList}?q=${encodeURIComponent(query)}`;
    const found = await entityStore.direct<Category[]>({}, 'GET', path);
    const isKnown = found.some(({ title }) => title.toLowerCase() === text.toLowerCase());
    return query && crudServiceBaseUrlCreate && !isKnown ? [...found, { title: text, isNew: true }] : found;
  }

  private pick({ title, isNew }: Category): void {
    if (isNew) this.addNew(title);
    else this.take(title);
  }

  private addNew(title: string): void {
    this.el.value = title;
    const tell = notePlace();
    this.adding = entityStore
      .direct<Category>({}, 'POST', this.schema.crudServiceBaseUrlCreate!, { title })
      .done((created) => {
        if (!this.isDestroyed()) this.take(created.title);
      })
      .fail((_object, response) => {
        tell(response, t('main:entity.wizard.common.form.categoryError', { title }));
      })
      .always(() => (this.adding = undefined));
  }

  private take(title: string): void {
    this.setValue(title);
    this.change(title);
  }
}

registerEditor('AutocompleteArango', AutocompleteArango);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    AutocompleteArango: CategorySchema;
  }
}
