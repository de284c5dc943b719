/*
 * Shows the confirmation service in the widget docs with a message and a question, and lists its
 * options. Each example is a button, because dialog() opens at once and returns nothing that could
 * be shown as a view. Each press therefore makes a new dialog.
 */
import FlatButton from '@/ui/Button/FlatButton.view';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import dialog from './dialog';

export default {
  name: 'Confirmation',
  set: 'Services',
  text: 'Tells the user something that he must see, or asks him, in one call.',
  examples: [
    {
      title: 'A message',
      view: () =>
        new FlatButton({
          label: 'Tell',
          onClick: () => dialog({ title: 'The import is done', message: '41 contacts were added.' }),
        }),
    },
    {
      title: 'A question',
      view: () =>
        new FlatButton({
          label: 'Ask',
          onClick: () =>
            dialog({
              title: 'Delete 3 entities?',
              message: 'Their relations are deleted too.',
              cancel: true,
              persistent: true,
              // Runs only after the dialog has closed with the action "ok"; any other way of
              // closing it would call onCancel, which this example leaves out.
              onOk: () => SnackBarModule().success('3 entities were deleted'),
            }),
        }),
    },
  ],
  options: [
    { name: 'title, message', text: 'Texts.' },
    { name: 'messageHtml', text: 'Markup, such as a report from the server.' },
    { name: 'ok, cancel', text: 'Which buttons there are: ok alone, unless told.' },
    { name: 'persistent', text: 'Only a button closes it.' },
    { name: 'onOk, onCancel, onDismiss', text: 'The answer; the last one always comes.' },
  ],
} satisfies WidgetDoc;
