/*
 * Lists the examples and the reference texts of the text field for the widget docs. Each example's
 * view function goes through one helper, which wraps the given markup in a new MDCTextField. The
 * first example leaves the input to the widget; the others write it themselves, because a value, a
 * disabled state or a refusal is set as an attribute of the input.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import MDCTextField from './mdc-text-field.view';

/**
 * Passing undefined as markup brings in the empty default, and the view then appends an input of
 * its own. The width is set on the root element, so it is there before anything is drawn.
 */
const field = (markup = html``, label?: string) => {
  const view = new MDCTextField({ template: () => markup, label });
  view.el.style.maxWidth = '20rem';
  return view;
};

export default {
  name: 'Text field',
  set: 'Material',
  text: 'An input whose label lies inside it and rises when there is a text. A screen makes it in code.',
  examples: [
    { title: 'Empty', view: () => field(undefined, 'Search in the list') },
    {
      title: 'With a text',
      view: () => field(html`<input class="mdc-text-field__input" value="Rare earths" />`, 'Subject'),
    },
    {
      title: 'With icons',
      view: () =>
        field(
          html`<i class="mdc-text-field__icon icon-search"></i>
            <input class="mdc-text-field__input" />
            <i class="mdc-text-field__icon icon-calendar"></i>`,
          'Search',
        ),
    },
    {
      title: 'Refused',
      // The input has no type="email", so it would accept "nobody@" by itself; aria-invalid alone
      // makes isValid() false here.
      view: () =>
        field(
          html`<input class="mdc-text-field__input" value="nobody@" aria-invalid="true" />`,
          'E-mail address',
        ),
    },
    {
      title: 'Disabled',
      view: () => field(html`<input class="mdc-text-field__input" value="Fixed" disabled />`, 'Name'),
    },
  ],
  attributes: [
    { name: 'aria-controls', text: 'On the input: the id of the element that explains it.' },
    {
      name: 'mdc-text-field--with-leading-icon',
      text: 'A class that puts a single icon (mdc-text-field__icon) before the text.',
    },
  ],
  options: [{ name: 'label', text: 'The text of the label.' }],
  events: [{ name: 'change', text: 'The DOM event, when the user has finished a change.' }],
  methods: [
    { name: 'getValue, setValue', text: 'The text.' },
    { name: 'setDisabled, setValid', text: 'Disable the field, or mark its text as refused.' },
    { name: 'focus, focusAndSelect', text: 'Go there: behind the text, or with all of it selected.' },
  ],
} satisfies WidgetDoc;
