/*
 * Answers with an admin page that lists the sources read from sites by name and address, under a
 * header with an explanation and a link that opens the bookmarks in a new tab.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { label } from '../pieces/labels';
import { header } from '../pieces/page';
import { table } from '../pieces/table';

export default {
  page(call) {
    call.need('admin');
    // The mode decides, so an `rss` source is left out even if it has an address. A further mode
    // that needs descriptors has to be named here.
    const sites = call.table('sources').filter(({ mode }) => ['web', 'press', 'blog'].includes(mode));
    const bookmarks = html`<a class="mdc-button" href="/bookmarks" target="_blank"
      >${call.say(words('Get the bookmarklet', 'Obtenir le bookmarklet'))}</a
    >`;
    const about = words(
      'A descriptor tells where a site has its title, date and text. The bookmarklet makes one on the site itself.',
      'Un descripteur indique où un site place son titre, sa date et son texte. Le bookmarklet le crée sur le site même.',
    );
    return {
      right: html`${header(label(call, 'sources_section_descriptor'), call.say(about), bookmarks)}
      ${table(sites, [
        { title: label(call, 'bm_name'), cell: ({ name }) => name },
        { title: call.say(words('Site', 'Site')), cell: ({ url }) => url },
      ])}`,
    };
  },
} satisfies ClassicModule;
