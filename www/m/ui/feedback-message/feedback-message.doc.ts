/*
 * Describes the message widget for the documentation site, with both kinds side by side in one
 * live example. `satisfies` checks the entry against `WidgetDoc` and still keeps the exact type of
 * what is written here.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';

export default {
  name: 'Feedback message',
  set: 'Material look',
  text: 'Says in place how something ended. For what happens in passing take a snack bar.',
  examples: [
    {
      title: 'Kinds',
      markup: html`<p md-feedback-message>Your contribution was sent.</p>
        <p md-feedback-message feedback-type="error">Your contribution couldn’t be sent.</p>`,
    },
  ],
  attributes: [
    {
      name: 'feedback-type',
      text: 'success, unless something else is given. Only success has an icon of its own.',
    },
    { name: 'md-feedback-message-icon', text: 'On an element inside: the icon, in place of the usual one.' },
  ],
} satisfies WidgetDoc;
