/*
 * Describes one source to the client, with figures counted from its index, and draws the dialog
 * that asks for the selector of its comments. `getSourceInfo` fetches the index entries once and
 * derives the figures from that list, so they agree with one another. The dialog reads nothing of
 * the source and depends on the user's language alone.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { serverOf, sourceTypes } from '../../data/sources';
import { dayOf } from '../../data/widget-contents';
import { commentsOf, indexOf, keptOf } from '../../sources/source-index';
import { textField } from '../pieces/form';

export default {
  getSourceInfo(call) {
    const { id, name, description, url, mode, serverId } = call.find('sources', call.asked.text('source_id'));
    const index = indexOf(call, [id]);
    const type = sourceTypes[mode]?.label;
    // The first entry serves as the latest document, so this relies on the order in which
    // `indexOf` returns them. With an empty index the figures are left out altogether instead of
    // showing zeros.
    const figures = index[0]
      ? ([
          [words('Documents to read', 'Documents à lire'), index.length],
          [words('Kept', 'Capitalisés'), index.filter(keptOf).length],
          [
            words('Discussions', 'Discussions'),
            index.filter((entry) => commentsOf(call, entry).length > 0).length,
          ],
          [words('Latest document', 'Dernier document'), dayOf(index[0].document.timestamp, call.language)],
        ] as const)
      : [];
    // The captions in the user's language are the keys, so two captions with the same wording
    // would merge into one. A mode without a known type is shown as it is stored.
    const tags = {
      [call.say(words('Type', 'Type'))]: type ? call.say(type) : mode,
      [call.say(words('Server', 'Serveur'))]: serverOf(serverId)?.name,
      ...Object.fromEntries(figures.map(([caption, value]) => [call.say(caption), value])),
    };
    // A blank description gives way to the address.
    return { YUIParam: { name, description: html`${description || url}`, mode, tags } };
  },

  ask_descriptor_message: (call) => ({
    YUIParam: { modal: true, width: 480 },
    html: html`<div class="classic-prose">
      <p>
        ${call.say(
          words(
            'The document is captured. To follow its comments, the platform must know where they stand in the pages of this site.',
            'Le document est capitalisé. Pour suivre ses commentaires, la plateforme doit savoir où ils se trouvent dans les pages de ce site.',
          ),
        )}
      </p>
      ${textField({
        name: 'bm_descriptor_helper',
        label: call.say(words('Selector of a comment', 'Sélecteur d’un commentaire')),
        hint: call.say(words('For example: #comments article', 'Par exemple : #comments article')),
      })}
    </div>`,
  }),
} satisfies ClassicModule;
