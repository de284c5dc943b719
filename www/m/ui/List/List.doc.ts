/*
 * Describes the list whose rows are made by code, as a record of examples and of words for
 * options, events and methods. Every example is a function that builds a List and its ListItem
 * rows together. Between them they show the content slots, deletion, close spacing and the journey
 * line.
 */
import { html } from '@/lib/html';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import List from './List.view';
import ListItem from './ListItem.view';

export default {
  name: 'List (code)',
  set: 'Material look',
  text: 'Rows that code creates from one record of options each. A row may bring a template of its own.',
  examples: [
    {
      title: 'Rows',
      // Rows are made inside the function because a list takes them over: a deleted row is
      // destroyed and could not serve a second list.
      view: () =>
        new List({
          children: [
            new ListItem({ primaryText: 'Battery makers', primaryAsideText: '(12)', selected: true }),
            new ListItem({
              primaryText: 'Charging networks',
              primaryBottomText: 'Updated this morning',
              leftContent: html`<i class="icon-bell-alt"></i>`,
              rightContent: html`<i class="icon-check-1"></i>`,
            }),
            new ListItem({ primaryText: 'Can be taken out', deletable: true }),
            new ListItem({ primaryText: 'Not available', clickable: false }),
          ],
        }),
    },
    {
      title: 'Condensed',
      // Only the main text differs, so three strings become three rows.
      view: () =>
        new List({
          condensed: true,
          children: ['Everywhere', 'Documents', 'Companies'].map(
            (primaryText) => new ListItem({ primaryText }),
          ),
        }),
    },
    {
      title: 'A journey',
      // Each mark takes the place of a row's left content. The color is set on one row alone, as
      // the CSS property --metroline, so it holds for Send and not for the two before it.
      view: () =>
        new List({
          children: [
            new ListItem({ primaryText: 'Collect', metroline: 'station' }),
            new ListItem({ primaryText: 'Sort', metroline: 'stop' }),
            new ListItem({ primaryText: 'Send', metroline: 'station', metrolineColor: 'var(--c2)' }),
          ],
        }),
    },
  ],
  options: [
    { name: 'children, condensed', text: 'Of the list: its rows, and whether they stand close together.' },
    { name: 'primaryText, primaryHtml', text: 'The main line, as text or as markup.' },
    { name: 'primaryAsideText, primaryBottomText', text: 'What stands beside it and below it.' },
    { name: 'leftContent, rightContent', text: 'Markup or an element, such as an icon.' },
    { name: 'metroline, metrolineColor', text: 'A mark on a line through the list: stop or station.' },
    { name: 'selected, dense', text: 'The look.' },
    { name: 'clickable, deletable', text: 'What can be done; set(name, value) changes it later.' },
    { name: 'onClick', text: 'Called with the DOM event.' },
  ],
  events: [
    { name: 'click', text: 'Of a row: the DOM event.' },
    { name: 'deleted', text: 'Of a row: itself. Its list has taken it out.' },
  ],
  methods: [
    { name: 'addChild(row), removeChild(row)', text: 'Change the list.' },
    { name: 'setSelected, setRightContent…', text: 'One for each option of a row.' },
    { name: 'setTooltip(tooltip)', text: 'Shows a RichTooltip while the pointer is there.' },
  ],
} satisfies WidgetDoc;
