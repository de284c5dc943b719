/*
 * Serves the templates of newsletters and what their editor needs: previews, the tools that have
 * an effect, copies and variants of the parts. Previews and test mails work on a draft, which lays
 * the values of the body over a saved or blank template and stores nothing. Newsletters name their
 * template, so its use is counted from their side, and they fall back to the default when it is
 * removed.
 */
import type { Call } from '../core/call';
import { json, listOf, one, readId, text, type Field } from '../core/fields';
import { asText } from '../core/form';
import { resource } from '../core/resource';
import { words } from '../core/words';
import { blankTemplate, DEFAULT_TEMPLATE, templates, type Template } from '../data/newsletters';
import { needAddress } from '../domain/recipients';
import { EDITOR_FIELDS, EDITOR_SECTIONS } from '../newsletters/look';
import { mayChangeDesign, templatePage } from '../newsletters/page';

declare module '../core/resource' {
  interface Resources {
    'newsletter-templates': Template;
  }
}

const name = 'newsletter-templates';

/** The editor writes "none" as the number 0. */
const optional =
  (field: Field<string | null>): Field<string | null> =>
  (value, data) =>
    value ? field(value, data) : null;

/** What decides how a template looks. */
const LOOK = {
  font: optional(readId),
  skin: optional(one('newsletter-skins')),
  layout: json<object>(),
  inlineChanges: json<object>(),
  sourceCode: text({ max: 200_000 }),
};

/**
 * The reference is compared as text, since ids are strings.
 */
const usersOf = ({ id }: Template, { table }: Call) =>
  table('newsletters').filter(({ presentation }) => asText(presentation.template_source) === id);

/** The template that the body describes: a saved one with its changes, or one that doesn't exist yet. */
function draftOf(call: Call): Template {
  call.need('editor');
  const { body, data } = call;
  // The empty id marks a template that isn't saved.
  const saved = body.id ? call.find(name, readId(body.id)) : { ...blankTemplate(), id: '' };
  // Only members that the body names are read, so the others keep their saved value. A body with
  // `font` 0 and no `skin` clears the font and leaves the skin alone.
  const changes = Object.entries(LOOK)
    .filter(([member]) => member in body)
    .map(([member, read]) => [member, read(body[member], data)] as const);
  // Spreading makes a new object, so the stored row stays as it is.
  return { ...saved, ...Object.fromEntries(changes), name: asText(body.name) };
}

/** The editor's tools that would change anything: those whose key the source names. */
function availableTools({ sourceCode }: Template): object {
  const sections = Object.entries(EDITOR_SECTIONS).map(([section, part]) => {
    // Bold and italic share one key in the source: a property "title_bold" is looked for as
    // "title_style". A source with that key therefore offers both tools, if the editor has both
    // fields.
    const types = Object.entries(EDITOR_FIELDS)
      .map(([field, property]) => [field, property.replace(/bold|italic/, 'style')] as const)
      .filter(([, property]) => sourceCode.includes(`{skin_configuration.skin_${part}_${property}}`))
      .map(([field]) => field);
    // A picture has no skin key: its tool depends on the source holding "{header}" or "{footer}"
    // itself.
    if (['header', 'footer'].includes(section) && sourceCode.includes(`{${section}}`)) types.push('image');
    return [section, { types }] as const;
  });
  // Sections without a single tool are left out rather than shown empty.
  return Object.fromEntries(sections.filter(([, { types }]) => types.length > 0));
}

export default resource(name, {
  type: 'NewsletterTemplate',
  rows: templates,
  relations: { skin: 'newsletter-skins' },
  // A template without an owner is shown as its own origin. The source code is only sent on
  // request.
  show: (template, call) => ({
    font: template.font ? { '@id': `/rest/newsletter-fonts/${template.font}` } : undefined,
    created_from: template.ownerId === null ? template.id : template.created_from,
    isOwner: template.ownerId === call.user.id,
    usageCount: usersOf(template, call).length,
    permissions: { edit: mayChangeDesign(call, template), delete: mayChangeDesign(call, template) },
    sourceCode: call.query.flag('with_source_code') ? template.sourceCode : undefined,
  }),
  write: mayChangeDesign,
  accepts: { ...LOOK, name: text({ required: true }), created_from: text(), version: text() },
  blank: ({ user }) => ({ ...blankTemplate(), ownerId: user.id }),
  // Works because the table still holds the old name while this runs. Say 5 was made from 2 and is
  // stored as "Blue": saving "Blue" again passes, even if 2 has that name too, but "Red" is
  // refused when 8 has it. A copy that isn't stored yet has no old name, so it counts as
  // unchanged.
  check: (template, { table }) => ({
    // One that is made from another may keep its name, but not take a third one's later.
    name:
      (!template.created_from || (table(name).get(template.id)?.name ?? template.name) !== template.name) &&
      table(name)
        .all()
        .some((other) => other.id !== template.id && other.name === template.name) &&
      words('Another template has this name.', 'Un autre modèle porte ce nom.'),
  }),
  // Without this the newsletters would name a template that is gone.
  removed(template, call) {
    for (const { presentation } of usersOf(template, call)) presentation.template_source = DEFAULT_TEMPLATE;
  },
  actions: {
    'POST /preview'(call) {
      const template = draftOf(call);
      return { preview: templatePage(template, call), availableTools: availableTools(template) };
    },
    /** No mail leaves. */
    'POST /testmail'(call) {
      // The draft isn't used: this is called for what it refuses, such as somebody who isn't an
      // editor.
      draftOf(call);
      needAddress(call);
    },
    'POST /:id/duplicate'(call) {
      // A deep clone, so that the copy doesn't share its layout or inline changes with the
      // original.
      const original = structuredClone(call.find(name));
      // The first origin is passed on: if 2 was made from 1, a copy of 2 names 1 as well.
      const copy = { ...original, name: call.body.name, created_from: original.created_from || original.id };
      return call.item(name, call.create(name, copy));
    },
    /** Deletes those that the person may delete, and answers which. */
    'POST /delete'(call) {
      call.need('editor');
      // Unknown ids and templates of others are passed over instead of failing the request, so the
      // answer can be shorter than the list that was sent.
      const rows = listOf(readId)(call.body.ids, call.data)
        .flatMap((id) => call.table(name).get(id) ?? [])
        .filter((template) => mayChangeDesign(call, template));
      for (const template of rows) call.remove(name, template);
      return { ids: rows.map(({ id }) => id) };
    },
    /** The parts of the template with their variants, for the editor. */
    'GET /:id/inlines'(call) {
      // Only there to refuse an unknown id: the parts don't depend on the template.
      call.find(name);
      const parts = ['header', 'summary', 'body', 'footer'] as const;
      return Object.fromEntries(
        parts.map((part) => {
          // The name goes into a class attribute, which a quote would end, so all but letters,
          // digits, _ and - is dropped. If nothing is left, the first variant is taken, such as
          // "header-1".
          const variant = call.query.text(part).replace(/[^\w-]/g, '') || `${part}-1`;
          return [part, `<div class="newsletter-${part} ${variant}"></div>`];
        }),
      );
    },
  },
});
