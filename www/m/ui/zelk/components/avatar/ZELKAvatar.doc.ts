/*
 * Describes the avatar as data, with examples in plain markup. What stands inside the element is
 * the avatar's content, be it initials or an icon, and square is the only attribute beside
 * zelk-avatar. The size has no attribute of its own and comes from the font size.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

export default {
  name: 'Avatar',
  set: 'In-house',
  text: 'The face or logo of someone or something: a picture, or else initials or an icon.',
  examples: [
    {
      title: 'Round and square',
      markup: html`<span zelk-avatar>MV</span>
        <span zelk-avatar square>NB</span>
        <span zelk-avatar><i class="icon-building"></i></span>`,
    },
    {
      title: 'As large as its font size',
      markup: html`<span zelk-avatar style="font-size: 24px">S</span>
        <span zelk-avatar style="font-size: 64px">L</span>`,
    },
  ],
  attributes: [{ name: 'square', text: 'For logos.' }],
} satisfies WidgetDoc;
