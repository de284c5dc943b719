/*
 * Answers folder requests from a fixed tree and notes a job when documents are pushed. Folders
 * come one level at a time: the client goes deeper by sending back a `ServerRelativeUrl` that it
 * was given.
 */
import { badRequest } from '../core/refusal';
import { routes } from '../core/resource';
import { words } from '../core/words';
import { noteJob } from '../domain/jobs';

const FOLDERS: Record<string, string[]> = {
  '/sites/watch': ['Archive', 'Energy', 'Health', 'Weekly review'],
  '/sites/watch/Energy': ['Hydrogen', 'Solar'],
  '/sites/watch/Archive': ['2024', '2025'],
};

/** A SharePoint server with a few folders. */
export default routes({
  'GET /sharepoint/getFolders'({ query }) {
    // No path means the top folder; an unknown one gives an empty list, not an error.
    const parent = query.text('ServerRelativeUrl') || '/sites/watch';
    return {
      value: (FOLDERS[parent] ?? []).map((name) => {
        // `Energy` under `/sites/watch` becomes `/sites/watch/Energy`, a key with two entries, so
        // `ItemCount` is 2; `Health` has no key and counts 0.
        const path = `${parent}/${name}`;
        return { ServerRelativeUrl: path, Name: name, ItemCount: FOLDERS[path]?.length ?? 0 };
      }),
    };
  },
  'GET /sharepoint/pushFiles'(call) {
    call.need('editor');
    const { query } = call;
    if (!query.text('f_docs') || !query.text('ids')) {
      throw badRequest(words('Nothing was chosen.', 'Rien n’a été choisi.'));
    }
    noteJob(call, words('Documents sent to SharePoint', 'Envoi de documents vers SharePoint'));
    return { status: 'started' };
  },
});
