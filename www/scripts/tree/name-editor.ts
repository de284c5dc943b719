import { tellFailure } from '@classic/dialogs/tell-failure';
import { describeFailure } from '@classic/shell/io/failure';
import { T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { ownerOf, removeNode } from '@classic/shell/owner';
import { html } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';
import InputGuard from '@/ui/core/input-guard';
import type { WidgetNode } from './tree-widget';

interface NameEdit {
  label: string;
  name?: string;
  /** Answers the node that has the name then. */
  save(name: string): Promise<WidgetNode | undefined>;
}

/** Asks for a name right below a node's row. What was typed stays until the server has taken it. */
export function editName(node: WidgetNode, { label, name, save }: NameEdit): void {
  node.tree.element.querySelectorAll('.qiv-tree__editor').forEach(removeNode);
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
  const guard = new InputGuard(editor);
  ownerOf(editor).onEnd(() => guard.destroy());

  let isOpen = true;
  const close = (next = node) => {
    // Whoever has given it up while it was being saved is somewhere else by now.
    if (isOpen) next.getEl()?.focus();
    isOpen = false;
    removeNode(editor);
  };
  input.addEventListener('input', () => input.removeAttribute('aria-invalid'));
  const submit = () => {
    if (input.readOnly || !input.value.trim()) return input.focus();
    input.readOnly = true;
    const refuse = (error: unknown) => {
      if (!editor.isConnected) return tellFailure(error);
      input.readOnly = false;
      input.ariaInvalid = 'true';
      showFragment(editor.lastElementChild!, describeFailure(error));
      input.focus();
    };
    save(input.value.trim()).then(close, refuse).finally(showPageWaiting());
  };
  confirm!.addEventListener('click', submit);
  cancel!.addEventListener('click', () => close());
  // Neither the tree nor a dialog around it is meant by these keys.
  editor.addEventListener('keydown', (event) => {
    if (event.key !== 'Tab') event.stopPropagation();
    if (event.key === 'Escape') close();
    if (event.key !== 'Enter' || event.target !== input) return;
    event.preventDefault();
    submit();
  });
  for (const above of node.ancestors().toReversed()) above.expand();
  node.getEl()?.firstElementChild!.after(editor);
  input.focus();
  input.select();
}
