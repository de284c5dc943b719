import { json, one, text } from '../core/fields';
import { resource } from '../core/resource';
import { blankTemplate, templates, type Template } from '../data/newsletters';
import { mayChangeDesign } from '../newsletter-page';

declare module '../core/resource' {
  interface Resources {
    'newsletter-templates': Template;
  }
}

export default resource('newsletter-templates', {
  type: 'NewsletterTemplate',
  rows: templates,
  relations: { skin: 'newsletter-skins' },
  show: (template, call) => ({
    isOwner: template.ownerId === call.user.id,
    usageCount: call
      .table('newsletters')
      .filter(({ presentation }) => presentation.template_source === template.id).length,
    permissions: { edit: mayChangeDesign(call, template), delete: mayChangeDesign(call, template) },
    sourceCode: call.query.flag('with_source_code') ? template.sourceCode : undefined,
  }),
  write: mayChangeDesign,
  accepts: {
    name: text({ required: true }),
    font: text(),
    skin: one('newsletter-skins'),
    layout: json(),
    inlineChanges: json(),
    created_from: text(),
    version: text(),
    sourceCode: text({ max: 200_000 }),
  },
  blank: ({ user }) => ({ ...blankTemplate(), ownerId: user.id }),
  actions: {
    /** The parts of the template with their variants, for the editor. */
    'GET /:id/inlines'(call) {
      call.find('newsletter-templates');
      const parts = ['header', 'summary', 'body', 'footer'] as const;
      return Object.fromEntries(
        parts.map((part) => {
          const variant = call.query.text(part).replace(/[^\w-]/g, '') || `${part}-1`;
          return [part, `<div class="newsletter-${part} ${variant}"></div>`];
        }),
      );
    },
  },
});
