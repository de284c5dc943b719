/*
 * Exports the WidgetDoc record of the list item, with examples written as markup. A row has no
 * layout of its own: the o-item__section classes in its content put icons and counts at the sides
 * and the text in the middle. The chosen row is marked by the plain class zelk-item--active, since
 * the widget has no prop for it.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

/**
 * The child with zelk-tooltip doesn't stay in the row's text: the row takes it out as it renders
 * and shows it when the mouse enters.
 */
export default {
  name: 'List item',
  set: 'In-house',
  text: 'A row of a list or menu, laid out by its template.',
  examples: [
    {
      title: 'To press, one of them chosen',
      markup: html`<div zelk-item clickable>
          <i class="o-item__section o-item__section--side icon-home"></i>
          <div class="o-item__section o-item__section--main">Overview</div>
        </div>
        <div zelk-item clickable class="zelk-item--active">
          <i class="o-item__section o-item__section--side icon-newspaper"></i>
          <div class="o-item__section o-item__section--main">News</div>
          <div class="o-item__section o-item__section--side">12</div>
        </div>`,
    },
    {
      title: 'Dense, with a tooltip',
      markup: html`<div zelk-item clickable dense>
        Market studies
        <div zelk-tooltip>Studies of the last two years</div>
      </div>`,
    },
  ],
  attributes: [
    { name: 'clickable', text: 'Can be pressed, by keyboard too.' },
    { name: 'dense', text: 'Lower.' },
    { name: 'zelk-tooltip', text: 'On a child: the tooltip, with its markup.' },
  ],
  events: [{ name: 'click', text: 'The DOM event.' }],
  methods: [{ name: 'setTooltip(element)', text: 'Replaces the tooltip; $tooltip is the template’s own.' }],
} satisfies WidgetDoc;
