/*
 * Exports the WidgetDoc record of the cover, with a light and a dark one side by side. Both blocks
 * have the class relative-position because the cover is placed absolutely and fills the nearest
 * positioned element around it.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

/**
 * The second example sets size="28", so its spinner is smaller than the one with the default of
 * 42.
 */
export default {
  name: 'Inner loading',
  set: 'In-house',
  text: 'Covers a block whose content is being replaced. Show and hide it with the class hidden.',
  examples: [
    {
      title: 'Light and dark',
      markup: html`<div class="row" style="gap: 24px">
        <div class="relative-position" style="padding: 16px">
          <p>English 1,204, French 873</p>
          <div zelk-inner-loading><span zelk-spinner></span></div>
        </div>
        <div class="relative-position" style="padding: 16px">
          <p>English 1,204, French 873</p>
          <div zelk-inner-loading dark size="28"><span zelk-spinner></span></div>
        </div>
      </div>`,
    },
  ],
  attributes: [
    { name: 'size', text: 'The size of the spinner inside: 42 pixels.' },
    { name: 'dark', text: 'For pictures and videos.' },
  ],
} satisfies WidgetDoc;
