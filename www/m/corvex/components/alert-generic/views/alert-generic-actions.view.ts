import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { endPage } from '@/lib/navigation/leaving';
import FlatButton from '@/ui/Button/FlatButton.view';
import ModalAcceptView from './modal-accept.view';

const UNAUTHORIZED = 401;

/** Acknowledges an alert. Somebody who is no longer signed in may sign in, or first rescue what he has typed. */
export default class AlertGenericActionsView extends ModalAcceptView<{
  status?: number | string;
  onConfirm?(): void;
}> {
  className() {
    return 'alert-generic-actions';
  }

  regions() {
    return { button: '.js-accept', signIn: '.js-sign-in' };
  }

  template() {
    return html`<div class="js-accept"></div>
      <div class="js-sign-in"></div>`;
  }

  onRender() {
    super.onRender();
    if (this.options.status !== UNAUTHORIZED) return;
    // In another tab, since what was typed in this one isn't saved. The phone app signs in on its own first page.
    const onClick = () => {
      const phone = window.MobileHelperService;
      if (phone) return endPage(() => phone.openLocalFile('index.html'));
      window.open(window.location.href, '_blank');
      this.confirm();
    };
    this.showChildView(
      'signIn',
      new FlatButton({ label: t('main:alertGeneric.sign-in'), styleType: 'primary', onClick }),
    );
  }

  protected confirm(): void {
    super.confirm();
    this.options.onConfirm?.();
  }
}
