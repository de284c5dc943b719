/*
 * Presses a card inside and outside its main part and records which element hears the card's
 * event, the card itself or the one around it.
 */
import { expect, it } from 'vitest';
import { html } from '@/lib/html';
import MDCCard from './mdc-card.view';

it('a card tells of its main part alone, to those who listen to the card', () => {
  class Card extends MDCCard {
    template() {
      return html`<div class="mdc-card__primary-action"><b>Report</b></div>
        <i></i>`;
    }
  }
  // Drawn twice: what it completed must be complete again.
  const card = new Card().render().render();
  const heard: string[] = [];
  const around = document.createElement('div');
  around.append(card.el);
  // Both listeners write to one list, so a single comparison shows who heard the event, how often,
  // and that it didn't bubble.
  for (const [name, element] of Object.entries({ around, card: card.el })) {
    element.addEventListener(card.strings.PRIMARY_INTERACTION_EVENT, () => heard.push(name));
  }
  // Stands beside the main part, so this press must add nothing.
  card.el.querySelector('i')!.click();
  card.el.querySelector('b')!.click();
  expect(heard).toEqual(['card']);
  expect(card.el.querySelector('.mdc-card__primary-action')!.className).toContain('mdc-ripple');
});
