/*
 * Describes both kinds of icon as data for the widget documentation: elements marked with md-icon,
 * and FontIcon for code. They treat `color` differently, which is why it is listed twice: the
 * attribute becomes a class such as mat-primary, while the option is written into the element's
 * style and so takes any CSS colour.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import RichTooltip from '@/ui/Tooltip/RichTooltip.view';
import FontIcon from './FontIcon.view';

export default {
  name: 'Icon',
  set: 'Material look',
  text: 'A glyph, as large as the text around it and in its colour. In templates write md-icon, in code FontIcon.',
  examples: [
    {
      title: 'In a template',
      markup: html`<span md-icon>search</span>
        <span md-icon color="primary">pencil</span>
        <span md-icon color="accent">bell</span>
        <span md-icon color="warn">trash</span>`,
    },
    { title: 'By code', view: () => new FontIcon({ iconName: 'attention', styleType: 'alert' }) },
    {
      title: 'With a tooltip',
      // Drawing the icon shows the tooltip inside it and takes its text as the accessible name,
      // here "Read and approved".
      view: () =>
        new FontIcon({
          iconName: 'check-circle',
          styleType: 'success',
          tooltip: new RichTooltip({ position: 'right', primaryHtml: 'Read and approved' }),
        }),
    },
  ],
  attributes: [
    { name: 'md-icon', text: 'Makes an icon of the element; its text is the glyph’s name.' },
    { name: 'color', text: 'primary, accent or warn.' },
  ],
  options: [
    { name: 'iconName', text: 'The glyph’s name; required.' },
    { name: 'styleType', text: 'primary, secondary, danger, success or alert.' },
    { name: 'color', text: 'Any CSS colour, where no style type fits.' },
    { name: 'tooltip', text: 'A RichTooltip. It names the icon, which the keyboard reaches then.' },
  ],
  methods: [{ name: 'setIconName, setStyleType, setColor, setTooltip', text: 'One for each option.' }],
} satisfies WidgetDoc;
