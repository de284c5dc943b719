/** The platform's own page at a document's lasting address, on which its texts are corrected. */
import type { Call } from './core/call';
import { html, type Html } from './core/html';
import { forbidden } from './core/refusal';
import { words } from './core/words';
import { STYLES_PATH } from './styles';
import { CONTRIBUTION_STATUS } from './contributions';

/**
 * Each name is at once a property of the document and the name of a form field, so one loop can
 * read, cut and store all three. `max` limits the textarea in the browser and is applied again
 * when the text is stored.
 */
const FIELDS = [
  { name: 'title', label: words('Title', 'Titre'), rows: 2, max: 1000 },
  { name: 'summary', label: words('Summary', 'Résumé'), rows: 8, max: 50_000 },
  { name: 'authorComment', label: words('Comment', 'Commentaire'), rows: 4, max: 5000 },
] as const;

export const portalPage = (id: string | number): string => `/m/#capitalized-documents/${id}`;

/** Editors change any document; others their own, as long as it is only proposed. */
export function editPage(call: Call, id: string): Html {
  const document = call.find('capitalized-documents', id);
  // Ownership alone isn't enough: once the status is no longer `CONTRIBUTION_STATUS`, the
  // contributor needs the editor's right like anyone else.
  const isOwn = document.user === call.user.id && document.status === CONTRIBUTION_STATUS;
  // Comes before anything is read from the form, so a refused call neither changes nor shows the
  // document.
  if (!call.may('editor') && !isOwn) throw forbidden();

  const isSent = call.request.method === 'POST';
  const isValid = call.asked.text('title').trim() !== '';
  // After a POST the form shows what was sent, not what is stored, so a text refused for its blank
  // title isn't lost.
  const valueOf = (name: (typeof FIELDS)[number]['name']) =>
    isSent ? call.asked.text(name) : document[name];
  // All fields are stored or none: a title of mere blanks leaves the summary and the comment
  // unchanged too.
  if (isSent && isValid) for (const { name, max } of FIELDS) document[name] = valueOf(name).slice(0, max);
  const outcome = isValid
    ? words('The changes are saved.', 'Les modifications sont enregistrées.')
    : words('The document needs a title.', 'Le document doit avoir un titre.');
  const heading = call.say(words('Edit the document', 'Modifier le document'));

  // Parsers drop a line break that directly follows the textarea tag. The value therefore starts
  // on a new line, and a text that begins with an empty line keeps it.
  return html`<!doctype html>
    <html lang="${call.language}">
      <meta name="viewport" content="width=device-width" />
      <title>${heading}</title>
      <link rel="stylesheet" href="/${STYLES_PATH}?o=portal_harrowby" />
      <main style="max-width: 44rem; margin: 2rem auto; padding: 0 1rem">
        <form method="post" style="display: grid; gap: 1rem">
          <h1>${heading}</h1>
          ${isSent && html`<p role="status">${call.say(outcome)}</p>`}
          ${FIELDS.map(
            ({ name, label, rows, max }) =>
              html`<div>
                <label class="control-label" for="${name}">${call.say(label)}</label>
                <textarea class="form-control" id="${name}" name="${name}" rows="${rows}" maxlength="${max}">
${valueOf(name)}</textarea>
              </div>`,
          )}
          <p>
            <button class="btn btn-raised btn-primary">${call.say(words('Save', 'Enregistrer'))}</button>
            <a class="btn" href="${portalPage(id)}">${call.say(words('Read it', 'Le lire'))}</a>
          </p>
        </form>
      </main>
    </html>`;
}
