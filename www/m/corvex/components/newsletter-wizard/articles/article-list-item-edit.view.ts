import '@/corvex/stores/basket-article.store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Opening } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import InputGuard from '@/ui/core/input-guard';
import '@/ui/form/editors/rich-text.editor';
import Form, { type Values } from '@/ui/form/form.view';
import { mayDrop } from '@/corvex/components/newsletter-wizard/may-drop';
import ArticleListItem from './article-list-item.view';

const field = (name: string, attributes = {}) => {
  const title = t(`korvane:newsletter-wizard.articles-${name}-placeholder`);
  return { title, noLabel: true, editorAttrs: { placeholder: title, ...attributes } };
};

/** The card of an article while its texts are edited. It triggers "item:save" or "item:cancel" with itself. */
export default class ArticleListItemEdit extends ArticleListItem {
  declare private form: Form;
  declare private untouched: Values;
  declare private opening: Opening;

  className() {
    return 'article-card article-card--edited';
  }

  regions() {
    return { form: '.js-form' };
  }

  events() {
    return { 'click .js-cancel': 'onCancel', 'click .js-save': 'save' };
  }

  onRender() {
    const article = this.model;
    const { title, summary, authorComment } = article.attributes;
    // The form shows the document's texts where the article has none of its own.
    this.opening = new Opening({ title, summary, authorComment });
    this.form = new Form({
      schema: {
        title: { type: 'Text', ...field('title') },
        summary: { type: 'RichText', ...field('content', { rows: 8 }) },
        authorComment: { type: 'TextArea', ...field('comment') },
      },
      data: {
        title: article.get('displayTitle'),
        summary: article.get('displaySummary'),
        authorComment: article.get('authorComment'),
      },
    });
    // It has a save of its own: the newsletter around it stays as it is.
    this.own(new InputGuard(this.el), 'guard');
    this.listenTo(this.form, 'submit', this.save);
    this.showChildView('form', this.form);
    this.untouched = this.form.getValue();
  }

  onAttach() {
    this.form.focus();
  }

  /** What was typed stays. */
  onSwitchDisplay() {}

  async onCancel(): Promise<void> {
    if (await mayDrop(this.form, this.untouched)) this.trigger('item:cancel', this);
  }

  save(): void {
    if (this.el.inert || this.form.validate()) return;
    const saving = mainChannel.request('store:basket-article:update', {
      model: this.model,
      data: this.form.getChanges(),
      opening: this.opening,
      context: this,
      success: () => this.trigger('item:save', this),
    });
    void holdFor(saving, [this.el]).catch(() => {});
  }

  /** Tells whoever wants to go on what comes first, for as long as it holds. */
  tellOpen(): void {
    this.$('.js-open').text(t('korvane:newsletter-wizard.articles-still-edited')).prop('hidden', false);
    this.el.querySelector<HTMLElement>('.js-save')!.focus();
  }

  protected texts() {
    return html`<div class="js-form"></div>
      <p class="dialog-problem js-open" role="alert" hidden></p>`;
  }

  protected actions() {
    return html`<button class="btn btn-flat js-cancel" type="button">
        ${t('korvane:newsletter-wizard.article-item-edit-cancel')}
      </button>
      <button class="btn btn-flat btn-primary js-save" type="submit">
        ${t('korvane:newsletter-wizard.article-item-edit-submit')}
      </button>`;
  }
}
