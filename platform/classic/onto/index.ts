/*
 * Shows the administration page for entities and answers the commands about its index. The page is
 * an empty container that a client view replaces; the commands require the admin right, and two of
 * them do nothing beyond that check.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { js, script } from '../pieces/script';
import { linkToOntology } from './classes';

/** The upkeep of the knowledge base. The stand-in has no index beside its tables, so that is always up to date. */
export default {
  page(call) {
    // `target` must match the id of the container in the markup below, where the view is put in
    // its place.
    const view = {
      target: '#entity_admin',
      where: 'replace',
      regionId: 'entity_admin',
      module: 'corvex',
      viewPath: 'entity/entity-admin/entity-admin-page.view',
    };
    return {
      right: html`<div class="onto-link">${linkToOntology(call)}</div>
        <div id="entity_admin"></div>
        ${script(js`ViewBridge.createView(${view});`)}`,
    };
  },

  a_onto_reindex_confirm(call) {
    call.need('admin');
    return {};
  },

  a_deploy_foxx_qiventities(call) {
    call.need('admin');
    return {};
  },

  a_status_index(call) {
    call.need('admin');
    // The numbers are counted in the tables at each request, so the sentence follows any change to
    // the entries at once.
    const [entities, relations] = [
      call.table('entities').all().length,
      call.table('entity-relations').all().length,
    ];
    const state = words(
      `The index is up to date: it holds ${entities} entities and ${relations} relations.`,
      `L’index est à jour : il contient ${entities} entités et ${relations} relations.`,
    );
    return { html: html`<p>${call.say(state)}</p>` };
  },
} satisfies ClassicModule;
