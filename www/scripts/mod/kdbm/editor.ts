import { whenStarted } from '@classic/bridges/front-end';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { pageView } from '@classic/page/page-view';
import { findChangedFile } from '@/lib/helpers/changed-file';
import { RequestFailure } from '@classic/shell/io/failure';
import { failureIn } from '@classic/shell/io/failure-in-frame';
import { createNode } from '@classic/shell/markup/fragments';
import { byId, one } from '@classic/shell/nodes';
import { Owner, ownerOf, renewOwner } from '@classic/shell/owner';
import { isOn, type Flag } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { coverPage } from '@/lib/navigation/steps';
import { holdFor } from '@/ui/core/hold';
import InputGuard, { sendGuarded } from '@/ui/core/input-guard';
import { noteSpot, returnFocusTo } from '@/ui/core/returning-focus';
import { fieldOf, fieldsOf, getForm, setField, textOf } from './page';

const loadHint = lazy(() => import('@/corvex/components/kdb/KdbAddFileHintBtn.vue'));
const loadHelpers = lazy(() => import('@/lib/helpers/helpers-components'));

declare global {
  /** They come with the forms that have fields of several values. */
  interface Window {
    resetMultiString?(name: string): void;
    addStringValue?(name: string, value: string): void;
  }
}

const withHint = new WeakSet<Element>();

/** The open forms by their elements: each of the page's parallel views may have one. `owner` ends what it holds. */
const forms = new WeakMap<Element, { owner: Owner; guard: InputGuard }>();

function findOpenForm() {
  const editor = byId('kdbeditor');
  return editor ? forms.get(editor) : undefined;
}

/** A file was imported while the form held an entry that was begun by hand: the list under it is an old one. */
let isListOutdated = false;

/** Finds what had the focus in the list, which may have been drawn anew. */
let findOpener: ReturnType<typeof noteSpot> | undefined;

function show(element: HTMLElement | null, isShown: boolean, display = ''): void {
  if (element)
    Object.assign(element.style, {
      display: isShown ? display : 'none',
      visibility: isShown ? 'visible' : 'hidden',
    });
}

const showMenus = (isShown: boolean) =>
  [byId('menu_action'), one('.menu-droit')].forEach((menu) => show(menu, isShown));

function setValues(name: string, cell?: string): void {
  window.resetMultiString?.(name);
  for (const value of (cell && textOf(cell)?.split(',')) || [])
    if (value.trim()) window.addStringValue?.(name, value.trim());
}

/** Nothing of the entry before stays: neither in the fields nor on the map. */
function clearForm(isNew: boolean): void {
  getForm()?.reset();
  byId('lexeme')?.removeAttribute('originallabel');
  for (const name of ['alias', 'list']) setValues(name);
  for (const chooser of [fieldOf('sfile'), fieldOf('gfile')]) if (chooser) chooser.disabled = !isNew;
  const map = byId('gis_anchor');
  if (!map) return;
  renewOwner(map);
  map.replaceChildren();
}

/** The form stays in the page when it closes, and goes with it. "Back" closes it where it shows. */
function guardForm(editor: HTMLElement): void {
  forms.get(editor)?.owner.end();
  const owner = new Owner(ownerOf(editor).signal);
  const guard = new InputGuard(editor);
  forms.set(editor, { owner, guard });
  owner.onEnd(() => guard.destroy());
  // What was sent from it can't be taken back.
  const goBack = () => !getForm()?.inert && InputGuard.leave(editor, closeForm);
  owner.onEnd(coverPage({ goBack, element: editor, isInView: true }));
}

/** What belongs to an import. */
const importFields = () =>
  [...fieldsOf('checkdata'), fieldOf('sfile'), fieldOf('gfile')].filter((field) => field !== undefined);

/**
 * A file goes to the server in a frame, whose answer then shows the list in the place of the form, unless that is marked as
 * holding an entry that was begun by hand. The frame isn't the page's own: the user may go on meanwhile, and hears of a
 * refusal all the same.
 */
export function submitFile(form: HTMLFormElement): void {
  if (form.inert) return;
  const frame = createNode<HTMLIFrameElement>(
    html`<iframe name="kdbm-file-${String(Date.now())}" hidden></iframe>`,
  );
  document.body.append(frame);
  form.target = frame.name;
  const own = findOpenForm()?.guard;
  for (const field of importFields()) own?.forget(field);
  const hasDraft = own?.isAtStake() ?? false;
  form.toggleAttribute('data-has-draft', hasDraft);
  const answered = new Promise<void>((resolve) => {
    frame.addEventListener('load', () => frame.contentDocument?.URL !== 'about:blank' && resolve());
  });
  const hear = async () => {
    const failure = failureIn(frame);
    if (failure) {
      const chooser = importFields().find(({ type }) => type === 'file');
      if (chooser) own?.noteInput(chooser);
      const changedFile = failure.status ? undefined : await findChangedFile(new FormData(form));
      tellFailure(changedFile ? new RequestFailure('unreachable', { ...failure, changedFile }) : failure);
    } else if (hasDraft) isListOutdated = true;
    frame.remove();
  };
  void holdFor(sendGuarded(answered), [form]).then(hear).finally(showPageWaiting());
  form.submit();
}

/** Shows the empty form in the place of the list; false on a page without one. */
function openEditor(update: string | number, action = 'add'): boolean {
  const editor = byId('kdbeditor');
  if (!editor) return false;
  isListOutdated = false;
  findOpener = noteSpot(document.activeElement as HTMLElement | null);
  clearForm(update === -1);
  setField(fieldOf('action'), action);
  setField(fieldOf('update'), update);
  showMenus(false);
  show(editor, true, 'block');
  guardForm(editor);
  show(byId('kdbdisplay'), false);
  editor.querySelector<HTMLElement>('input[type="text"]')?.focus();
  return true;
}

/** The form works without it. */
async function showFileHint(): Promise<void> {
  const targetEl = byId('kdbadd-selectfile-hint');
  if (!targetEl || withHint.has(targetEl)) return;
  const [componentClass, { createAndMountComponent }] = await Promise.all([
    loadHint(),
    loadHelpers(),
    whenStarted(),
  ]);
  if (!targetEl.isConnected || withHint.has(targetEl)) return;
  withHint.add(targetEl);
  const hint = createAndMountComponent({ componentClass, targetEl });
  ownerOf(targetEl).onEnd(() => hint.destroy());
}

/** Opens the form for a new entry. */
export function Add(more?: boolean): void {
  if (openEditor(-1, more ? 'addmore' : 'add')) showFileHint().catch(console.warn);
}

function choose(name: string, text: string | undefined): void {
  const select = fieldOf<HTMLSelectElement>(name);
  const index = text ? [...(select?.options ?? [])].findIndex((option) => option.text.trim() === text) : -1;
  if (select && index >= 0) select.selectedIndex = index;
}

/** Opens the form on a row of the list. `kind` is "syno", "alias", "list", or anything else for a single term. */
export function Update(num: string | number, kind?: string, isSymmetric?: Flag): void {
  if (!openEditor(num)) return;
  choose('klg', textOf(`lg_${num}`));
  choose('scat', textOf(`cat_${num}`));
  setField(fieldOf('kdc'), textOf(`dc_${num}`));
  const term = textOf(`lex0_${num}`) ?? '';
  if (kind === 'syno') {
    const both = fieldOf('ktr');
    if (both) both.checked = isOn(isSymmetric);
    setField(fieldOf('lexeme1'), term);
    setField(fieldOf('lexeme2'), textOf(`lex1_${num}`));
    return;
  }
  setField(fieldOf('lexeme'), term);
  fieldOf('lexeme')?.setAttribute('originallabel', term);
  if (kind === 'alias' || kind === 'list') setValues(kind, `${kind}_${num}`);
}

/** Opens the form on a place. */
export function UpdateGisForm(
  num: string | number,
  label: string,
  longitude: string | number,
  latitude: string | number,
): void {
  if (!openEditor(num)) return;
  setField(byId('label'), label);
  setField(byId('coordx'), longitude);
  setField(byId('coordy'), latitude);
  setValues('alias', `alias_${num}`);
}

export function kdbFormCancel(): void {
  const editor = byId('kdbeditor');
  if (editor) void InputGuard.leave(editor, closeForm);
}

function closeForm(): void {
  findOpenForm()?.owner.end();
  showMenus(true);
  show(byId('kdbeditor'), false);
  show(byId('kdbdisplay'), true);
  if (isListOutdated) pageView.reload();
  returnToOpener();
}

export function returnToOpener(): void {
  returnFocusTo(findOpener?.());
  findOpener = undefined;
}
