/*
 * Pairs a sample card with the data that describes the widget. The example is a function that
 * makes a new view, not bare markup, because a card gets its content from the template of a
 * subclass.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import MDCCard from './mdc-card.view';

/**
 * The row of actions lies outside the primary action, so a press on Download isn't reported as one
 * on the card's main part.
 */
class MediaCard extends MDCCard {
  template() {
    return html`<div class="mdc-card__primary-action">
        <b>Quarterly report</b>
        <p>PDF, 2.4 MB</p>
      </div>
      <div class="mdc-card__actions"><button class="mdc-button">Download</button></div>`;
  }
}

export default {
  name: 'Card',
  set: 'Material',
  text: 'Holds what belongs to one thing. Extend MDCCard with a template of your own.',
  examples: [{ title: 'With a part to press', view: () => new MediaCard() }],
  attributes: [
    { name: 'mdc-card__primary-action', text: 'Class of the part that opens the thing.' },
    { name: 'mdc-card__actions', text: 'Class of a row of commands.' },
  ],
  events: [
    {
      name: 'strings.PRIMARY_INTERACTION_EVENT',
      text: 'That part was pressed. It doesn’t bubble, so that cards may stand in cards.',
    },
  ],
} satisfies WidgetDoc;
