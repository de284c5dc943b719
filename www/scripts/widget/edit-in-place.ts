import { createConfirmDialog, showInformDialog } from '@classic/dialogs/messages';
import { describeFailure } from '@classic/shell/io/failure';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { ownerOf, removeNode } from '@classic/shell/owner';
import { html } from '@/lib/html';
import InputGuard from '@/ui/core/input-guard';
import { offerTyped } from '@/ui/core/typed-parts';

export type EditorField = HTMLInputElement | HTMLTextAreaElement;

export interface InPlaceOptions {
  /** The field's name, for those who don't see where it stands. */
  label?: string;
  useTextarea?: boolean;
  /** For texts of several lines. Enter then begins a new one. */
  rows?: number;
  /** Shows while there is no value. */
  emptyText?: string;
  allowEmpty?: boolean;
  /** False leaves it to `onChange` to show the new value. */
  autoSetValue?: boolean;
  styles?: Partial<Record<string, string>>;
  /** The value that it leaves in the field is the one to be changed. */
  onStart?(field: EditorField, parent: HTMLElement): void;
  onEnd?(field: EditorField, parent: HTMLElement): void;
  /** False keeps the field open, with what was typed: somebody has changed the value meanwhile. */
  mayReplace?(former: string, newValue: string): PromiseLike<boolean>;
  /** The field stays while a promise is pending, and after it has failed. */
  onChange?(event: { newValue: string }): unknown;
}

const DIALOG = '[role="dialog"], [role="alertdialog"]';

/** Keeps a field as high as its text, or as its rows if that is less. */
function growWithText(field: EditorField): void {
  const grow = () => {
    field.style.height = 'auto';
    field.style.height = `${field.scrollHeight + field.offsetHeight - field.clientHeight}px`;
  };
  field.addEventListener('input', grow);
  grow();
}

/** Runs once an element that stays in the page is out of sight, now or later. Answers what ends the watch. */
function whenHidden(element: Element, tell: () => void): () => void {
  const look = () => {
    if (element.checkVisibility?.() ?? true) return;
    observer.disconnect();
    if (element.isConnected) tell();
  };
  const observer = new ResizeObserver(look);
  observer.observe(element);
  look();
  return () => observer.disconnect();
}

const describeUnsaved = (text: string, error?: unknown) =>
  html`${error !== undefined && describeFailure(error)}
    <blockquote>${text}</blockquote>`;

/**
 * A text that becomes a field when it is pressed. Leaving the field saves it, and so does Enter, in a field of several
 * lines with the control key. Escape gives up, and asks first where several lines may be lost.
 */
export class EditInPlace {
  private editor?: {
    parent: HTMLElement;
    field: EditorField;
    former: string;
    guard: InputGuard;
    saving?: Promise<boolean>;
  };
  private endWatch?: () => void;

  constructor(
    private readonly element: HTMLElement,
    private readonly options: InPlaceOptions = {},
  ) {
    element.tabIndex = 0;
    element.title ||= T('click_to_edit');
    if (options.emptyText) element.dataset.emptyText = options.emptyText;
    // Another field that closes at this press may move it away before the button is let go.
    if (element.matches('button'))
      element.addEventListener('mousedown', (event) => {
        event.preventDefault();
        this.start();
      });
    // Before the marked words inside it hear of the press.
    element.addEventListener('click', (event) => this.onPress(event), { capture: true });
    element.addEventListener('keydown', (event) => {
      if (event.key !== 'Enter' || event.target !== element) return;
      event.preventDefault();
      this.start();
    });
  }

  start(): void {
    if (this.editor) return;
    const { element, options } = this;
    const { label = element.title, rows = 1, useTextarea } = options;
    const parent = createNode(
      html`<span id="${element.id}-inplaceeditor" class="inplace-editor">
        ${useTextarea ? html`<textarea rows="${rows}"></textarea>` : html`<input type="text" />`}
        <span class="inplace-editor__problem" role="alert"></span>
      </span>`,
    );
    const field = parent.querySelector<EditorField>('input, textarea')!;
    field.className = 'editor_field form-control';
    field.setAttribute('aria-label', label);
    field.value = element.textContent.trim();
    Object.assign(field.style, options.styles);
    parent.addEventListener('keydown', (event) => this.onKey(event));
    // Who goes to another window for a moment isn't done yet, nor is who is asked whether to give the text up.
    field.addEventListener('blur', ({ relatedTarget: next }: FocusEventInit) => {
      const isAsked = next instanceof Element && next.closest(DIALOG)?.contains(field) === false;
      if (document.activeElement !== field && !isAsked) void this.confirm();
    });
    element.after(parent);
    element.classList.add('inplace--edited');
    options.onStart?.(field, parent);
    if (useTextarea) growWithText(field);
    const former = field.value;
    // Whoever moves on isn't asked, since that saves it.
    const guard = new InputGuard(null, () => field.value.trim() !== former);
    const owner = ownerOf(parent);
    owner.onEnd(() => void this.confirm());
    owner.onEnd(offerTyped({ element: parent, take: () => this.take(parent) }));
    this.editor = { parent, field, former, guard };
    field.focus();
  }

  private onPress(event: MouseEvent): void {
    const isLink = event.target instanceof Element && event.target.closest('a[href]');
    const selection = window.getSelection();
    const isSelecting = selection?.isCollapsed === false && this.element.contains(selection.anchorNode);
    if (isLink || isSelecting) return;
    event.stopPropagation();
    this.start();
  }

  private onKey(event: KeyboardEvent): void {
    const { ctrlKey, isComposing, key, metaKey } = event;
    const isCommand = ctrlKey || metaKey;
    if (isComposing) return;
    if (key === 'Escape' && this.options.rows) this.editor?.guard.leave(() => this.end());
    else if (key === 'Escape') this.end();
    else if (key === 'Enter' ? isCommand || !this.options.rows : key === 's' && isCommand)
      void this.confirm();
    else return;
    event.preventDefault();
    event.stopPropagation();
  }

  /** For what is done with the saved value. After a refusal, its reason is to be seen. */
  private async take(parent: HTMLElement): Promise<boolean> {
    const isSaved = await this.confirm();
    if (!isSaved) parent.scrollIntoView?.({ block: 'center' });
    return isSaved;
  }

  /** Answers whether the value is saved; whoever asks again meanwhile gets the same answer. */
  private async confirm(): Promise<boolean> {
    const { editor } = this;
    if (!editor) return true;
    editor.saving ??= this.saveTyped(editor).finally(() => (editor.saving = undefined));
    return editor.saving;
  }

  private async saveTyped(editor: NonNullable<typeof this.editor>): Promise<boolean> {
    const { options } = this;
    const { field, former, parent } = editor;
    const newValue = field.value.trim();
    if (newValue === former || !(newValue || options.allowEmpty)) {
      this.end();
      return true;
    }
    const problem = parent.lastElementChild!;
    problem.replaceChildren();
    this.endWatch?.();
    field.readOnly = true;
    try {
      if (!(await editor.guard.send(this.save(former, newValue)))) {
        if (parent.isConnected) field.focus();
        else this.offerAgain(newValue);
        return false;
      }
      if (options.autoSetValue !== false) this.element.textContent = newValue;
      if (this.editor === editor) this.end();
      return true;
    } catch (error) {
      showFragment(problem, describeFailure(error));
      // The user may have moved on, or be about to: the press that left the field may lead to another document.
      if (!parent.isConnected) this.offerAgain(newValue, error);
      else
        this.endWatch = whenHidden(parent, () =>
          showInformDialog(describeUnsaved(newValue, error), null, options.label),
        );
      return false;
    } finally {
      field.readOnly = false;
    }
  }

  private async save(former: string, newValue: string): Promise<boolean> {
    const { mayReplace, onChange } = this.options;
    if ((await mayReplace?.(former, newValue)) === false) return false;
    await onChange?.({ newValue });
    return true;
  }

  /** The field has left the page, so nothing else holds what was typed there. */
  private offerAgain(newValue: string, error?: unknown): void {
    this.editor?.guard.destroy();
    const { label, onChange } = this.options;
    const dialog = createConfirmDialog(
      describeUnsaved(newValue, error),
      async () => {
        await onChange?.({ newValue });
        return true;
      },
      label,
      { validateLabel: htmlLabel('main_retry') },
    );
    const guard = new InputGuard(dialog.getBody(), () => true);
    dialog.owner.onEnd(() => guard.destroy());
    dialog.initAndShow();
  }

  private end(): void {
    const { editor, element } = this;
    if (!editor) return;
    this.editor = undefined;
    editor.guard.destroy();
    element.classList.remove('inplace--edited');
    if (document.activeElement === editor.field) element.focus({ preventScroll: true });
    removeNode(editor.parent);
    this.options.onEnd?.(editor.field, editor.parent);
  }
}
