/*
 * Exports one WidgetDoc record for the chip. Its examples have no markup, since the widget is made
 * in code: calling an example's view function builds a fresh ZELKChip.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import { ZELKChip, type ChipProps } from './ZELKChip';

/**
 * The spread comes last, so an example's props win over the template given here; without one of
 * its own the chip reads #energy.
 */
const chip = (props: Partial<ChipProps>) => new ZELKChip({ template: () => html`#energy`, ...props });

export default {
  name: 'Chip',
  set: 'In-house',
  text: 'The base of the system’s own chips, such as hashtags. It has no attribute: a screen extends it.',
  examples: [
    { title: 'Standard', view: () => chip({}) },
    { title: 'Removable', view: () => chip({ removable: true }) },
    { title: 'Dense, square and outlined', view: () => chip({ dense: true, square: true, outline: true }) },
  ],
  options: [
    { name: 'removable', text: 'Has an icon that takes it away.' },
    { name: 'dense, square, outline', text: 'The look.' },
  ],
  events: [{ name: 'remove', text: 'An event with the chip as view in its detail.' }],
} satisfies WidgetDoc;
