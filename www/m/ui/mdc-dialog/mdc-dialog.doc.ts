/*
 * Describes the Material dialog as data: examples, attributes, options, events and methods, with
 * `satisfies` checking the shape. An example's view is a function that makes a button; a press on
 * that button builds an `ExampleDialog` with the example's options, gives it to the manager and
 * opens it. The examples thus share one template and differ in their options alone.
 */
import { html } from '@/lib/html';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import FlatButton from '@/ui/Button/FlatButton.view';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import DialogManager from './mdc-dialog.manager';
import MDCDialog, { type MDCDialogOptions } from './mdc-dialog.view';

/**
 * Has one title and no `mdc-dialog__actions`, so the base class adds the close icon, and the
 * standard buttons where the options ask for them.
 */
class ExampleDialog extends MDCDialog {
  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`<h2 class="mdc-dialog__title">Sources of this topic</h2>
      <div class="mdc-dialog__content">
        <p>Documents of these sources appear in the topic as soon as they are indexed.</p>
      </div>`;
  }

  /**
   * The base `accept` does nothing and the confirm button carries no closing action, so without
   * this method that button would leave the dialog open.
   */
  accept() {
    this.close('accept');
  }
}

/**
 * The dialog is made inside `onClick`, not once per button: closing destroys it, and `open`
 * returns at once on a destroyed dialog, so a second press needs a new one.
 */
const opener = (label: string, options: MDCDialogOptions) => () =>
  new FlatButton({
    label,
    onClick: () => {
      const dialog = new ExampleDialog(options);
      // Comes before `open`, which moves the focus and measures a floating window; both need the
      // element to be in the document.
      DialogManager().addDialog(dialog);
      dialog.open();
    },
  });

export default {
  name: 'Dialog',
  set: 'Material',
  text: 'The dialog that screens derive from, with a template of their own. `DialogManager` shows it; then open it.',
  examples: [
    { title: 'With the standard buttons', view: opener('Open', { createAcceptCancelActions: true }) },
    {
      title: 'Only an answer closes it',
      view: opener('Open', { persistent: true, createAcceptCancelActions: true }),
    },
    { title: 'Full screen', view: opener('Open', { isFullScreen: true }) },
    {
      title: 'A window beside the page',
      text: 'It can be moved and resized, and comes back to where it stood.',
      view: opener('Open', { floatingWindow: true, storeWindowPosition: 'docs-window' }),
    },
  ],
  attributes: [
    { name: 'data-mdc-dialog-action', text: 'On a button inside: closes the dialog with this action.' },
    { name: 'autofocus, data-autofocus', text: 'On what gets the focus first.' },
  ],
  options: [
    { name: 'isFullScreen, isFullScreenPage', text: 'All the room, or the page below its header bars.' },
    {
      name: 'floatingWindow, storeWindowPosition',
      text: 'A window, and the name under which its place is kept.',
    },
    { name: 'persistent, noBackdropDismiss, noEscDismiss', text: 'It shakes where it would close.' },
    { name: 'createAcceptCancelActions', text: 'Buttons that call `accept`, and `cancel` before closing.' },
    { name: 'customActionButton', text: 'A further one: { label, callback }, the callback by its name.' },
    { name: 'closeIconClickAction', text: 'The close icon’s action; empty leaves it to the dialog.' },
    { name: 'initialFocusEl', text: 'What gets the focus first.' },
  ],
  events: [
    {
      name: 'before-show, show, before-hide, hide',
      text: 'Around the two motions; the last two with { action }.',
    },
    {
      name: 'MDCDialog:opening, :opened, :closing, :closed',
      text: 'The same on the element; `strings` holds the names. The action stands in `detail`.',
    },
  ],
  methods: [
    { name: 'open(), close(action), isOpen()', text: 'A closed dialog is gone: make a new one.' },
    { name: 'shake()', text: 'Refuses to close.' },
    { name: 'DialogManager().addDialog(dialog)', text: 'Puts it above the page.' },
    { name: 'DialogManager().removeDialog(dialog)', text: 'Takes it away at once.' },
  ],
} satisfies WidgetDoc;
