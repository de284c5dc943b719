/*
 * Describes the group of toggle buttons for the widget docs as one object, checked against
 * WidgetDoc without giving up its own narrower type.
 */
import type { WidgetDoc } from '@/ui/core/widget-doc';
import ToggleButtonGroup from './ToggleButtonGroup.view';

export default {
  name: 'Toggle buttons',
  set: 'Material look',
  text: 'A choice between a few ways to see the same thing. For more than four take a menu.',
  examples: [
    {
      title: 'One of two',
      // A function, so each call builds a fresh group; 'list' is a key of `items`, not a label.
      view: () =>
        new ToggleButtonGroup({
          items: { list: { label: 'List' }, map: { label: 'Map' } },
          selectedItems: ['list'],
        }),
    },
  ],
  options: [
    { name: 'items', text: 'The buttons by their keys: label, or icon and tooltip.' },
    { name: 'selectedItems', text: 'The key selected at first, in a list.' },
    { name: 'size', text: 'A size of Button, for all of them.' },
    {
      name: 'onStateChange',
      text: 'Called with { oldState, newState }, whose only key is the selected one.',
    },
  ],
} satisfies WidgetDoc;
