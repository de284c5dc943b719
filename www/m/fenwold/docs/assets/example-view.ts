/*
 * Turns a widget's example into a view: one with markup is wrapped in a view that shows it, any
 * other builds its own.
 */
import type { Html } from '@/lib/html';
import { View, type AnyView } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import type { WidgetExample } from '@/ui/core/widget-doc';

/** Markup in which attributes make widgets. */
class MarkupView extends View<{ markup: Html }> {
  className() {
    return 'doc-markup';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return this.options.markup;
  }
}

/**
 * The key decides, not its value, so an example with empty markup still becomes a MarkupView.
 */
export const createExample = (example: WidgetExample): AnyView =>
  'markup' in example ? new MarkupView({ markup: example.markup }) : example.view();
