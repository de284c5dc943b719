/*
 * Presents the select with a labelled example of two choices, and lists its options, its event and
 * its methods.
 */
import type { WidgetDoc } from '@/ui/core/widget-doc';
import Select from './Select.view';

export default {
  name: 'Plain select',
  set: 'Material look',
  text: 'A choice of one value in a bar or a cell. In a form, take the editor "Select".',
  examples: [
    {
      title: 'With a label',
      // The keys of the options reach the list as strings, but the number 2 as first value makes a
      // choice of "Title" give 1, not "1".
      view: () => new Select({ label: 'Search in', selectedValue: 2, options: { 1: 'Title', 2: 'Text' } }),
    },
  ],
  options: [
    { name: 'options', text: 'The labels by their values.' },
    { name: 'selectedValue', text: 'When it is a number, the chosen values are numbers too.' },
    { name: 'label, disabled', text: 'As with any field.' },
  ],
  events: [{ name: 'change:selectedValue', text: 'Its state, a model, and the new value.' }],
  methods: [
    { name: 'getValue(), setValue(value)', text: 'The chosen value.' },
    { name: 'getMenu()', text: 'The view of the choices.' },
  ],
} satisfies WidgetDoc;
