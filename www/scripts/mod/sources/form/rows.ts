/*
 * Adds, moves and changes rows in the source form: filter rules, test addresses, topology options
 * and the pictures of rules. Rules and test addresses are copied from hidden model rows, while a
 * topology option is built from markup. The order of the rules lives in the page, and is written
 * to the filter_order field after each move or addition so that the form carries it. Moves and
 * picture changes are also reported through noteInput.
 */
import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { ownerOf } from '@classic/shell/owner';
import { createSortable } from '@/corvex/components/sortable/create-sortable';
import { html } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';
import { noteInput } from '@/ui/core/input-guard';
import { control } from './source-form';

/* The rows that the user adds to the server's form of a source. */

const HANDLERS = ['onclick', 'onchange', 'oninput', 'onkeydown', 'onkeyup', 'onblur'];

const HANDLE = '.bm_filter_rule_handle';
const STEPS: Partial<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1 };

/**
 * Lists that already have their key listener and sorting, so that a second call doesn't bind them
 * twice.
 */
const sortable = new WeakSet<Element>();

/** A copy of one of the form's hidden rows, whose handlers work like the first one's. */
function copyOf(model: Element): HTMLElement {
  const row = model.cloneNode(true) as HTMLElement;
  row.hidden = false;
  row.style.removeProperty('display');
  // The page keeps inline handlers as properties, which a clone doesn't have.
  const copies = row.querySelectorAll('*');
  // The clone is still unchanged here, so both lists have the same elements in the same order and
  // the index pairs them. Only descendants are covered, not the row itself.
  for (const [index, element] of model.querySelectorAll('*').entries())
    for (const name of HANDLERS) Reflect.set(copies[index]!, name, Reflect.get(element, name));
  return row;
}

function writeOrder(list: HTMLElement): void {
  const field = control('filter_order');
  // The hidden model is a rule by its class, and must not get a place in the order.
  const rules = [...list.querySelectorAll('.bm_filter_rule:not(#bm_filter_rule_hidden)')];
  if (field) field.value = rules.map(({ id }) => window.getNumberFromId?.(id)).join(',');
}

function moveByKey(list: HTMLElement, event: KeyboardEvent): void {
  // Any key but the two arrows gives undefined and is left to the browser.
  const step = STEPS[event.key];
  const handle = (event.target as Element).closest<HTMLElement>(HANDLE);
  const rule = handle?.closest('.bm_filter_rule');
  if (!step || !handle || !rule) return;
  event.preventDefault();
  // At either end there is no sibling to pass, so the rule stays where it is.
  if (step < 0) rule.previousElementSibling?.before(rule);
  else rule.nextElementSibling?.after(rule);
  // Moving an element in the document takes the focus from it, and the next key press must reach
  // the same handle.
  handle.focus();
  writeOrder(list);
  noteInput(list);
}

/** The rules are put in order by their handles: by dragging, and by the arrow keys. */
export function makeRulesSortable(): void {
  const list = byId('bm_filters');
  const handles = [...(list?.querySelectorAll<HTMLElement>(HANDLE) ?? [])];
  // Runs on each call, even for a list that is already bound, because a rule just added has a
  // handle that isn't prepared yet.
  for (const handle of handles) {
    handle.removeAttribute('aria-hidden');
    Object.assign(handle, { role: 'button', tabIndex: 0, title: T('bm_move_rule') });
    handle.setAttribute('aria-label', handle.title);
  }
  if (!list || handles.length === 0 || sortable.has(list)) return;
  sortable.add(list);
  // One listener on the list also serves rows added later, as their key events bubble up to it.
  list.addEventListener('keydown', (event) => moveByKey(list, event));
  const owner = ownerOf(list);
  const onEnd = ({ item }: { item: HTMLElement }) => {
    writeOrder(list);
    noteInput(list);
    item.querySelector<HTMLElement>(HANDLE)?.focus();
  };
  createSortable(list, { handle: HANDLE, onEnd })
    .then((sorting) => owner.onEnd(() => sorting.destroy()))
    .catch(console.error);
}

/** New rules count down from the smallest number, so that the server tells them from those that it has. */
export function addFilterRule(): void {
  const [model, list] = [byId('bm_filter_rule_hidden'), byId('bm_filters')];
  if (!model || !list) return;
  const row = copyOf(model);
  // If the smallest number is -2, the new rule gets -3; without the page's helper it gets -1. This
  // also replaces the model's id, which the clone still carries and which writeOrder leaves out.
  row.id = `bm_filter_rule_${(window.getMinFilterRuleId?.() ?? 0) - 1}`;
  list.append(row);
  writeOrder(list);
  row.querySelector<HTMLElement>('input[type="text"]')?.focus();
  makeRulesSortable();
}

export function addTestUrl(): void {
  const model = byId('hidden_test_urls')?.firstElementChild;
  if (!model) return;
  const row = copyOf(model);
  const index = (window.getMaxUrlIndex?.() ?? 0) + 1;
  // The row's own attributes are rewritten as well as those inside it. With a highest index of 4,
  // 'dummytest_url' becomes 'test_url[5]' wherever it occurs.
  for (const attribute of [row, ...row.querySelectorAll('*')].flatMap(({ attributes }) => [...attributes]))
    attribute.value = attribute.value.replaceAll(/dummy(test_url|test_status)/g, `$1[${index}]`);
  byId('test_url_list')?.append(row);
  row.querySelector('input')?.focus();
}

export function addTopologyOption(): void {
  const row = createNode(
    html`<tr name="topology_option">
      <td class="formfield">
        <label
          >${T('bm_option')}:&nbsp;&nbsp;<input
            type="text"
            class="form-control"
            name="topology_option_name[]"
        /></label>
      </td>
      <td class="formvalue">
        <span>
          <input
            type="text"
            class="form-control"
            name="topology_option_value[]"
            aria-label="${T('bm_option_value')}"
          />
          ${iconButton('icon-trash', T('bm_delete_option'))}
        </span>
      </td>
    </tr>`,
  );
  row.querySelector('button')!.addEventListener('click', () => row.remove());
  byId('topology_option_add')?.before(row);
  row.querySelector('input')!.focus();
}

/** Older forms still call it. */
export function changeMode(): void {}

/** Steps a rule's picture on to the next topology. */
export function changeTopology(picture: HTMLImageElement): void {
  const pictures = [...(byId('hidden_topology')?.querySelectorAll('img') ?? [])];
  // The last picture leads back to the first, and so does one that isn't found: -1 + 1 is 0.
  // Without pictures the index is NaN, so `next` is undefined and nothing changes.
  const next = pictures[(pictures.findIndex(({ src }) => src === picture.src) + 1) % pictures.length];
  if (!next) return;
  Object.assign(picture, { src: next.src, title: next.title, alt: next.title });
  const field = picture.parentElement?.querySelector<HTMLInputElement>('input[name*="filter_topology"]');
  // The id of the hidden picture is the value that the form sends for the topology.
  if (field) field.value = next.id;
  noteInput(picture);
}
