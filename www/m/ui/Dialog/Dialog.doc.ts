/*
 * Describes the dialog with three live examples, each a button that opens one. `opener` builds the
 * button, and the two small views show how a form inside a dialog answers `onSubmit` and closes
 * the dialog through `parentDialog`. The rest is data about options and methods, checked against
 * `WidgetDoc`.
 */
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import FlatButton from '@/ui/Button/FlatButton.view';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import Dialog, { type DialogOptions } from './Dialog.view';

/**
 * Two functions deep: the outer result builds the button when the example is shown, and `options`
 * is called at each click. Every dialog thus gets an options object of its own, and none opens
 * before the press, although creating one is enough to open it.
 */
const opener = (label: string, options: () => DialogOptions) => () =>
  new FlatButton({ label, onClick: () => new Dialog(options()) });

/** Refuses an empty name. */
class RenameView extends View {
  /**
   * `declare` emits no field, so the class doesn't overwrite a value that is set from outside.
   */
  declare parentDialog?: Dialog;

  template() {
    return html`<label>Name <input class="form-control" value="Batteries" /></label>
      <p class="help-inline" role="alert"></p>`;
  }

  /**
   * An empty field shows the message and answers false, with the dialog left open. Any other
   * value, even a single space, clears the message, closes the dialog and answers true.
   */
  onSubmit(): boolean {
    const missing = !this.$('input').val();
    this.$('.help-inline').text(missing ? 'Enter a name.' : '');
    if (!missing) this.parentDialog?.close();
    return !missing;
  }
}

class TranslateView extends View {
  declare parentDialog?: Dialog;

  template() {
    return html`The translation takes a few seconds.`;
  }

  onSubmit() {
    // Stands in for a slow request: the dialog closes after 3000 ms, that is three seconds. The
    // method answers nothing, unlike `onSubmit` of the form above, and the `?.` makes the late
    // call harmless when no dialog is set.
    setTimeout(() => this.parentDialog?.close(), 3000);
  }
}

/**
 * `childView` is given as a class here, not as an instance, so each opened dialog can have a view
 * of its own.
 */
export default {
  name: 'Dialog',
  set: 'Material look',
  text: 'Asks a question or shows a form over the page. It opens when it is created. Use `dialog` of the plug-ins to tell something in one line, and `MDCDialog` for full screens and windows.',
  examples: [
    {
      title: 'A question',
      view: opener('Delete', () => ({
        title: 'Delete this topic?',
        message: 'Its 12 widgets are deleted with it.',
        confirmLabel: 'Delete',
      })),
    },
    {
      title: 'A form',
      text: 'The view saves and closes the dialog itself; what was typed survives a refusal.',
      view: opener('Rename', () => ({
        title: 'Rename the topic',
        childView: RenameView,
        confirmLabel: 'Save',
        maxWidth: 480,
        draggable: true,
      })),
    },
    {
      title: 'Waiting',
      view: opener('Translate', () => ({
        title: 'Translate the document',
        childView: TranslateView,
        confirmLabel: 'Translate',
        waitLabel: 'Translating…',
        waitOnConfirm: true,
      })),
    },
  ],
  options: [
    { name: 'title', text: 'A text.' },
    { name: 'message', text: 'A text, whose lines are kept, or markup made by `html`.' },
    {
      name: 'childView, childViewOptions',
      text: 'A view, or its class and options, in place of the message.',
    },
    { name: 'confirmLabel, cancelLabel, waitLabel', text: 'Texts in place of the usual ones.' },
    { name: 'confirmButton, cancelButton', text: 'false leaves the button out.' },
    { name: 'actionButtonClass', text: 'The class of both buttons.' },
    { name: 'onConfirm', text: 'Called with the dialog as `this`; answering false keeps it open.' },
    { name: 'onCancel, onClose', text: 'Called by the cancel button and Escape; whenever it closes.' },
    { name: 'waitOnConfirm', text: 'Shows that something is under way once the user has confirmed.' },
    { name: 'maxWidth', text: 'Pixels, or any width.' },
    { name: 'draggable', text: 'It can be moved by its title.' },
    { name: 'keepOverlay', text: 'Leaves the page shaded for a dialog that follows.' },
    {
      name: 'containerZIndex, customClassName',
      text: 'Its layer above classic pages, and a class of its own.',
    },
    {
      name: 'confirmAutofocus',
      text: 'false doesn’t give the first focus to the confirm button. A question gives it to the other one.',
    },
  ],
  methods: [
    { name: 'close()', text: 'Closes it; the view inside finds it as `parentDialog`.' },
    { name: 'getConfirmButton()', text: 'The button, to disable it while a form is incomplete.' },
    { name: 'setWaiting(waiting)', text: 'Shows that something is under way, or lets the user go on.' },
  ],
} satisfies WidgetDoc;
