import { tellFailure } from '@classic/dialogs/tell-failure';
import type { EditorInstance } from '@classic/editor-plugins/editor-instance';
import { createNode } from '@classic/shell/markup/fragments';
import { waitingMessage } from '@classic/shell/markup/waiting';
import { Owner, ownerOf, removeNode } from '@classic/shell/owner';
import { html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { RichEditorConfig } from './rich-editor-config';

const loadInstance = lazy(() => import('@classic/editor-plugins/editor-instance'));

export type EditorType = 'text' | 'summary';

/** What the editor needs of the document view that opens it. */
export interface EditorHost {
  /** Pictures are stored on the platform. */
  qiv_mm_storage_server: boolean;
  /** While the promise of a save is pending, the buttons wait. The host tells its failure. */
  editorSave(editor: EditorInstance): unknown;
  summaryEditorSave(editor: EditorInstance): unknown;
  offRichEditor(): unknown;
  cleanText(editor: EditorInstance, revertToPlainText: boolean): unknown;
}

export interface RichEditorOptions {
  type: EditorType;
  /** The text or summary that is shown. The editor stands after it, and has its id behind "edit_". */
  element: HTMLElement;
  /** The markup to edit, without the marks of the highlighting. */
  value: string;
  /** Of its tools. */
  language: string;
  host: EditorHost;
}

const ADVANCED = 'rich-editor--advanced';

/** The editor that is open on a document's text or summary, with the controls around it. */
export class RichEditor {
  readonly type: EditorType;
  readonly host: EditorHost;
  /** Ends with `remove`, or with the document's fragment. */
  readonly owner: Owner;
  /** There once it has started. */
  instance?: EditorInstance;
  private readonly node: HTMLElement;
  private readonly config = new RichEditorConfig(this);

  constructor(readonly options: RichEditorOptions) {
    this.type = options.type;
    this.host = options.host;
    this.node = createNode(
      html`<div class="rich-editor rich-editor--${this.type}">
        <div class="rich-editor__body">
          <textarea id="${this.getSelector()}" hidden></textarea>${waitingMessage()}
        </div>
      </div>`,
    );
    options.element.after(this.node);
    this.owner = new Owner(ownerOf(this.node).signal);
    this.owner.onEnd(() => this.instance?.destroy());
  }

  /** Loads and draws it. False when it was removed meanwhile, or couldn't be had, which the user has been told. */
  async start(): Promise<boolean> {
    try {
      const Instance = await loadInstance();
      if (this.owner.hasEnded) return false;
      this.node.querySelector('.waiting')?.remove();
      this.instance = new Instance(this.node.querySelector('textarea')!, {
        ...this.config.getDefaultConfig(),
        ...(!this.isSummary() && this.config.getTextCustomConfig()),
        value: this.options.value,
        scope: { documentViewer: this.host, DocumentView: this.host.constructor },
      });
      this.config.addCustomButtons(this.instance);
      return true;
    } catch (error) {
      this.remove();
      tellFailure(error);
      return false;
    }
  }

  remove(): void {
    removeNode(this.node);
  }

  isSummary(): boolean {
    return this.type === 'summary';
  }

  isFullScreen(): boolean {
    return this.instance?.jodit.isFullSize ?? false;
  }

  leaveFullScreen(): void {
    if (this.isFullScreen()) this.instance?.jodit.toggleFullSize(false);
  }

  getSelector(): string {
    return `edit_${this.options.element.id}`;
  }

  getSelectorParent(): HTMLElement {
    return this.node.querySelector('.rich-editor__body')!;
  }

  getToolbarSelector(): HTMLElement | null {
    return this.node.querySelector('.jodit-toolbar__box');
  }

  getMainButtons(): string {
    const pasting = this.isSummary() ? '' : 'pastetext,pasteword,|,';
    return `undo,redo,|,bold,italic,underline,strikethrough,eraser,|,${pasting}fullsize`;
  }

  /** Without an argument it switches the second row of tools. */
  toggleAdvancedMode(show?: boolean): void {
    this.node.classList.toggle(ADVANCED, show);
    this.toggleCleanButtons();
  }

  advancedToolbarIsDisplayed(): boolean {
    return this.node.classList.contains(ADVANCED);
  }

  /** The second row has the same two commands. */
  toggleCleanButtons(): void {
    const buttons = this.node.querySelector<HTMLElement>('.editor_clean_reset_button');
    if (buttons) buttons.hidden = this.advancedToolbarIsDisplayed();
  }
}
