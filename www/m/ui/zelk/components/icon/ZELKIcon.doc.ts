/*
 * Exports the WidgetDoc record of the icon, with examples written as markup: an element with
 * zelk-icon becomes the widget, and its name picks the glyph's class, so that "calendar" gives
 * icon-calendar.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

/**
 * Neither example has on-click, so both icons stay out of the tab order.
 */
export default {
  name: 'Icon',
  set: 'In-house',
  text: 'An icon in the size and colour of the text around it. One that only decorates needs no widget: write its class.',
  examples: [
    {
      title: 'Beside a text',
      markup: html`<p><i zelk-icon name="calendar"></i> Every Monday</p>
        <p class="text-primary"><i zelk-icon name="users"></i> Shared with your team</p>`,
    },
  ],
  attributes: [
    { name: 'name', text: 'The name of the glyph.' },
    { name: 'on-click', text: 'Makes it a button; give it an aria-label.' },
  ],
  options: [{ name: 'disable', text: 'Set with setProp: presses are not told any more.' }],
  events: [{ name: 'click, mouseover, mouseout, focus, blur, keyup', text: 'The DOM event and the icon.' }],
} satisfies WidgetDoc;
