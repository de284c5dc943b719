/*
 * Describes the tooltip on demand for the widget documentation, with a live example: a view whose
 * button creates the tooltip when pressed.
 */
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import tooltip from './tooltip';

class Source extends View {
  behaviors() {
    return { AutoInstanciateUi };
  }
  template() {
    return html`<button mdc-button on-click="onExplain">Why is it paused?</button>`;
  }
  /**
   * `currentTarget` is the element that the handler is bound to; `target` could be something
   * inside the button, and the tooltip would then stand beside that.
   */
  onExplain(_button: View, { currentTarget }: MouseEvent) {
    tooltip.create({ message: 'The source has been silent for 30 days.', target: currentTarget as Element });
  }
}

export default {
  name: 'Tooltip on demand',
  set: 'Services',
  text: 'Shows a tooltip for any element at the moment it is needed. Buttons and icons have tooltips of their own.',
  examples: [{ title: 'After a press', view: () => new Source() }],
  options: [
    { name: 'message', text: 'The text.' },
    { name: 'target', text: 'The element beside which it stands.' },
  ],
  methods: [{ name: 'tooltip.create(options)', text: 'Shows it.' }],
} satisfies WidgetDoc;
