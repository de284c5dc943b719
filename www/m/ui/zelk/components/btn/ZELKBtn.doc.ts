/*
 * Describes the in-house button as data, with examples in plain markup grouped by look, icons and
 * size. The round pencil button has no label, so ZELKBtn takes its accessible name from the text
 * of the tooltip inside it.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

/**
 * The rows repeat by hand what ZELKBtn.ts defines: the attributes are those in TEXTS and FLAGS,
 * besides type and zelk-tooltip, and the two rows of events match WHILE_ACTIONABLE and ALWAYS.
 * Nothing ties them together, so a new prop or event needs its row here too. The options tooltip
 * and loading stand apart because they are not read from attributes. A busy button holds back the
 * same events as a disabled one.
 */
export default {
  name: 'Button',
  set: 'In-house',
  text: 'The button with everything: icons at both sides, a busy state, a tooltip. Lists of thousands can have it.',
  examples: [
    {
      title: 'Kinds',
      markup: html`<button zelk-btn label="Standard"></button>
        <button zelk-btn flat label="Flat"></button>
        <button zelk-btn outline color="primary" label="Outline"></button>
        <button zelk-btn unelevated color="primary" label="Main action"></button>
        <button zelk-btn disable label="Disabled"></button>`,
    },
    {
      title: 'Icons',
      markup: html`<button zelk-btn flat icon="plus" label="Add"></button>
        <button zelk-btn flat icon-right="angle-down" label="More"></button>
        <button zelk-btn flat round icon="pencil"><span zelk-tooltip>Edit</span></button>
        <button zelk-btn flat stack icon="share" label="Share"></button>`,
    },
    {
      title: 'Sizes',
      markup: html`<button zelk-btn dense label="Dense"></button>
        <button zelk-btn size="sm" label="Small"></button>
        <button zelk-btn size="lg" label="Large"></button>
        <button zelk-btn rounded label="Rounded"></button>`,
    },
  ],
  attributes: [
    { name: 'label, icon, icon-right', text: 'The text, and the names of the icons beside it.' },
    { name: 'flat, outline, unelevated', text: 'The look, when it isn’t the standard one.' },
    { name: 'round, rounded, dense, stack', text: 'The shape.' },
    { name: 'color, text-color', text: 'Names of colours.' },
    { name: 'size', text: 'xs, sm, md, lg, xl or a CSS length.' },
    { name: 'no-caps, no-wrap', text: 'How the label is written.' },
    { name: 'disable', text: 'Nothing happens at a press.' },
    { name: 'type', text: 'button, unless the template says submit.' },
    { name: 'zelk-tooltip', text: 'On an element inside: the tooltip, with its markup.' },
  ],
  options: [
    { name: 'tooltip', text: 'A text.' },
    { name: 'loading', text: 'Shows that the button is busy; set it with setProp.' },
  ],
  events: [
    { name: 'click, mouseenter, mouseleave, mousedown, touchstart', text: 'The DOM event, unless disabled.' },
    { name: 'mouseup, touchend', text: 'The DOM event, always.' },
  ],
  methods: [
    { name: 'setProp(name, value)', text: 'Changes any of these after drawing.' },
    { name: 'setTooltip(element)', text: 'Replaces the tooltip.' },
  ],
} satisfies WidgetDoc;
