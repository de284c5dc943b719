/*
 * Describes both ways to get a chip: `Chip` and `ChipList`, created by code, and the behaviours,
 * which work on an element or view. The examples by code are functions that build views, the one
 * for templates is markup, and the texts name the class to which each option, event or method
 * belongs.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import Chip from './Chip.view';
import ChipList from './ChipList.view';

export default {
  name: 'Chip',
  set: 'Material look',
  text: 'Small labelled things: sections, hashtags, recipients. Code creates a Chip, templates write md-chip, and a view becomes one by the behaviours MdChip and MdChipList.',
  examples: [
    {
      title: 'By code',
      // A function, so every call builds new chips. That matters because a chip deleted in the
      // example is destroyed and can't be shown again.
      view: () => {
        const chips = ['Batteries', 'Rare earths', 'Charging stations'].map((label) => {
          // The callback may name `chip` before the assignment is complete, since it runs only on
          // a press.
          const chip = new Chip({ label, onRequestDelete: () => chip.destroy() });
          return chip;
        });
        // Gives four chips, of which three can be deleted: the first has no `onRequestDelete` and
        // so no icon.
        return new ChipList({ children: [new Chip({ label: 'Energy', tooltip: 'A section' }), ...chips] });
      },
    },
    { title: 'Dense', view: () => new Chip({ label: 'Energy', dense: true }) },
    {
      title: 'In a template',
      markup: html`<span md-chip>Energy</span> <span md-chip md-chip-selected>Mobility</span>`,
    },
  ],
  attributes: [
    { name: 'md-chip', text: 'Makes a chip of the element.' },
    { name: 'md-chip-selected', text: 'The chip is chosen.' },
    { name: 'md-chip-label', text: 'On an element inside: the text, when there is more than that.' },
  ],
  options: [
    { name: 'label, tooltip, dense', text: 'Chip: what it shows, and whether it is low.' },
    {
      name: 'onRequestDelete',
      text: 'Chip: called with the DOM event; the delete icon shows while it is set.',
    },
    { name: 'children', text: 'ChipList: the chips.' },
    { name: 'removable, selected', text: 'MdChip: options of the behaviour.' },
  ],
  events: [
    { name: 'click', text: 'MdChip: the behaviour, the DOM event and the model.' },
    {
      name: 'remove',
      text: 'MdChip: the view and the DOM event. Stop the event, and no click follows.',
    },
  ],
  methods: [
    { name: 'setLabel, setDense, setOnRequestDelete', text: 'Chip: one for each option.' },
    { name: 'addChild(chip)', text: 'ChipList: adds one at the end.' },
    { name: 'matChip.set("selected", flag)', text: 'MdChip: chooses it, or no longer.' },
  ],
} satisfies WidgetDoc;
