/*
 * Shows the controller's query as the label of a button and draws it anew on the controller's
 * 'input' event.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import HashtagAutocompleteField from './hashtag-autocomplete-field.view';

/** The query as text, which opens its editor. */
export default class QueryFieldView extends HashtagAutocompleteField {
  initialize() {
    this.listenTo(this.options.controller, 'input', () => this.render());
  }

  protected content() {
    const { controller } = this.options;
    // An empty query is falsy, so the hint takes its place; a readonly field disables the button
    // and thereby its click.
    const query = controller.getValue() as string;
    const hint = t('main:hashtags.hashtag-autocomplete.form.placeholder.hashtag-query');
    return html`<button
      type="button"
      class="form-control hashtag-field__query js-open"
      ${controller.options.readonly && html`disabled`}
    >
      ${query || html`<span class="hashtag-field__hint">${hint}</span>`}
    </button>`;
  }
}
