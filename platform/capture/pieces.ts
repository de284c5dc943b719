/*
 * Draws the small pages of the bookmarklets and reads the fields that they post. A page goes
 * through smallPage, and one with a form adds the script of keepsInput to its head. That script
 * posts the form itself and puts the main element of the answer in place of the one on show, so
 * the head and its scripts stay loaded. An element of class "problem" in the answer means a
 * refusal: the input then still counts as unsaved. An answer with an error status or in JSON
 * leaves the form as it was and adds the reason on top.
 */
import type { Call } from '../core/call';
import { asText } from '../core/form';
import { html, type HtmlValue } from '../core/html';
import { page, scriptJson, STYLES_PATH } from '../core/web';
import { words } from '../core/words';

/**
 * The script and the markup rely on some of these rules. The list of a kind is hidden until its
 * radio button is chosen, which needs that button directly in a .choice and that directly in the
 * .kind. Hidden boxes are still sent when ticked, so the receiver has to go by the chosen kind.
 * The rule for aria-busy holds while a form is being sent; setting ariaBusy to null takes the
 * attribute away and ends it.
 */
const LOOK = `<style>
body { background: var(--surface); }
main, main form { display: grid; grid-template-columns: minmax(0, 1fr); gap: var(--s3); }
main { max-width: 48rem; margin: 0 auto; padding: var(--s4); overflow-wrap: anywhere; }
h1, h2, p, ul, dl, fieldset { margin: 0; } h1 { font-size: var(--font-xl); } h2 { font-size: var(--font-lg); }
fieldset { min-width: 0; padding: 0; border: 0; } legend { padding: 0; font-weight: var(--bold); }
.field { display: grid; gap: var(--s1); font-weight: var(--bold); }
.field > *, .button { box-sizing: border-box; min-height: var(--control); padding: var(--s1) var(--s3); font: inherit; font-weight: normal;
  color: var(--text); background: var(--surface); border: 1px solid var(--line-strong); border-radius: var(--r2); }
.field > textarea { font-family: var(--mono); font-size: var(--font-sm); tab-size: 4; }
.choice { display: flex; gap: var(--s2); align-items: center; min-height: 28px; } .choice input { flex: none; accent-color: var(--primary); }
.choices { max-height: 11rem; margin-left: var(--s5); overflow: auto; }
.kind:not(:has(> .choice > :checked)) .choices { display: none; }
.line { display: flex; flex-wrap: wrap; gap: var(--s2); align-items: center; }
.button { color: var(--primary); font-weight: var(--bold); text-decoration: none; cursor: pointer; }
.button--main { color: var(--on-primary); background: var(--primary); border-color: var(--primary); }
form[aria-busy] { opacity: 0.5; cursor: progress; }
.quiet { color: var(--text-2); font-size: var(--font-sm); font-weight: normal; }
.problem, .done { padding: var(--s2) var(--s3); border-radius: var(--r2); color: var(--bad); background: var(--bad-soft); }
.done { color: var(--good); background: var(--good-soft); }
dt { font-weight: var(--bold); } dd { margin: 0 0 var(--s2); }
</style>`;

/** A small page that stands by itself, in the window of a bookmarklet or in one of its own. */
export const smallPage = (language: string, title: string, body: HtmlValue, head = '') =>
  page({
    title,
    language,
    head: `<link rel="stylesheet" href="/${STYLES_PATH}?o=portal_harrowby">${LOOK}${head}`,
    body: html`<main>
      <h1>${title}</h1>
      ${body}
    </main>`.text,
  });

/** A text of the form, whole. */
export const sent = ({ body }: Call, name: string) => asText(body[name]);

/** A list of the form with its empty elements, which keep it aligned with others. */
export const sentList = ({ body }: Call, name: string) => [body[name] ?? []].flat().map(asText);

/**
 * Carries one value to the next post. A list needs one such field for each of its values, under a
 * shared name.
 */
export const hidden = (name: string, value: string) =>
  html`<input type="hidden" name="${name}" value="${value}" />`;

/**
 * Gives an absent or empty text back as it is, so callers can pass a refusal that may not exist.
 * The class is more than a look: keepsInput searches an answer for it to tell a refusal from a
 * success.
 */
export const problem = (text: string | undefined) =>
  text && html`<p class="problem" role="alert">${text}</p>`;

/**
 * The form of a page is sent behind it, so that what was typed is still there when the platform refuses it or doesn't
 * answer. Until it is taken, the browser asks before the window is closed.
 */
export const keepsInput = (call: Call) => `<script>
let isAtStake = false;
addEventListener('input', () => (isAtStake = true));
addEventListener('beforeunload', (event) => isAtStake && event.preventDefault());
addEventListener('submit', async (event) => {
  event.preventDefault();
  const form = event.target;
  const body = new URLSearchParams(new FormData(form));
  const pressed = document.activeElement;
  const refuse = (reason) => {
    const problem = Object.assign(document.createElement('p'), { className: 'problem', role: 'alert' });
    problem.textContent = reason || ${scriptJson(speaker(call)('Nothing was saved. Please try again.', 'Rien n’a été enregistré. Réessayez.'))};
    form.prepend(problem);
    problem.scrollIntoView({ block: 'nearest' });
  };
  isAtStake = form.inert = true;
  form.ariaBusy = 'true';
  form.querySelector('.problem')?.remove();
  try {
    const answer = await fetch(form.getAttribute('action'), { method: 'POST', body });
    const text = await answer.text();
    if (answer.headers.get('content-type')?.includes('json'))
      refuse(answer.status < 500 && JSON.parse(text)['hydra:description']);
    else {
      const main = new DOMParser().parseFromString(text, 'text/html').querySelector('main');
      const problem = main.querySelector('.problem');
      if (answer.ok) {
        document.querySelector('main').replaceWith(main);
        isAtStake = Boolean(problem);
        main.querySelector(problem ? 'input:not([type]), textarea' : '.button--main')?.focus();
      } else refuse(problem?.textContent);
    }
  } catch {
    refuse();
  }
  form.inert = false;
  form.ariaBusy = null;
  if (form.isConnected) pressed.focus();
});
</script>`;

/** Says a text in the person's language. */
export const speaker = (call: Call) => (en: string, fr: string) => call.say(words(en, fr));
