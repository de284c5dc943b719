/*
 * Gives the dialogs of the validation list their common parts: a select with an empty choice,
 * radio buttons, and a form about the ticked documents. The form carries the ids of its documents
 * in a hidden field, so that the request that applies the action names the same ones.
 */
import type { ClassicAnswer } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html, type HtmlValue } from '../../core/html';
import { badRequest } from '../../core/refusal';
import { words, type Words } from '../../core/words';
import { field, hiddenFields, options, type Choices } from '../pieces/form';

/* What the dialogs of the validation list share. */

/** A choice that may be left open. */
export const optionalField = (
  call: Call,
  given: Parameters<typeof field>[0],
  none: Words,
  choices: Choices,
) =>
  field(
    given,
    html`<select class="form-control" id="${given.id ?? given.name}" name="${given.name}">
      <option value="">${call.say(none)}</option>
      ${options(choices, given.value)}
    </select>`,
  );

/**
 * Each id counts once, at its first place: 7, 4, 7 gives the documents 7 and 4.
 */
export function askedDocuments(call: Call) {
  const ids = new Set(call.asked.list('f_doc'));
  // Stops here, so callers get at least one document.
  if (ids.size === 0)
    throw badRequest(words('No document is selected.', 'Aucun document n’est sélectionné.'));
  return [...ids].map((id) => call.find('capitalized-documents', id));
}

/** A dialog about the asked documents, whose form "global" names the action that applies it. */
export function actionDialog(
  call: Call,
  title: Words,
  action: string,
  content?: HtmlValue,
  documents = askedDocuments(call),
): ClassicAnswer {
  // One document is named by its title; from two on, the number is shown and the titles follow in
  // a list.
  const count = documents.length;
  const about =
    count === 1 ? documents[0]!.title : call.say(words(`${count} documents`, `${count} documents`));
  const hidden = { mod: 'diff', section: 'validate', action, f_doc: documents.map(({ id }) => id).join(',') };
  return {
    YUIParam: { title: call.say(title), width: 480 },
    html: html`<form id="global" class="desk-form" method="POST" action="mod.php">
      ${hiddenFields(hidden)}
      <p class="desk-form__about">
        <i class="icon-${count === 1 ? 'doc-text' : 'content-copy'}" aria-hidden="true"></i>${about}
      </p>
      ${
        count > 1 &&
        html`<ul class="document-titles" tabindex="0">
          ${documents.map(({ title }) => html`<li>${title}</li>`)}
        </ul>`
      }
      ${content}
    </form>`,
  };
}

/**
 * Without `chosen` no button is checked, since no value equals undefined.
 */
export const radios = (name: string, choices: Record<string, HtmlValue>, chosen?: string) =>
  Object.entries(choices).map(
    ([value, text]) =>
      html`<label class="checkbox"
        ><input
          type="radio"
          name="${name}"
          value="${value}"
          ${value === chosen && html`checked`}
        />${text}</label
      >`,
  );
