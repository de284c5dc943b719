/*
 * Describes HeaderPanel as data for the widget documentation, with one example that builds a
 * filled panel on demand.
 */
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import HeaderPanel from './HeaderPanel.view';

export default {
  name: 'Header panel',
  set: 'Material look',
  text: 'A panel with a heading. Fill its regions header and content with any views.',
  examples: [
    {
      title: 'Filled',
      view: () => {
        const panel = new HeaderPanel();
        // The regions' elements come from the panel's template, so they are filled once it is
        // drawn; each drawing makes new views.
        panel.on('render', () => {
          panel.showChildView('header', new View({ template: () => html`Sources` }));
          panel.showChildView('content', new View({ template: () => html`24 sources, 3 of them paused.` }));
        });
        return panel;
      },
    },
  ],
} satisfies WidgetDoc;
