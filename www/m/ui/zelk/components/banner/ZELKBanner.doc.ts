/*
 * Describes the banner as data, with an example that is built in code: the template option
 * supplies the text, which ZELKBanner wraps in its content element.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import { ZELKBanner } from './ZELKBanner';

export default {
  name: 'Banner',
  set: 'In-house',
  text: 'Something that the user should know about the page, above its content. What he just did is told by a snack bar.',
  examples: [
    {
      title: 'With a text',
      // A function, so that each call gives a fresh view.
      view: () =>
        new ZELKBanner({
          template: () =>
            html`<span><b>This page is new.</b> Add a description and a first dashboard to it.</span>`,
        }),
    },
  ],
} satisfies WidgetDoc;
