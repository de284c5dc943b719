/*
 * Serves the help texts as a tree that is written in their ids: "3-2" lies below the chapter "3".
 * Each section brings its children along, and its name and content come in one language.
 */
import type { Call } from '../core/call';
import { resource } from '../core/resource';
import { spoken } from '../core/words';
import { helpSections, type HelpSection } from '../data/help';

declare module '../core/resource' {
  interface Resources {
    'help-sections': HelpSection;
  }
}

/**
 * Cuts off the last part of the id, so "3-2-1" is below "3-2" but not below "3". Without a hyphen
 * it would cut the last character and put "12" below "1", which is why `childrenOf` asks for a
 * hyphen first.
 */
const isBelow = (parent: string, id: string) => id.slice(0, id.lastIndexOf('-')) === parent;

const childrenOf = ({ id }: HelpSection, call: Call) =>
  call
    .table('help-sections')
    .filter((section) => section.id.includes('-') && isBelow(id, section.id))
    .map((section) => call.nested('help-sections', section));

export default resource('help-sections', {
  type: 'Help',
  rows: helpSections,
  show(section, call) {
    // A `lang` in the query goes before the language of the call.
    const language = call.query.has('lang') ? spoken(call.query.text('lang').toLowerCase()) : call.language;
    const hasAccess = call.may(section.role);
    return {
      name: section.name[language],
      content: section.content[language],
      role: undefined,
      chapterId: section.id,
      hasAccess,
      disabled: !hasAccess,
      disabled_help: !hasAccess,
      children: childrenOf(section, call),
    };
  },
  // Both languages are searched, whichever is shown. Tags become spaces so that words on either
  // side of one don't run together.
  search: ({ name, content }) =>
    [name.en, name.fr, content.en, content.fr].join(' ').replace(/<[^>]*>/g, ' '),
  // The table of contents starts with the chapters, which hold everything else.
  filters: { 'include-labels': ({ id }) => !id.includes('-') },
});
