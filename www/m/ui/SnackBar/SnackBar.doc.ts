/*
 * Describes the snack bar as plain data checked against WidgetDoc: three examples, then its
 * options and methods. Each example has a view function that builds a button when it is called,
 * and the service is asked for a message when that button is pressed. Importing the description
 * therefore shows nothing.
 */
import FlatButton from '@/ui/Button/FlatButton.view';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import SnackBarModule from './SnackBar.module';

export default {
  name: 'Snack bar',
  set: 'Services',
  text: 'A short message about what just happened. One is shown at a time, the others wait; errors stay until they are dismissed.',
  examples: [
    {
      title: 'Success',
      view: () =>
        new FlatButton({ label: 'Save', onClick: () => SnackBarModule().success('The topic was saved') }),
    },
    {
      title: 'Error',
      view: () =>
        new FlatButton({
          label: 'Fail',
          onClick: () => SnackBarModule().error('The topic couldn’t be saved'),
        }),
    },
    {
      title: 'With an action',
      view: () =>
        new FlatButton({
          label: 'Delete',
          onClick: () =>
            SnackBarModule().open('The topic was deleted', 'Undo', {
              type: 'success',
              // The callback runs before the message with the button is dismissed, so “The topic
              // is back” waits in the queue and comes in once the other has gone.
              onClickAction: () => SnackBarModule().success('The topic is back'),
            }),
        }),
    },
  ],
  options: [
    { name: 'type', text: 'success, warning, error or none.' },
    { name: 'duration', text: 'How long it stays, in milliseconds.' },
    { name: 'onClickAction', text: 'Called when the action is pressed.' },
  ],
  methods: [
    { name: 'success, warning, error', text: 'Show a message of that kind.' },
    {
      name: 'open(message, action, options)',
      text: 'Shows a message with a button. Answers what can dismiss it.',
    },
    { name: 'dismiss()', text: 'Takes away the message shown.' },
  ],
} satisfies WidgetDoc;
