/*
 * Renders a small page of its own with a form that recommends one document by e-mail. The same
 * handler serves the first opening and the posted form, which comes back to it with the document's
 * id and language in hidden fields. After a post with well-formed addresses a confirmation takes
 * the place of the form; otherwise the form returns with what was typed.
 */
import { html } from '../../core/html';
import { STYLES_PATH } from '../../core/web';
import { words } from '../../core/words';
import { textIn } from '../../domain/documents';
import type { ClassicModule } from '../../core/classic-module';
import { hiddenFields, textArea, textField } from '../pieces/form';
import { about, typed } from './document-access';

const ADDRESSES = /^\s*[^@\s,;]+@[^@\s,;]+(\s*[,;]\s*[^@\s,;]+@[^@\s,;]+)*\s*$/;

export default {
  /** A window in which a document is recommended by e-mail; none is really sent. */
  page: about((document, call) => {
    const { asked } = call;
    // An empty lg is passed on as it is; the title below then falls back to the document's own
    // language.
    const [to, message, lg] = [typed(call, 'to'), typed(call, 'message'), asked.text('lg')];
    const isPosted = call.request.method === 'POST';
    const heading = call.say(words('Recommend by e-mail', 'Recommander par e-mail'));
    const hint = call.say(
      words('E-mail addresses, with commas between them', 'Adresses e-mail, séparées par des virgules'),
    );
    // The alert is built on every post, yet it is seen only when the addresses fail, because the
    // form is left out otherwise.
    const form = html`<form method="post" action="mod.php">
      ${hiddenFields({ mod: 'diff', section: 'send_mail', id_art: document.id, lg })}
      ${isPosted && html`<p role="alert" class="text-negative">${call.say(words('Check the addresses.', 'Vérifiez les adresses.'))}</p>`}
      ${textField({ name: 'to', label: call.say(words('To', 'À')), value: to, required: true, hint })}
      ${textArea({ name: 'message', label: call.say(words('Message', 'Message')), value: message })}
      <button class="mdc-button mdc-button--unelevated">${call.say(words('Send', 'Envoyer'))}</button>
    </form>`;
    const sent = html`<p role="status">
      ${call.say(words('It has been sent to', 'Il a été envoyé à'))} ${to}.
    </p>`;
    return {
      fragment: html`<!doctype html>
        <html lang="${call.language}">
          <meta name="viewport" content="width=device-width" />
          <title>${heading}</title>
          <link rel="stylesheet" href="/${STYLES_PATH}?o=portal_korvane" />
          <main style="display: grid; gap: 1rem; max-width: 36rem; margin: 2rem auto; padding: 0 1rem">
            <h1>${heading}</h1>
            <p>${textIn(document, lg || document.lang, call).title}</p>
            ${isPosted && ADDRESSES.test(to) ? sent : form}
          </main>
        </html>`,
    };
  }),
} satisfies ClassicModule;
