/*
 * Describes the line clamp as a `WidgetDoc`: its texts, its option and an example that is built on
 * demand.
 */
import { h } from 'vue';
import ComponentView from '@/lib/component-view';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import LineClamp from './LineClamp.vue';

const text =
  'Two new plants will double the output of cells within three years, the maker says; suppliers are less sure. ' +
  'Permits are late, and half of the machines have yet to be ordered.';

export default {
  name: 'Line clamp',
  set: 'In-house',
  text: 'A component that cuts its content after a number of lines.',
  examples: [
    {
      title: 'Two lines',
      // The text is the component's default slot, so a small wrapper with a render function has to
      // pass it on.
      view: () =>
        new ComponentView({ component: { render: () => h(LineClamp, { lines: 2 }, () => text) }, props: {} }),
    },
  ],
  options: [{ name: 'lines', text: 'Without it, or with 0, nothing is cut.' }],
} satisfies WidgetDoc;
