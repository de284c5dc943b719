/*
 * Presents the side toolbar with three sections that differ in how they begin and whether they can
 * be closed, and lists the options of both the panel and its sections. A small helper builds each
 * section from its options and the names to list in it.
 */
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import SideToolbar from './views/SideToolbar.view';
import SideToolbarSection, { type SideToolbarSectionOptions } from './views/SideToolbarSection.view';

/**
 * The content view is set after the spread, so it wins over a childView in the options.
 */
const section = (options: SideToolbarSectionOptions, ...names: string[]) =>
  new SideToolbarSection({
    ...options,
    childView: new View({
      template: () => html`${names.map((name) => html`<div class="listItem">${name}</div>`)}`,
    }),
  });

class Example extends SideToolbar {
  attributes() {
    return { style: 'max-width: 16rem' };
  }
}

export default {
  name: 'Side toolbar',
  set: 'Material look',
  text: 'A panel beside a list with what filters it, in sections.',
  examples: [
    {
      title: 'Sections, some of which open and close',
      // The first section has no title and so no header, and is open from the start. "Groups"
      // begins open and can be closed; "Archive" gives no show, so it begins closed, with an angle
      // for its icon.
      view: () =>
        new Example({
          title: 'Address book',
          children: [
            section({ show: true }, 'All contacts'),
            section({ title: 'Groups', expandable: true, show: true }, 'Energy team', 'Board'),
            section({ title: 'Archive', expandable: true, iconType: 'angle' }, 'Former partners'),
          ],
        }),
    },
  ],
  options: [
    { name: 'title, children', text: 'The title and the sections.' },
    { name: 'colorStyle, hasDepth', text: '"transparent" has no ground of its own; false casts no shadow.' },
    { name: 'Section: title, childView', text: 'Without a title, a section has no header.' },
    { name: 'Section: expandable, show', text: 'Whether it opens and closes, and how it begins.' },
    {
      name: 'Section: onTitleClick',
      text: 'What a press on the title does, in place of opening the section.',
    },
    { name: 'Section: headerTemplate, data', text: 'Another markup for the header, and what it shows.' },
  ],
  events: [{ name: 'child:select', text: 'Passed on from what a section shows.' }],
  methods: [{ name: 'addChild(section), setTitle(text)', text: 'Change the panel.' }],
} satisfies WidgetDoc;
