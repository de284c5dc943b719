import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { ask } from '@classic/shell/io/ask';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { Menu, type MenuItem } from '@classic/shell/menus/menu';
import { byId, whenPresent } from '@classic/shell/nodes';
import { renewOwner, type Owner } from '@classic/shell/owner';
import { html, noHtml } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { formDialog, valueOf } from './source-form';

/* The choice of a source's mode in the server's form, and the options of the modes that are connectors. */

declare module '@classic/shell/io/ask' {
  interface Actions {
    'sources.getScriptCapacity': { fields: { id: Id; idScript: string } };
  }
}

interface ModeEntry {
  mode: string;
  text: string;
  /** Only connectors have a picture. */
  icon?: string;
}

/** By the labels of their groups. */
type Modes = Record<string, ModeEntry[] | Record<string, ModeEntry>>;

export interface ModeChoice {
  mode: string;
  label: string;
  icon?: string;
  /** What shows the chosen mode, and holds its field. */
  div: HTMLElement;
  source_id: Id;
}

const choiceOf = ({ mode, text, icon }: ModeEntry, div: HTMLElement, sourceId: Id): ModeChoice => ({
  mode,
  label: text,
  ...(icon && { icon }),
  div,
  source_id: sourceId,
});

const specialLabel = (text: string, icon = ''): Markup =>
  window.createSpecialLabel?.(text, icon) ?? html`${text}`;

export function showModeSelector(anchor: string, sourceId: Id, modes: Modes): void {
  const caller = byId(anchor);
  if (!caller) return;
  const menu = new Menu(anchor, caller, { classMenu: 'saasModesSelector' });
  const itemOf = (entry: ModeEntry): MenuItem => {
    const obj = choiceOf(entry, caller, sourceId);
    return entry.icon
      ? {
          text: specialLabel(entry.text, entry.icon),
          classname: 'no_style',
          onclick: { fn: getConnectorForm, obj },
        }
      : {
          text: html`${entry.text}`,
          classname: `source_${entry.mode} mode`,
          onclick: { fn: (type: string, arg: unknown) => window.updateSourceMode?.(type, arg, obj) },
        };
  };
  Object.keys(modes).forEach((title, index) => menu.setItemGroupTitle(html`${title}`, index));
  menu.addItems(Object.values(modes).map((entries) => Object.values(entries).map(itemOf)));
  menu.show();
}

/** A form that opens with a connector asks for its options. */
export function selectMode(anchor: string, mode: string, sourceId: Id, modes: Modes): void {
  const entries = Object.values(modes).flatMap((group) => Object.values(group));
  const entry = entries.find((one) => one.mode === mode);
  if (entry?.icon)
    whenPresent(`#${anchor}`, (div) => getConnectorForm(false, false, choiceOf(entry, div, sourceId)));
}

const loads = new WeakMap<DialogPanel, Promise<void>>();

/** A save sends the options of the form's connector, too. It fails when they couldn't be had. */
export const whenOptionsShow = (dialog: DialogPanel) => loads.get(dialog);

/** Shows a script's options in the place of any others; `finish` gets them before they show. */
function loadOptions(id: Id, idScript: string, finish: (options: HTMLElement) => void): void {
  const dialog = formDialog();
  const place = dialog?.getBody().querySelector<HTMLElement>('.connector_container');
  if (!dialog || !place) return;
  if (!idScript) {
    renewOwner(place);
    loads.delete(dialog);
    return showFragment(place, html``);
  }
  const load = async (owner: Owner) => {
    const answer = await ask('sources.getScriptCapacity', { id, idScript }, owner);
    showFragment(place, asHtml(answer.html));
    // A save may have been refused for want of them.
    dialog.showProblem(noHtml);
    if (answer.html) finish(place);
    dialog.updateSizeAndPosition();
  };
  void loadInto(place, (owner) => {
    const loading = load(owner);
    loads.set(dialog, loading);
    return loading;
  });
}

function setShown(element: HTMLElement, isShown: boolean): void {
  element.hidden = !isShown;
  element.style.removeProperty('display');
}

/** A menu item's handler, which has no use for the first two values. */
export function getConnectorForm(_type: unknown, _arg: unknown, choice: ModeChoice): void {
  const { div, label, icon, mode } = choice;
  const [text, field] = [div.querySelector('.text'), div.querySelector('input')];
  if (text) {
    text.className = 'text no_style';
    showFragment(text, asHtml(specialLabel(label, icon)));
  }
  if (field) field.value = mode;
  window.ChangeMode?.();
  loadOptions(choice.source_id, mode, (options) => {
    for (const element of [options, ...options.querySelectorAll<HTMLElement>('.option')])
      setShown(element, true);
    options.prepend(createNode(html`<div class="sep"></div>`));
    options.append(createNode(html`<input type="hidden" name="realmode" value="script" />`));
  });
}

export function onScriptSelected(): void {
  const id = formDialog()?.get('idBookMark');
  loadOptions(typeof id === 'string' ? id : Number(id ?? 0), valueOf('selscript'), (options) => {
    for (const option of options.querySelectorAll<HTMLElement>('.option'))
      setShown(option, option.classList.contains('script'));
  });
}
