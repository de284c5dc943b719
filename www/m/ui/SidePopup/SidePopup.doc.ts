/*
 * Presents the side pop-up through a button that opens a small sample view at the right edge, and
 * lists the width option and the method that opens it.
 */
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import RaisedButton from '@/ui/Button/RaisedButton.view';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import SidePopupModule from './SidePopup.module';

class CompanyView extends View {
  attributes() {
    return { style: 'padding: var(--s5)' };
  }

  template() {
    return html`<h2>Novalis Energy</h2>
      <p>Makes cells for trucks. 1,200 people, three plants.</p>`;
  }
}

export default {
  name: 'Side pop-up',
  set: 'Services',
  text: 'Shows a view at the right edge, beside what it belongs to. It goes by itself when the user turns to the page.',
  examples: [
    {
      title: 'A view beside the page',
      view: () =>
        new RaisedButton({
          label: 'Open',
          // Each press makes a new view, because closing the pop-up destroys the one it showed,
          // and a destroyed view can't be shown again.
          onClick: () => new SidePopupModule().openView(new CompanyView()),
        }),
    },
  ],
  options: [{ name: 'width', text: 'A CSS width; 40% when none is given.' }],
  methods: [{ name: 'openView(view, options)', text: 'Answers what can dismiss it.' }],
} satisfies WidgetDoc;
