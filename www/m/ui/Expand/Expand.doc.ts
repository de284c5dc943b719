/*
 * Describes Expand as plain data for the widget documentation; `satisfies` checks it against
 * WidgetDoc. The examples are functions, so a section is built only when one is called, and every
 * call gives a new one.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import Form from '@/ui/form/form.view';
import Expand from './Expand.view';

export default {
  name: 'Expand',
  set: 'Material look',
  text: 'A section that opens under its title, for what few users need.',
  examples: [
    {
      title: 'With markup',
      // Starting open doesn't trigger "toggle", because the section compares with its initial
      // state.
      view: () =>
        new Expand({ title: 'How sources are visited', content: html`<p>Once a day.</p>`, opened: true }),
    },
    {
      title: 'With a view',
      // A view goes into the content region instead of being drawn as markup.
      view: () => new Expand({ title: 'Further settings', content: new Form({ schema: { comment: {} } }) }),
    },
  ],
  options: [
    { name: 'title, content', text: 'Markup; the content can be a view, too.' },
    { name: 'opened', text: 'Whether it is open at the start.' },
    { name: 'parent', text: 'What scrolls around it: a section that opens comes into sight there.' },
  ],
  events: [{ name: 'toggle', text: 'Whether it is open now.' }],
  methods: [
    { name: 'isOpen(), toggle(isOpen)', text: 'Its state.' },
    { name: 'openIconName, closeIconName', text: 'Members: its glyphs, to be set before it is drawn.' },
  ],
} satisfies WidgetDoc;
