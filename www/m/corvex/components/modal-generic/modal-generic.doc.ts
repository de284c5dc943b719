/*
 * Describes the generic modal for the widget catalogue, with examples that open it. All but the
 * last send a record on `ventChannel` when their button is pressed, so they need a listener for
 * `SHOW_MODAL`, such as `ModalHost` or `followModals`. The last one opens a component dialog
 * directly.
 */
import { Consts } from '@/consts';
import PromptDialog from '@/corvex/components/prompt-dialog/PromptDialog.vue';
import { Events } from '@/events';
import type { ModalOptions } from '@/lib/shell/errors';
import { ventChannel } from '@/message-channels';
import FlatButton from '@/ui/Button/FlatButton.view';
import openComponentDialog from '@/ui/core/component-dialog';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

const opener = (label: string, options: ModalOptions) =>
  new FlatButton({ label, onClick: () => ventChannel.trigger(Events.SHOW_MODAL, options) });

export default {
  name: 'Modal on request',
  set: 'Shared views',
  text: 'Any part asks for it by one record on `ventChannel`, and hears the answer with the same record. A screen that waits for an answer of its own takes a confirmation or a dialog.',
  examples: [
    {
      title: 'Asks',
      // `MODAL_CONFIRM` makes the modal add its own two buttons. No negative label is given, so
      // that button keeps `main:modalGeneric.cancel`.
      view: () =>
        opener('Delete', {
          type: Consts.MODAL_CONFIRM,
          title: 'Delete this contact?',
          contentText: 'Newsletters no longer reach it.',
          buttonPositiveLabel: 'Delete',
        }),
    },
    {
      title: 'Tells why a request failed',
      // No `type` is needed: a `contentView` makes the modal set `MODAL_VIEW` on the record. The
      // content gets `{ params }`, whereas the actions view gets `params` itself as its options.
      view: () =>
        opener('Fail', {
          title: 'main:alertGeneric.title',
          contentView: 'corvex/components/alert-generic/views/alert-generic.view',
          actionsView: 'corvex/components/alert-generic/views/alert-generic-actions.view',
          params: { status: 403 },
        }),
    },
    {
      title: 'Lists what a form refuses',
      // Both ids must be registered, as they are in `modal-generic.view`. These two modules are
      // loaded on demand, unlike the alert's, which come with the modal.
      view: () =>
        opener('Check', {
          title: 'New contact',
          contentView: 'corvex/components/form-error-generic/views/form-error-generic.view',
          actionsView: 'corvex/components/form-error-generic/views/form-error-generic-actions.view',
          params: {
            errors: {
              name: { message: 'The name is missing.' },
              email: { message: 'main:formErrorGeneric.error-email' },
            },
          },
        }),
    },
    {
      title: 'Takes a new picture',
      // Without an `actionsView` or a confirmation the modal puts no buttons below the content.
      view: () =>
        opener('Choose', {
          title: 'main:upload.label.edit',
          contentView: 'corvex/components/upload/views/upload-avatar.view',
        }),
    },
    {
      title: 'Asks for one value',
      text: 'A component of its own, `PromptDialog`.',
      view: () =>
        new FlatButton({
          label: 'Rename',
          onClick: () => {
            // A name of spaces alone trims to an empty string and is refused, as is a missing one.
            const prompt = { model: 'Batteries', isValid: (name?: string) => Boolean(name?.trim()) };
            // The answer comes back through `onOk`, not as `VALIDATE_MODAL`.
            openComponentDialog(PromptDialog, { title: 'Name of the topic', prompt }).onOk((name) =>
              SnackBarModule().success(String(name)),
            );
          },
        }),
    },
  ],
  options: [
    { name: 'type', text: 'A question, a message, or a view.' },
    { name: 'title, contentText', text: 'Texts, or their keys.' },
    { name: 'contentView, actionsView', text: 'Views, or the ids of their modules.' },
    { name: 'params', text: 'For both views; `onConfirm` runs when the modal is acknowledged or closed.' },
  ],
  events: [
    { name: 'VALIDATE_MODAL, CANCEL_MODAL', text: 'The answer, with the record and what the view gave.' },
  ],
} satisfies WidgetDoc;
