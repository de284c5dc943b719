import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

interface LoaderOptions {
  /** The one loader of the whole page. */
  main?: boolean;
  /** Whoever shows it takes the class "hidden" away. */
  hideAtStart?: boolean;
}

/** A turning sign over the element that it stands in. */
export default class LoaderView extends View<LoaderOptions> {
  className() {
    return this.options.hideAtStart ? 'loader hidden' : 'loader';
  }

  attributes() {
    return { role: 'progressbar', 'aria-label': t('main:widget-content.loading') };
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return this.options.main
      ? html`<div zelk-inner-loading size="100" class="zelk-inner-loading--main">
          <div zelk-spinner color="primary" thickness="3"></div>
        </div>`
      : html`<div zelk-inner-loading><div zelk-spinner color="primary"></div></div>`;
  }
}
