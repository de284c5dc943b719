import { tellFailure } from '@classic/dialogs/tell-failure';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { describeFailure } from '@classic/shell/io/failure';
import { T, TF } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { ownerOf, removeNode } from '@classic/shell/owner';
import { html } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';
import DialogLife from '@/ui/core/dialog-life';
import InputGuard from '@/ui/core/input-guard';
import { offerTyped } from '@/ui/core/typed-parts';
import type { WidgetNode } from './tree-widget';

interface NameEdit {
  label: string;
  name?: string;
  /** Answers the node that has the name then. */
  save(name: string): Promise<WidgetNode | undefined>;
}

/** Whoever turns to something else has given a name up that he was typing in a tree there. */
export function closeNameEditors(place: Element): void {
  place.querySelectorAll('.qiv-tree__editor').forEach(removeNode);
}

/** Asks for a name right below a node's row. What was typed stays until the server has taken it. */
export function editName(node: WidgetNode, edit: NameEdit): void {
  const { element } = node.tree;
  // Another name may be open there, and typed.
  void InputGuard.leave(element, () => {
    closeNameEditors(element);
    openEditor(node, edit);
  });
}

function openEditor(node: WidgetNode, { label, name, save }: NameEdit): void {
  const button = (icon: string, text: string) => iconButton(icon, text);
  const editor = createNode(
    html`<div class="qiv-tree__editor nosubmit">
      <input class="form-control" value="${name}" placeholder="${label}" aria-label="${label}" />
      ${button('icon-done', T('main_tree_save_name'))}${button('icon-close', T('main_tree_drop_name'))}
      <div class="qiv-tree__problem" role="alert"></div>
    </div>`,
  );
  const input = editor.querySelector('input')!;
  const [confirm, cancel] = editor.querySelectorAll('button');
  const problem = editor.lastElementChild!;
  let guard = new InputGuard(editor);
  const owner = ownerOf(editor);
  owner.onEnd(() => guard.destroy());

  // Whoever has gone on elsewhere stays there.
  const hasFocus = () => document.activeElement === document.body || editor.contains(document.activeElement);
  const close = (next = node) => {
    if (hasFocus()) next.getEl()?.focus();
    removeNode(editor);
  };
  const clearProblem = () => {
    input.removeAttribute('aria-invalid');
    problem.replaceChildren();
  };
  input.addEventListener('input', clearProblem);
  let saving: Promise<boolean> | undefined;
  const submit = () => {
    if (input.readOnly || !input.value.trim()) return input.focus();
    clearProblem();
    input.readOnly = true;
    // What has been sent isn't asked about.
    guard.destroy();
    const refuse = (error: unknown) => {
      if (owner.hasEnded) return tellFailure(error);
      input.readOnly = false;
      guard = new InputGuard(editor);
      guard.noteInput();
      input.ariaInvalid = 'true';
      showFragment(problem, describeFailure(error));
      if (hasFocus()) input.focus();
    };
    const taken = (saved?: WidgetNode) => {
      close(saved);
      return true;
    };
    saving = save(input.value.trim())
      .then(taken, (error: unknown) => {
        refuse(error);
        return false;
      })
      .finally(showPageWaiting());
  };
  /** For the dialog in which a section is chosen: whether the new one is meant, only the user knows. */
  const take = async () => {
    const life = DialogLife.around(editor);
    const written = input.value.trim();
    submit();
    if (!(await saving) || name !== undefined) return saving;
    life?.refuse(TF('main_tree_created', written));
    return false;
  };
  const isTyped = () => input.value.trim() !== '' && input.value !== (name ?? '');
  owner.onEnd(offerTyped({ element: editor, take: () => (isTyped() ? take() : undefined) }));
  confirm!.addEventListener('click', submit);
  cancel!.addEventListener('click', () => close());
  // Neither the tree nor a dialog around it is meant by these keys.
  editor.addEventListener('keydown', (event) => {
    if (event.key !== 'Tab') event.stopPropagation();
    if (event.key === 'Escape') close();
    if (event.target !== input) return;
    if (event.key !== 'Enter') return;
    event.preventDefault();
    submit();
  });

  const show = () => {
    const row = node.getEl()?.firstElementChild;
    if (!row) return removeNode(editor);
    row.after(editor);
    if (hasFocus()) input.focus();
  };
  const showAgain = () => {
    if (!editor.isConnected) show();
  };
  // A search in the tree and a change of another section draw the rows anew.
  node.showEditor = showAgain;
  owner.onEnd(() => (node.showEditor = undefined));
  // The section itself may have gone.
  hub.listen(ClassicEvents.ON_DISPLAYED_TREE, showAgain, owner.signal);
  for (const above of node.ancestors().toReversed()) above.expand();
  show();
  input.focus();
  input.select();
}
