import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyView } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { iconButton } from '@/ui/core/icon-button';

/** The panel at the right edge, around the view that it shows. Triggers "close". */
export default class SidePopupView extends View<{ view: AnyView }> {
  className() {
    return 'side-popup';
  }

  attributes() {
    return { role: 'dialog', tabindex: '-1' };
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { content: '.side-popup__content' };
  }

  events() {
    // Whoever is asked upon it, and stays, types on in his field.
    return { 'mousedown .side-popup__close': (event: Event) => event.preventDefault() };
  }

  template() {
    const attributes = { 'mdc-icon-button': true, class: 'side-popup__close', 'on-click': 'onClickClose' };
    return html`${iconButton('icon-close', t('main:sidePopup.close'), attributes)}
      <div class="side-popup__content"></div>`;
  }

  onRender() {
    this.showChildView('content', this.options.view);
  }

  onClickClose() {
    this.triggerMethod('close');
  }
}
