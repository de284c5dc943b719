/*
 * Describes the form widget for a catalogue: three live examples, then its options, events and
 * methods. `TopicForm` serves the first two, once in the page and once in a dialog, and plays a
 * server that refuses one name. Each `view` is a function, so every call makes a new widget.
 */
import FlatButton from '@/ui/Button/FlatButton.view';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import Dialog from '@/ui/Dialog/Dialog.view';
import './editors/list.editor';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import Form, { type Schema } from './form.view';

class TopicForm extends Form {
  /**
   * Absent when the form stands in the page, hence the optional call in `onSubmit`.
   */
  declare parentDialog?: Dialog;

  /**
   * Takes the place of the `schema` option: the form asks this method when it builds its fields.
   */
  schema(): Schema {
    return {
      name: { title: 'Name', validators: ['required'] },
      summary: {
        type: 'TextArea',
        title: 'Summary',
        help: 'At most 100 characters.',
        editorAttrs: { maxlength: 100, rows: 3 },
      },
      site: { title: 'Web site', validators: ['url'], editorAttrs: { placeholder: 'example.com' } },
    };
  }

  onSubmit() {
    // `commit` answers the errors, or undefined when all is right. By then it has already shown
    // them and moved the focus to the first.
    if (this.commit()) return;
    // The server knows another topic of this name.
    if (this.getValue('name') === 'Energy') {
      // The path "name" matches a field, so the message stands there and not above the form.
      this.setApiErrors([{ propertyPath: 'name', message: 'There is a topic with this name.' }]);
      return;
    }
    SnackBarModule().success('The topic was saved');
    // Reached only when nothing was refused, so a dialog stays open with what was typed until the
    // topic is accepted.
    this.parentDialog?.close();
  }
}

export default {
  name: 'Form',
  set: 'Forms',
  text: 'A form made from a schema: one entry for each field, with its editor, its texts and what is asked of its value. What is refused stays as it was typed, and the reason stands at its field.',
  examples: [
    {
      title: 'In the page',
      text: 'The server refuses the name “Energy”.',
      // The button is of type "submit", so a click and Enter both end in `onSubmit`.
      view: () => new TopicForm({ submitButton: 'Save' }),
    },
    {
      title: 'In a dialog',
      view: () =>
        new FlatButton({
          label: 'New topic',
          // The dialog is given the class, not a form, and the form has no button of its own here.
          onClick: () => new Dialog({ title: 'New topic', childView: TopicForm, confirmLabel: 'Save' }),
        }),
    },
    {
      title: 'Groups of fields',
      // Fields without a title are labelled by their keys, "Street" and "City". There is no model,
      // so "Lyon" comes from `data`. The type "List" needs the import of its editor above.
      view: () =>
        new Form({
          schema: { street: {}, city: {}, phones: { type: 'List', title: 'Phone numbers' } },
          data: { city: 'Lyon' },
          fieldsets: [
            { legend: 'Address', fields: ['street', 'city'] },
            { legend: 'Contact', fields: ['phones'] },
          ],
        }),
    },
  ],
  options: [
    { name: 'schema', text: 'The fields by their names. A class of its own answers it by `schema()`.' },
    { name: 'model, data', text: 'Where the values come from; `data` counts where the model has none.' },
    { name: 'fieldsets', text: 'Groups: { legend, fields }.' },
    { name: 'submitButton, formClass', text: 'The label of a button below the form; a class.' },
  ],
  events: [
    { name: 'change, <field>:change', text: 'The form and the editor.' },
    { name: 'errors', text: 'The errors by field, when values are refused here or by the server.' },
    { name: 'submit', text: 'By Enter or the button: `onSubmit`.' },
  ],
  methods: [
    { name: 'commit()', text: 'Writes valid values to the model; answers the errors when there are any.' },
    { name: 'getValue(), getValue(field), setValue(values)', text: 'The values by field.' },
    { name: 'setApiErrors(violations)', text: 'Shows at the fields what the server refused.' },
    { name: 'toggleField(field, shown)', text: 'Hidden fields are not checked.' },
    { name: 'fields[field], getEditor(field)', text: 'A field, and what edits it.' },
  ],
} satisfies WidgetDoc;
