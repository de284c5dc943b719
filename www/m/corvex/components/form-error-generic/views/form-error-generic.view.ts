import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';

interface FormErrorOptions {
  /** By the name of its field, as a form answers them: texts or their keys. */
  params: { errors: Record<string, { message: string }> };
}

/** Lists what keeps a form from being saved. */
export default class FormErrorGenericView extends View<FormErrorOptions> {
  template() {
    const errors = Object.values(this.options.params.errors);
    return html`<div class="alert alert--danger" role="alert">
        <strong>${t('main:formErrorGeneric.cant-validate', { count: errors.length })}</strong>
      </div>
      ${errors.map(({ message }) => html`<p>${t(message)}</p>`)}`;
  }
}
