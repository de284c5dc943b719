import type { JsonAnswer } from '@classic/shell/io/answer';
import { fetchAnswer } from '@classic/shell/io/ask';
import { describeFailure, isAborted, isMissing, RequestFailure } from '@classic/shell/io/failure';
import { readForm } from '@classic/shell/io/query';
import { asHtml, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import { Owner } from '@classic/shell/owner';
import { pageState } from '@classic/shell/page-state';
import { settings } from '@classic/shell/settings';
import { html, noHtml, type Html } from '@/lib/html';
import { noteAsk } from '@/lib/navigation/leaving';
import { uiChannel } from '@/message-channels';
import { moveTo } from '@/ui/core/drag';
import { DialogFrame } from './dialog-frame';
import { dialogManager } from './dialog-manager';
import { findRefusedField } from './refused-field';
import { tellFailure } from './tell-failure';

/**
 * Runs when the user validates; exactly true closes the dialog. While a promise is pending the dialog takes no second
 * validation, and its rejection is shown in the dialog, with all that was typed.
 */
export type Validation<Dialog = DialogPanel> = (this: Dialog) => unknown;

/** What the server may say about the dialog that it fills. */
export interface DialogPayload {
  width?: number | string;
  height?: number | string;
  modal?: boolean;
  title?: string;
}

export interface DialogOptions {
  /** The body of a dialog that asks the server for none. */
  content?: { html?: Markup };
  /** Runs before it closes; false keeps it open. */
  handleClose?(this: DialogPanel): unknown;
  /** What Escape and the close box do, where that isn't what the cancel button does; false keeps it open. */
  onDismiss?(this: DialogPanel): unknown;
  /** Shown when the body can't be had. */
  errorLabel?: Markup;
  closeLabel?: Markup;
  validateLabel?: Markup;
  /** False leaves the close box out. */
  close?: boolean;
  /** It has no way out but its main button. */
  mandatory?: boolean;
  style?: { top?: string | number };
  resizable?: boolean;
  editable?: boolean;
  modal?: boolean;
  /** Remembers its place and size: under this name, or under its id. */
  storeWindowPosition?: boolean | string;
}

interface Attributes {
  visible: boolean;
  modal: boolean;
  fixedcenter: boolean;
  label: Markup;
  resizable: boolean;
  editable: boolean;
  /** The class of a banner above the body. */
  banner_css: string | false;
  x?: number;
  y?: number;
  xy?: [number, number];
  /** The server's forms bring values of their own. */
  [name: string]: unknown;
}

const MARGIN = 20;
/** The base of the classic dialogs: a title, a body that is given or that the server draws, and a footer. */
export class DialogPanel<Payload = object> {
  /** The address of the page that fills the body. */
  path = '';
  /** In milliseconds; -1 for the usual limit. */
  timeout = -1;
  jsonContent: Omit<JsonAnswer<Payload & DialogPayload>, 'html'> & { html?: Markup };
  paramsRecive?: Payload & DialogPayload;
  /** While it waits for its body: the user hasn't asked for something else since. */
  isWanted = true;
  /** Its id is in use: it will never show. */
  alreadyFound: boolean;
  /** Ends when it closes. */
  readonly owner = new Owner();
  protected readonly frame: DialogFrame;
  private readonly attributes: Attributes;
  private isValidating = false;
  private isClosing = false;
  /** Somebody has deleted what it is about. */
  private hasLostSubject = false;
  private hasOwnTitle = false;

  constructor(
    readonly id: string,
    private readonly onValidate?: Validation<never> | false | null,
    protected readonly options: DialogOptions = {},
  ) {
    const { content, resizable = false, editable = true, modal = false } = options;
    this.jsonContent = content ?? { html: '' };
    this.alreadyFound = byId(id) !== null || !dialogManager.tryRegisterDialog(this);
    this.frame = new DialogFrame(id);
    const label = html`${settings.QIV_MAIN_TITLE}`;
    this.attributes = {
      visible: false,
      fixedcenter: true,
      banner_css: false,
      label,
      modal,
      resizable,
      editable,
    };
  }

  get<Name extends keyof Attributes>(name: Name): Attributes[Name] {
    const { left: x, top: y } = this.frame.surface.getBoundingClientRect();
    const place = this.attributes.visible && { x, y, xy: [x, y] satisfies [number, number] };
    const attributes: Attributes = { ...this.attributes, ...place };
    return attributes[name];
  }

  set<Name extends keyof Attributes>(name: Name, value: Attributes[Name]): void {
    const { attributes } = this;
    attributes[name] = value;
    if (name === 'label') this.hasOwnTitle = true;
    if (name === 'xy') [attributes.x, attributes.y] = attributes.xy ?? [];
    if (!attributes.visible) return;
    if (name === 'label') this.createHeader();
    if (name === 'editable') this.createFooter();
    if (name === 'x' || name === 'y' || name === 'xy') this.moveToAttributes();
  }

  setEditable(editable: boolean): void {
    this.set('editable', editable);
  }

  addClass(names: string): void {
    this.frame.container.classList.add(...names.split(' ').filter(Boolean));
  }

  getBody(): HTMLElement {
    return this.frame.body;
  }

  getFooter(): HTMLElement {
    return this.frame.footer;
  }

  getForm(): HTMLFormElement | null {
    return this.frame.body.querySelector('form');
  }

  /** The values of its form by name; a name that comes several times gives a list. */
  getData(): Record<string, string | string[]> {
    const form = this.getForm();
    const data = form ? readForm({ id: form }) : new FormData();
    const entries = [...new Set(data.keys())].map((name) => {
      const values = data.getAll(name).filter((value) => typeof value === 'string');
      return [name, values.length === 1 && !name.endsWith('[]') ? values[0]! : values] as const;
    });
    return Object.fromEntries(entries);
  }

  setContent(content: { html?: Markup }): void {
    this.jsonContent = content;
    if (this.attributes.visible) this.drawBody();
  }

  setBody(markup: Markup): void {
    this.setContent({ html: markup });
  }

  /** Asks for its body, if it has a path, and shows. */
  initAndShow(): void {
    this.alreadyFound ||= this.owner.hasEnded || !dialogManager.reserve(this);
    if (this.alreadyFound) return;
    this.owner.onEnd(() => dialogManager.unRegisterDialog(this));
    if (this.path) void this.fetchAndShow();
    else this.render();
  }

  /** Runs once the body is in the page; callers put their own in its place. */
  onRendering(): void {}

  onSuccess(_answer: JsonAnswer): void {}

  onFailure(error: unknown): void {
    if (isAborted(error)) return;
    this.hasLostSubject ||= isMissing(error);
    if (this.owner.hasEnded) return tellFailure(error);
    this.showProblem(describeFailure(error), findRefusedField(error, this.frame.body));
  }

  /** Validates. Without a handler, and when the handler itself calls it, the form is posted to its action. */
  handleSubmit(): void {
    if (this.frame.life?.isSending) return;
    if (this.isValidating || !this.onValidate) return this.settle(this.submit().then(() => true));
    this.showProblem(noHtml);
    this.isValidating = true;
    try {
      const result: unknown = Reflect.apply(this.onValidate, this, []);
      if (result instanceof Promise) this.settle(result);
      else if (result === true) this.handleClose();
    } finally {
      this.isValidating = false;
    }
  }

  /** Posts its form, files included, to the form's action. */
  async submit(): Promise<void> {
    const form = this.getForm();
    if (!form) return;
    const upload = form.querySelector('input[type="file"]') !== null;
    const url = form.getAttribute('action') || 'ajax.php?';
    this.onSuccess(await fetchAnswer(url, '', { form: { id: form, upload }, changes: true }));
  }

  /** Closes at once, unless the close hook refuses. */
  handleClose(): boolean {
    if (this.owner.hasEnded) return true;
    // A hook may close the dialog itself.
    if (!this.isClosing) {
      this.isClosing = true;
      try {
        if (this.options.handleClose?.call(this) === false) return this.owner.hasEnded;
      } finally {
        this.isClosing = false;
      }
    }
    this.destroy();
    return true;
  }

  /** Closes without asking the hook. */
  destroy(): void {
    this.attributes.visible = false;
    this.owner.end();
    if (this.hasLostSubject) uiChannel.trigger('dialog:missing');
    this.hasLostSubject = false;
  }

  /** Says why the dialog stays open: at the field that is to blame, or above the buttons. */
  showProblem(message: Html, field?: HTMLElement | null): void {
    this.frame.life?.refuse(message, field);
  }

  // Its style makes it as large as its content and keeps it inside the window.

  setWidth(width: number): void {
    this.frame.surface.style.width = `${width}px`;
  }

  setHeight(height: number): void {
    this.frame.surface.style.height = `${height}px`;
  }

  setMinWidth(width: number): void {
    this.frame.surface.style.minWidth = `min(${Math.max(width, 300)}px, 100vw - ${MARGIN}px)`;
  }

  setMinHeight(height: number): void {
    this.frame.surface.style.minHeight = `min(${Math.max(height, 200)}px, 100dvh - ${MARGIN}px)`;
  }

  updateSize(): void {
    this.frame.fit();
  }

  updatePosition(): void {
    this.frame.fit();
  }

  updateSizeAndPosition(): void {
    this.frame.fit();
  }

  applyParameters({ width, height, modal, title }: DialogPayload = {}): void {
    if (width) this.setWidth(Number.parseInt(String(width), 10));
    if (height) this.setHeight(Number.parseInt(String(height), 10));
    if (modal !== undefined) this.set('modal', modal);
    if (title && !this.hasOwnTitle) this.set('label', html`${title}`);
  }

  /** Takes the attributes that the server's markup carries. */
  initParametersFromMarkup(): void {
    for (const { id, value } of byId(`container${this.id}`)?.querySelectorAll<HTMLInputElement>(
      '.editInput',
    ) ?? []) {
      if (id === 'label') this.set(id, html`${value}`);
      else this.set(id, id === 'modal' ? value === 'true' : value);
    }
  }

  protected createHeader(): void {
    showFragment(this.frame.title, asHtml(this.attributes.label));
  }

  protected createFooter(): void {}

  protected drawBody(content = asHtml(this.jsonContent.html)): void {
    const banner = this.attributes.banner_css;
    const inner = banner
      ? html`<div class="dialogQIVBannerContainer">
          <div class="${banner}"></div>
          ${content}
        </div>`
      : content;
    showFragment(this.frame.body, html`<div id="bdQIV${this.id}" class="qivBodyEmbeder">${inner}</div>`);
  }

  /** Whether the server's answer holds what this kind of dialog shows. */
  protected canShow(answer: JsonAnswer): boolean {
    return answer.html !== undefined || Object.keys(answer.YUIParam ?? {}).length > 0;
  }

  /** Others must be answered. */
  get isClosable(): boolean {
    return this.options.close !== false && !this.options.mandatory;
  }

  private async fetchAndShow(): Promise<void> {
    const [, url = this.path, data = ''] = /^(.*?\.php\?)(.*)$/s.exec(this.path) ?? [];
    const { signal } = this.owner;
    const stopWaiting = showPageWaiting();
    // Whoever has gone on would find it over another page, where it takes what he types. One that must be answered comes.
    const leave = () => this.options.mandatory || this.destroy();
    noteAsk();
    const giveWay = () => void (this.isWanted = !this.isClosable);
    uiChannel.on('page:left', leave).on('page:question', leave).on('page:asked', giveWay);
    try {
      const timeout = Math.max(this.timeout, 0);
      const answer = await fetchAnswer<Payload & DialogPayload>(url, data, { signal, timeout });
      if (!this.canShow(answer))
        throw new RequestFailure('unreadable', { status: 200, statusText: '', responseText: '' });
      if (!this.isWanted) return this.destroy();
      this.jsonContent = answer;
      this.render();
    } catch (error) {
      this.hasLostSubject = isMissing(error);
      this.destroy();
      if (this.isWanted) tellFailure(error, this.options.errorLabel);
    } finally {
      uiChannel.off(null, leave).off(null, giveWay);
      stopWaiting();
    }
  }

  private render(): void {
    const { frame, options, attributes } = this;
    document.body.append(frame.container);
    dialogManager.registerDialog(this);
    this.paramsRecive = this.jsonContent.YUIParam;
    this.applyParameters(this.paramsRecive);
    this.drawBody();
    this.initParametersFromMarkup();
    this.createHeader();
    this.createFooter();
    const top = pageState.mode === 'minimum' ? 100 : Number.parseInt(String(options.style?.top), 10);
    if (top >= 0) frame.container.style.setProperty('--top', `${top}px`);
    frame.container.classList.toggle('dialogQIV--from-top', top >= 0 || !attributes.fixedcenter);
    const { storeWindowPosition: memory } = options;
    frame.open(this.owner, {
      modal: attributes.modal,
      resizable: attributes.resizable,
      closable: this.isClosable,
      memory: memory === true ? this.id : memory || undefined,
      onClose: options.mandatory
        ? undefined
        : () => (options.onDismiss ? options.onDismiss.call(this) : this.handleClose()),
      onEnter: () => this.attributes.editable && this.handleSubmit(),
    });
    attributes.visible = true;
    if (attributes.x !== undefined || attributes.y !== undefined) this.moveToAttributes();
    this.onRendering();
  }

  private moveToAttributes(): void {
    const { left, top } = this.frame.surface.getBoundingClientRect();
    moveTo(this.frame.surface, { left: this.attributes.x ?? left, top: this.attributes.y ?? top });
  }

  private settle(validation: Promise<unknown>): void {
    const sending = this.frame.life?.send(validation) ?? validation;
    sending
      .then((result) => result === true && this.handleClose())
      .catch((error: unknown) => this.onFailure(error));
  }
}

declare module '@/message-channels' {
  interface UiNotifications {
    /** A dialog has closed whose subject had been deleted meanwhile: the page may still show that. */
    'dialog:missing'(): void;
  }
}
