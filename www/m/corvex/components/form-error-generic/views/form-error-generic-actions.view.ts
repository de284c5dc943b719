/*
 * Gives the accept button of the form error dialog its label.
 */
import ModalAcceptView from '@/corvex/components/alert-generic/views/modal-accept.view';

export default class FormErrorGenericActionsView extends ModalAcceptView {
  label() {
    return 'main:formErrorGeneric.accept';
  }
}
