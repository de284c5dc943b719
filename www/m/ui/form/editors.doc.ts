/*
 * Builds the catalogue entry for the form editors: sample forms to try out, and tables of the
 * options, events and methods they share. The imports without a name are there for what they do on
 * loading, since an editor module registers itself under the name that a schema gives as `type`. A
 * sample is a title and a `view` function; calling the function builds a live form from a schema
 * and its starting data. Nothing is built while the module loads, so the entry can be read without
 * creating a form.
 */
import type { WidgetDoc } from '@/ui/core/widget-doc';
import './editors/color-picker.editor';
import './editors/date.editor';
import './editors/icon-selector.editor';
import './editors/list.editor';
import './object.editor';
import './editors/rich-text.editor';
import './editors/slider.editor';
import Form, { type Schema, type Values } from './form.view';

/**
 * Pairs a title with a form. Without `data` the form starts from an empty record, so the fields
 * show their default values or nothing.
 */
const example = (title: string, schema: Schema, data: Values = {}) => ({
  title,
  // A function rather than a finished form: each call gives a new view, though the schema and the
  // data objects are the same ones each time.
  view: () => new Form({ schema, data }),
});
/**
 * The keys are what ends up in the data, the texts are the labels: `source: 'press'` below selects
 * "Press". The choice samples and the disabled form share this one object.
 */
const options = { web: 'Web', press: 'Press', social: 'Social networks' };

/**
 * `satisfies` checks the entry against the type but keeps the narrower type of the literal. The
 * sample data has the shape in which editors hold their values: a date is a number of seconds, a
 * colour has no "#", and stars are a count from 1 to 3.
 */
export default {
  name: 'Form editors',
  set: 'Forms',
  text: 'What a schema can ask for by `type`. A class can stand there too: any editor derived from `Editor`. Beyond texts, numbers and choices, a form imports the modules of the editors that it names.',
  examples: [
    example(
      'Texts and numbers',
      {
        name: { title: 'Text', hint: 'A hint stands above the field.' },
        summary: { type: 'TextArea', title: 'TextArea', autoSize: true },
        message: {
          type: 'RichText',
          title: 'RichText',
          addLinkButtons: true,
          editorAttrs: { placeholder: 'Your message' },
        },
        limit: { type: 'Number', title: 'Number', validators: [{ type: 'range', min: 1, max: 10 }] },
        secret: { type: 'Hidden' },
      },
      { name: 'Batteries', limit: 5 },
    ),
    example(
      'Choices',
      {
        source: { type: 'Select', title: 'Select', options },
        kind: { type: 'Radio', title: 'Radio', options },
        mode: { type: 'ButtonSelect', title: 'ButtonSelect', options },
        kinds: { type: 'Checkboxes', title: 'Checkboxes', options },
        active: { type: 'Checkbox', title: 'Checkbox' },
      },
      { source: 'press', kind: 'web', mode: 'web', kinds: ['web', 'social'], active: true },
    ),
    example(
      'Dates, colours and marks',
      {
        day: { type: 'Date', title: 'Date' },
        moment: { type: 'Date', title: 'Date with the time', time: true },
        color: { type: 'ColorPicker', title: 'ColorPicker', clearButton: true },
        palette: { type: 'ColorPicker', title: 'A palette in place', pickerType: 'palette' },
        stars: { type: 'Stars', title: 'Stars' },
        mood: { type: 'Mood', title: 'Mood' },
        period: { type: 'Slider', title: 'Slider', options: ['day', 'week', 'month', 'year'] },
      },
      { day: 1766620800, moment: 1766620800, color: '0b5d6e', palette: 'b24a1e', stars: 2, period: 1 },
    ),
    example(
      'Lists',
      {
        mails: { type: 'List', title: 'List', validators: ['email'] },
        events: {
          type: 'List',
          title: 'List of records',
          itemType: 'Object',
          foldItems: true,
          emptyAddLabel: true,
          subSchema: { date: { type: 'Date' }, message: { validators: ['required'] } },
        },
      },
      { mails: ['ada@example.com', 'grace'], events: [{ message: 'Foundation', date: 1766620800 }] },
    ),
    {
      title: 'Disabled',
      // `disabled` takes a path of its own through `editorAttrs`: the base editor hands it to
      // `setDisabled`, which reaches all the controls, while other attributes such as `rows` are
      // set on the first control only. That matters for a group such as the radio buttons, where
      // one locked input would leave the others open.
      view: () =>
        new Form({
          schema: {
            name: { title: 'Text', editorAttrs: { disabled: true } },
            kind: { type: 'Radio', title: 'Radio', options, editorAttrs: { disabled: true } },
            note: { type: 'RichText', title: 'RichText', editorAttrs: { disabled: true, rows: 2 } },
          },
          data: { name: 'Batteries', kind: 'web', note: '<p>It can’t be <b>changed</b>.</p>' },
        }),
    },
  ],
  options: [
    { name: 'title, titleHTML, noLabel', text: 'The label; without one it is made of the field’s name.' },
    { name: 'hint, help', text: 'Texts above and below the field.' },
    {
      name: 'validators',
      text: 'required, email, url, { type: "regexp", regexp }, { type: "range" }, functions.',
    },
    { name: 'editorAttrs, fieldClass', text: 'Attributes of the input; a class of the field.' },
    {
      name: 'addLinkButtons, filteredButtons',
      text: 'RichText: offers links; leaves tools out, such as "media".',
    },
    { name: 'defaultValue', text: 'The value where there is none.' },
  ],
  events: [{ name: 'change, focus, blur', text: 'The editor.' }],
  methods: [
    { name: 'getValue(), setValue(value)', text: 'The value, in the form in which models hold it.' },
    { name: 'setDisabled(disabled), focus(), blur()', text: 'As with any input.' },
  ],
} satisfies WidgetDoc;
