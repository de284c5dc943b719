/* The forms in which a source is made from a data pack. Every id of such a form ends with the pack's mode. */
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { ask } from '@classic/shell/io/ask';
import { htmlLabel } from '@classic/shell/labels';
import { asHtml, createNode, showFragment } from '@classic/shell/markup/fragments';
import { loadInto, waitingMessage } from '@classic/shell/markup/waiting';
import { all, byId } from '@classic/shell/nodes';
import { removeNode, renewOwner } from '@classic/shell/owner';
import { html, noHtml, type Html } from '@/lib/html';
import { decodeText } from '@/lib/helpers-urls';

declare module '@classic/shell/io/ask' {
  interface Actions {
    /** The server words the outcome. */
    'data.check_authentification': {
      fields: { pack_source_login: string; pack_source_passwd: string; source: string };
      payload: { success?: boolean };
    };
    'data.search': { fields: { mode: string; source: string } };
  }
}

type Id = string | number;

const partOf = <E extends HTMLElement = HTMLElement>(name: string, mode: string) =>
  byId<E>(`pack_source_${name}_${mode}`);

/** Tests the login of the form's account. `source` comes URI-encoded. */
export function packsource_test_authentification(source: string, mode: string): void {
  const [login, password] = ['login', 'passwd'].map((name) => partOf<HTMLInputElement>(name, mode));
  const place = partOf('info_field', mode);
  if (!login || !password || !place) return;
  const fields = {
    pack_source_login: login.value,
    pack_source_passwd: password.value,
    source: decodeText(source),
  };
  // What the service says holds for this account alone, also when it says it late.
  const forget = () => {
    renewOwner(place);
    showFragment(place, noHtml);
  };
  // The dialog may still say that an earlier login was refused.
  const dialog = dialogManager.findDialogAncestor(place);
  if (dialog) dialog.showProblem(noHtml);
  void loadInto(place, async ({ signal }) => {
    for (const field of [login, password]) field.addEventListener('input', forget, { signal });
    showFragment(place, waitingMessage(htmlLabel('authentification_process'), true, true));
    return asHtml((await ask('data.check_authentification', fields, { signal })).html);
  });
}

/** The values of the form's fields whose names are plain words. */
function readFields(mode: string): Record<string, string> {
  const fields = all<HTMLInputElement | HTMLSelectElement>(':is(input, select)[id^="pack_source_"]');
  return Object.fromEntries(
    fields.flatMap(({ id, value }) => {
      const name = id.endsWith(`_${mode}`) ? id.slice(0, -mode.length - 1) : '';
      return /^pack_source_[a-z]+$/.test(name) ? [[name, value]] : [];
    }),
  );
}

/** Searches inside the pack's service. `source` comes URI-encoded. */
export function packsource_search(
  source: string,
  mode: string,
  page?: Id | null,
  type?: string | null,
  module?: string | null,
): void {
  const place = partOf('search_results', mode);
  if (!place) return;
  const fields = {
    mode,
    source: decodeText(source),
    ...(module && { module }),
    ...(type && { type }),
    // The server takes it so: a service's mark of a page may be a whole query.
    ...(page && { page: encodeURIComponent(page) }),
    ...readFields(mode),
  };
  place.hidden = false;
  place.style.display = 'block';
  const fit = () => dialogManager.resizeActive();
  // Whoever turns the pages goes on with the results, and not at the top of the form.
  const turnsPages = place.contains(document.activeElement);
  if (turnsPages) {
    place.tabIndex = -1;
    place.focus({ preventScroll: true });
  }
  void loadInto(place, async ({ signal }) =>
    asHtml((await ask('data.search', fields, { signal })).html),
  ).then(() => {
    fit();
    if (turnsPages && document.activeElement === place) place.querySelector('button')?.focus();
  });
  fit();
}

/** Makes a result the form's only choice; a second click takes that back. */
function toggleChoice(container: HTMLElement | null, id: string, content: Html): void {
  if (!container) return;
  const chosen = [...container.children].find((child) => child.id === id);
  const mark = (choice: string, isChosen: boolean) =>
    byId(choice.replace('selected_', ''))?.setAttribute('aria-pressed', String(isChosen));
  for (const child of container.children) mark(child.id, false);
  mark(id, !chosen);
  if (chosen) removeNode(chosen);
  else showFragment(container, createNode(html`<div id="${id}" class="pack-source-choice">${content}</div>`));
}

/** `label` and `description` come URI-encoded. */
export function packsource_click_entry(
  id: Id,
  mode: string,
  label: string,
  description: string,
  source: string,
  type?: string | null,
): void {
  toggleChoice(
    partOf('entries', mode),
    `selected_pack_source_search_results_${id}`,
    html`<input type="hidden" name="pack_source_entries_${mode}[]" value="${source}" />
      ${type && html`<i>${type}</i> : `}${decodeText(label)}
      <div class="source_pack_geosearch_selection">${decodeText(description ?? '')}</div>`,
  );
}

/** `customHtml` is the server's own markup, which stands before the label. */
export function packsource_click_action_entry(
  action: string,
  mode: string,
  source: string,
  id: Id,
  label: string,
  customHtml?: unknown,
): void {
  toggleChoice(
    partOf(`${action}-entries`, mode),
    `selected_pack_source_${action}_results_${id}`,
    html`<input type="hidden" name="pack_source_${action}-entries_${mode}[]" value="${source}" />
      ${typeof customHtml === 'string' && asHtml(customHtml)}${decodeText(label)}`,
  );
}
