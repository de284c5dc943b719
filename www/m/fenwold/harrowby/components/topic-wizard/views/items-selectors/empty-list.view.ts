import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type ViewClass } from '@/lib/mvc';

/** The view that says why a list is empty. */
export const emptyList = (key: string): ViewClass =>
  class extends View {
    tagName() {
      return 'p';
    }

    className() {
      return 'wizard-form-empty';
    }

    template() {
      return html`${t(key)}`;
    }
  };
