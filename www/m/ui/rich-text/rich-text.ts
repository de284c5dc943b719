import type { Config } from 'jodit/esm/config.js';
import { cleanHtml, safeUrl } from '@/lib/html';
import { currentLanguage } from '@/lib/i18n';
import { noteInput } from '@/ui/core/input-guard';
import { openLayer } from '@/ui/core/layers';
import { completeLink } from './addresses';
import { Jodit } from './jodit';
import { adoptPasted } from './pasted-looks';
import { guardDialogs } from './tool-dialogs';
import ToolForms from './tool-forms';

export interface RichTextOptions {
  value?: string | null;
  /** Groups of tools, by our names or, for those of further plug-ins, by the library's. */
  tools: readonly (readonly string[])[];
  /** Names the text for those who hear the page. */
  label?: string;
  placeholder?: string;
  /** Its least height; it grows with its text. */
  rows?: number;
  disabled?: boolean;
  /** Makes outside markup harmless: `cleanHtml`, unless the text needs marks that this would take away. */
  clean?(markup: string): string;
  /** The user has changed the text. */
  onChange?(value: string): void;
  /** Over ours: `iframe`, `extraPlugins`, `controls`, `events` … */
  settings?: Partial<Config>;
}

/** The library's names of our tools, where they differ. */
const CONTROLS: Record<string, string> = { media: 'video', format: 'paragraph' };
/** The library's own would need plug-ins that we leave out, and give the opened page a hold on ours. */
const LINK_TOOLS = [
  {
    name: 'eye',
    tooltip: 'Open link',
    exec: (_editor: Jodit, link: HTMLAnchorElement) =>
      void window.open(safeUrl(link.href), '_blank', 'noopener'),
  },
  { name: 'link', tooltip: 'Edit link', icon: 'pencil' },
  'unlink',
];
const PLAYER_TOOLS = (Jodit.defaultOptions.popup.iframe as { name: string }[]).filter(
  ({ name }) => name !== 'replace' && name !== 'pencil',
);
/** What makes a text although it has no character. */
const CONTENT = 'img, iframe, video, audio, table, hr';

interface Popup {
  container: HTMLElement;
  close(): void;
}

/** Texts from the web hold blocks without anything in them. Nobody sees them, until the library makes each a blank line. */
function dropEmptyBlocks(content: DocumentFragment): void {
  for (const block of content.querySelectorAll(':is(p, h1, h2, h3, h4, h5, h6):not([style], [id])'))
    if (/^[ \t\r\n]*$/.test(block.textContent) && !block.querySelector(':not(span), [id]')) block.remove();
}

/**
 * The one editor of formatted texts, in forms and documents. It is heavy: load it with `lazy` when a text opens. Its
 * value is clean markup, and exactly what it was given until the user changes something.
 */
export default class RichText {
  /** For plug-ins and their commands. */
  readonly jodit: Jodit;
  private given = '';
  /** What the library made of the given text; nothing while it is taking one. */
  private untouched?: string;
  /** Where the user was when the focus left the text. */
  private range?: Range;
  private readonly popups = new Map<object, () => void>();
  private readonly toolForms = new ToolForms();

  /** The editor takes the place of `element`, which stays in the page, hidden. */
  constructor(
    element: HTMLElement,
    private readonly options: RichTextOptions,
  ) {
    const { value, tools, placeholder = '', disabled = false, settings } = options;
    const all: object = {
      language: currentLanguage(),
      buttons: tools.flatMap((group) => ['|', ...group.map((name) => CONTROLS[name] ?? name)]).slice(1),
      placeholder,
      spellcheck: true,
      statusbar: false,
      useNativeTooltip: true,
      toolbarButtonSize: matchMedia('(pointer: coarse)').matches ? 'middle' : 'small',
      minWidth: 0,
      minHeight: 0,
      // Inside a dialog they would be cut off, and their Enter key would confirm it.
      popupRoot: document.body,
      askBeforePasteHTML: false,
      sourceEditor: 'area',
      beautifyHTML: false,
      popup: { a: Jodit.atom(LINK_TOOLS), jodit: Jodit.atom(PLAYER_TOOLS), iframe: Jodit.atom(PLAYER_TOOLS) },
      link: { noFollowCheckbox: false, modeClassName: undefined },
      cleanHTML: { denyTags: 'script,object,embed' },
      ...settings,
    };
    this.jodit = Jodit.make(element, all);
    // Only the classic view's frame is made later.
    this.jodit.e.on('afterInit', () => this.describeArea());
    this.describeArea();
    this.setValue(value);
    this.setDisabled(disabled);
    this.jodit.e
      .on('change', () => this.report())
      .on('blur afterOpenPopup', () => this.keepRange())
      .on('beforePopupClose', (popup: { container: HTMLElement }) => this.removeMarks(popup.container))
      .on('beforePasteInsert', (markup: unknown) =>
        typeof markup === 'string' ? this.clean(adoptPasted(markup)) : markup,
      )
      .on('beforeSetValueToEditor', (markup?: string) =>
        markup && this.source ? this.clean(markup) : undefined,
      )
      .on('applyLink', (_editor: Jodit, link: Element) => completeLink(link))
      .on('afterInsertNode', (node: Node) => this.confineFrames(node))
      // The library only draws a frame around it: keys wouldn't delete it, and the tool would insert a second one.
      .on('click', ({ target }: MouseEvent) => {
        const node = target as Element;
        if (node.nodeName === 'IMG') this.jodit.selection.select(node);
      })
      .on('click', (event: MouseEvent) => this.writeBelowTable(event))
      .on('afterOpenPopup', ({ container }: { container: HTMLElement }) => this.cleanEmbedCode(container))
      .on('afterOpenPopup', (popup: Popup) => this.holdEscape(popup))
      // Else the address of a link would be typed into the text.
      .on('afterOpenPopup', ({ container }: { container: HTMLElement }) =>
        container
          .querySelector<HTMLElement>('input:is([type=text], [type=url])')
          ?.focus({ preventScroll: true }),
      )
      .on('afterOpenPopup', ({ container }: { container: HTMLElement }) =>
        this.toolForms.guard(container, this.jodit.editorWindow),
      )
      .on('beforePopupClose', (popup: object) => this.releaseEscape(popup));
    // A press beside its buttons, or on one that is at rest, would take the focus out of the text.
    this.jodit.container.addEventListener('mousedown', (event) => {
      const bar = (event.target as Element).closest('.jodit-toolbar__box');
      if (bar && !(event.target as Element).closest('button, input')) event.preventDefault();
    });
    // Who has been elsewhere meanwhile means the place where he was writing.
    this.jodit.container.addEventListener(
      'click',
      ({ target }) => {
        if (!(target as Element).closest('.jodit-toolbar__box')) return;
        this.returnToRange();
        // What was typed just now is a step of its own: undo would lead elsewhere if that counted the marks of the tool.
        this.jodit.synchronizeValues();
        this.jodit.e.fire('internalUpdate');
      },
      { capture: true },
    );
    guardDialogs(this.jodit, {
      onOpen: (dialog) => this.holdEscape(dialog, dialog.container),
      onClose: (dialog) => this.releaseEscape(dialog),
    });
  }

  getValue(): string {
    // The library takes what is typed into its source only after a pause.
    const markup = this.source?.value ?? this.jodit.value;
    if (markup === this.untouched) return this.given;
    const holder = this.read(markup);
    const { content } = holder;
    // Whoever shows the text decides what a player may do.
    for (const frame of content.querySelectorAll('iframe')) frame.removeAttribute('sandbox');
    return content.textContent.trim() || content.querySelector(CONTENT) ? holder.innerHTML : '';
  }

  setValue(value?: string | null): void {
    this.given = value ?? '';
    this.untouched = undefined;
    this.jodit.value = this.clean(this.given);
    this.jodit.history.clear();
    this.untouched = this.jodit.value;
  }

  /** As a change of the user's own, which he can undo. */
  replaceValue(value: string): void {
    if (value === this.getValue()) return;
    // Giving a value ends a step: what was typed just now gets its own.
    const typed = this.jodit.value;
    this.jodit.value = typed;
    this.jodit.value = this.clean(value);
  }

  /** At the caret, or over what is selected. */
  insert(markup: string): void {
    this.jodit.selection.insertHTML(this.clean(markup));
  }

  setDisabled(disabled: boolean): void {
    this.jodit.setDisabled(disabled);
  }

  /** Whoever comes back writes on where he was; the library would begin before the text. */
  focus(): void {
    this.returnToRange();
    this.jodit.focus();
  }

  destroy(): void {
    for (const popup of this.popups.keys()) this.releaseEscape(popup);
    this.jodit.destruct();
  }

  /** The field of the markup, while the user edits that in the place of the text. */
  private get source(): HTMLTextAreaElement | null {
    return this.jodit.isEditorMode() ? null : this.jodit.container.querySelector('.jodit-source textarea');
  }

  private clean(markup: string): string {
    return this.read(markup).innerHTML;
  }

  private read(markup: string): HTMLTemplateElement {
    const holder = document.createElement('template');
    holder.innerHTML = this.options.clean?.(markup) ?? cleanHtml(markup).text;
    dropEmptyBlocks(holder.content);
    return holder;
  }

  /** The video tool inserts whatever code it is given. */
  private cleanEmbedCode(popup: HTMLElement): void {
    const clean = ({ target }: Event) => {
      if (target instanceof HTMLTextAreaElement) target.value = this.clean(target.value);
    };
    popup.addEventListener('change', clean, { capture: true });
  }

  /** The browser would put the caret into the last cell of a table that ends the text. */
  private writeBelowTable({ clientY }: MouseEvent): void {
    const { editor, createInside, selection } = this.jodit;
    const last = editor.lastElementChild;
    const isMeant = last?.nodeName === 'TABLE' && clientY >= last.getBoundingClientRect().bottom;
    if (!isMeant || this.jodit.getReadOnly()) return;
    const line = createInside.element('p', createInside.element('br'));
    last.after(line);
    selection.setCursorIn(line);
  }

  /** The player that it makes from an address has no sandbox. */
  private confineFrames(node: Node): void {
    const { editor } = this.jodit;
    if (node.nodeType === Node.TEXT_NODE) return;
    for (const frame of editor.querySelectorAll('iframe:not([sandbox])'))
      frame.outerHTML = this.clean(frame.outerHTML);
  }

  private report(): void {
    if (this.untouched === undefined) return;
    noteInput(this.jodit.container);
    this.options.onChange?.(this.getValue());
  }

  private describeArea(): void {
    const { editor, container } = this.jodit;
    const { label, placeholder, rows } = this.options;
    container.classList.add('rich-text');
    if (rows) container.style.setProperty('--rows', String(rows));
    Object.assign(editor, {
      role: 'textbox',
      ariaMultiLine: 'true',
      ariaLabel: label || placeholder,
      tabIndex: 0,
    });
  }

  private keepRange(): void {
    const { selection } = this.jodit;
    if (selection.isInsideArea) this.range = selection.range.cloneRange();
  }

  /** Those of a tool that was given up would mislead the next one, which may be open already. */
  private removeMarks(popup: HTMLElement): void {
    const typingIn = document.activeElement?.closest('.jodit-popup');
    if (!typingIn || typingIn === popup) this.jodit.selection.removeMarkers();
  }

  private returnToRange(): void {
    const { selection } = this.jodit;
    if (this.range && !selection.isInsideArea) selection.selectRange(this.range, false);
  }

  /** Escape and "back" close the tool's pop-up or dialog, not the one with the text. */
  private holdEscape(popup: Popup, element?: HTMLElement): void {
    if (this.popups.has(popup)) return;
    const goOn = () => {
      if (!this.jodit.isDestructed) this.focus();
    };
    const onEscape = () => {
      popup.close();
      goOn();
    };
    this.popups.set(popup, openLayer({ onEscape, coversPage: true, element }));
    // The library hears the key in its pop-ups first, and leads back to the tool's button, where letters are nobody's.
    const leaveTool = ({ key }: KeyboardEvent) => key === 'Escape' && setTimeout(goOn);
    if (!element) popup.container.addEventListener('keydown', leaveTool, { capture: true });
  }

  private releaseEscape(popup: object): void {
    const release = this.popups.get(popup);
    this.popups.delete(popup);
    // "Back" has closed a pop-up by itself already, and asks only then whose step that was.
    setTimeout(() => release?.());
  }
}
