/*
 * Serves the skins that newsletters can take their design from. `mayChangeDesign` decides both
 * about writing and about the permissions shown, so the client offers what the server will accept.
 */
import { json, text } from '../core/fields';
import { resource } from '../core/resource';
import { skins, type Skin } from '../data/newsletters';
import { mayChangeDesign } from '../newsletters/page';

declare module '../core/resource' {
  interface Resources {
    'newsletter-skins': Skin;
  }
}

export default resource('newsletter-skins', {
  type: 'NewsletterSkin',
  rows: skins,
  // Counts the newsletters that name the skin themselves; a template that uses it adds nothing.
  show: (skin, call) => ({
    affectedNewsletters: call
      .table('newsletters')
      .filter(({ presentation }) => presentation.skin_source === skin.id).length,
    permissions: { edit: mayChangeDesign(call, skin), delete: mayChangeDesign(call, skin) },
  }),
  write: mayChangeDesign,
  accepts: { name: text({ required: true }), configuration: json() },
  blank: ({ user }) => ({ name: '', configuration: {}, ownerId: user.id }),
});
