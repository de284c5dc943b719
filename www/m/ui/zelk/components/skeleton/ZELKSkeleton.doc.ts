/*
 * Describes the skeleton as plain data: the samples imitate a document row, a set of widgets and a
 * picture, and the lists name the accepted attributes. Types are written with the exact capitals
 * that the widget compares, as in "Btn" beside "text"; an unknown one falls back to a rectangle.
 * The picture gives no type and so relies on that same default. Its bordered attribute has a value
 * because a bare one would count as unset.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

export default {
  name: 'Skeleton',
  set: 'In-house',
  text: 'The shape of what is being loaded, so that nothing jumps when it comes.',
  examples: [
    {
      title: 'A document',
      markup: html`<div class="row no-wrap items-center" style="gap: 12px; max-width: 28rem">
        <div zelk-skeleton type="Avatar"></div>
        <div class="col">
          <div zelk-skeleton type="text"></div>
          <div zelk-skeleton type="text" width="60%"></div>
        </div>
      </div>`,
    },
    {
      title: 'Widgets',
      markup: html`<div class="row items-center" style="gap: 12px">
        <div zelk-skeleton type="Btn"></div>
        <div zelk-skeleton type="Chip"></div>
        <div zelk-skeleton type="Checkbox"></div>
        <div zelk-skeleton type="Toggle"></div>
        <div zelk-skeleton type="Slider" width="120px"></div>
      </div>`,
    },
    {
      title: 'A picture, breathing',
      markup: html`<div zelk-skeleton animation="fade" width="200px" height="110px" bordered="true"></div>`,
    },
  ],
  attributes: [
    {
      name: 'type',
      text: 'text, rect, circle, Btn, Badge, Chip, Toolbar, Checkbox, Radio, Toggle, Slider, Range, Input or Avatar.',
    },
    { name: 'animation', text: 'wave, pulse, pulse-x, pulse-y, fade, blink or none.' },
    { name: 'size, width, height', text: 'CSS lengths.' },
    { name: 'square, bordered', text: 'Sharp corners, a line around; they need a value.' },
  ],
} satisfies WidgetDoc;
