import ModalAcceptView from '@/corvex/components/modal-generic/views/modal-accept.view';

/** Acknowledges an alert. */
export default class AlertGenericActionsView extends ModalAcceptView<{ onConfirm?(): void }> {
  protected confirm(): void {
    super.confirm();
    this.options.onConfirm?.();
  }
}
