/*
 * Documents chips and their sets with three working examples and the names that a user of them
 * needs. Each example builds a set over a collection from `terms`, with a chip class whose
 * template reads the model's name. The class name given to the set decides how it answers a press.
 */
import { html } from '@/lib/html';
import { Collection, Model } from '@/lib/mvc';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import MDCChipSet from './mdc-chip-set.view';
import MDCChip from './mdc-chip.view';

type Term = Model<{ name: string }>;

/**
 * The template gives the bare name; the base class wraps it in the text element and adds the
 * checkmark.
 */
class TermChip extends MDCChip<object, Term> {
  template() {
    return html`${this.model.get('name')}`;
  }
}

/**
 * Puts the parent's template between two icons. Their classes keep them out of the wrapped text,
 * and the trailing one becomes the button for removal.
 */
class RemovableChip extends TermChip {
  template() {
    return html`<i class="mdc-chip__icon--leading icon-lightbulb"></i>${super.template()}
      <i class="mdc-chip__icon--trailing icon-cancel-circle"></i>`;
  }
}

/**
 * A function, so that each example gets a collection and models of its own.
 */
const terms = () =>
  new Collection<Term>(['Lithium', 'Cobalt', 'Recycling'].map((name) => new Model({ name })));

export default {
  name: 'Chip set',
  set: 'Material',
  text: 'Lists one chip for each model: filters, terms, entities. Extend MDCChip with a template of your own.',
  examples: [
    {
      title: 'Filters: any of them can be chosen',
      // Each press toggles its own chip, so anything from none to all three can be chosen.
      view: () =>
        new MDCChipSet({ collection: terms(), childView: TermChip, className: 'mdc-chip-set--filter' }),
    },
    {
      title: 'Choice: one in place of the others',
      // Pressing Cobalt after Lithium lets Lithium go; pressing Cobalt again leaves it chosen.
      view: () =>
        new MDCChipSet({ collection: terms(), childView: TermChip, className: 'mdc-chip-set--choice' }),
    },
    {
      title: 'With icons, the last one removes the chip',
      // With neither class, a press changes no selection. The trailing icon takes the chip's view
      // out of the set, while the collection keeps its three models.
      view: () => new MDCChipSet({ collection: terms(), childView: RemovableChip }),
    },
  ],
  attributes: [
    { name: 'zelk-chip-text', text: 'On an element of the chip’s template: its text.' },
    { name: 'mdc-chip__icon--leading, mdc-chip__icon--trailing', text: 'Classes of the icons beside it.' },
  ],
  events: [
    {
      name: 'strings.INTERACTION_EVENT',
      text: 'Pressed. Like all of them it bubbles, with { chipId, view } in its detail.',
    },
    { name: 'strings.SELECTION_EVENT', text: 'Chosen or let go, with { selected }.' },
    { name: 'strings.TRAILING_ICON_INTERACTION_EVENT', text: 'The last icon was pressed.' },
    {
      name: 'strings.REMOVAL_EVENT',
      text: 'The chip is gone from sight, with { root }. Its model is yet there.',
    },
  ],
  methods: [
    { name: 'isSelected, setSelected', text: 'Whether it is chosen.' },
    { name: 'updateText(text)', text: 'Changes the text alone.' },
    { name: 'beginExit()', text: 'Removes the chip.' },
    { name: 'setShouldRemoveOnTrailingIconClick(flag)', text: 'Whether its last icon does so, too.' },
    { name: 'selectedChips()', text: 'Of the set: those that are chosen.' },
  ],
} satisfies WidgetDoc;
