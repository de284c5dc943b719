/*
 * Sends one file at a time to the server with a progress display, and lets its creator judge the
 * answer. A file that is dropped, chosen or pasted goes through uploadFileWithXHR, whose end leads
 * either to onUploadComplete or to onError. The drop zone holds one node per state, and setState
 * shows one of them; the current state also decides whether another file is accepted. One of the
 * two render methods has to come first: the drop zone has all the states, while the plain field
 * has none and leaves the telling to the callbacks and the notice.
 */
import { platformUrl } from '@classic/shell/io/addresses';
import { findChangedFile } from '@/lib/helpers/changed-file';
import { describeFailure, RequestFailure } from '@classic/shell/io/failure';
import { stringifyRequest, type Fields } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { Owner, ownerOf } from '@classic/shell/owner';
import { html, textOf, type Html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import { noteChange } from '@/lib/mvc';
import { addQuery } from '@/lib/helpers-urls';
import { noteInput, sendGuarded } from '@/ui/core/input-guard';

/**
 * Fetched on demand, and ahead of time as soon as an upload starts.
 */
const loadNotice = lazy(() => import('./upload-notice'));

const defaultLabels = () => ({
  drop_here: T('ddupload_drop_here_file'),
  or_browse: T('ddupload_or_browse'),
  or_browse_short: T('ddupload_or_browse_short'),
  select_computer: T('ddupload_select_computer'),
  can_release: T('ddupload_can_release'),
  uploading: T('ddupload_uploading'),
  error_sorry: T('ddupload_sorry'),
  error_details: T('ddupload_error'),
  error_retry: T('ddupload_retry'),
});

type Labels = Record<keyof ReturnType<typeof defaultLabels>, Markup>;

export interface UploaderOptions {
  /** From the platform's root. */
  url: string;
  /** Tells the uploaders of one page apart. */
  suffix?: string;
  labels?: Partial<Labels>;
  requestParams?: Fields;
  /** It refuses the answer by calling `onError`, or by throwing. */
  uploadCallback?(answer: string, name: string, size: number, type: string): unknown;
  /** Gets what the server says, if it does. */
  errorCallback?(reason?: Html): void;
  fileInputName?: string;
}

/**
 * These are places in the list of states that renderDropzone builds, so both must keep the same
 * order.
 */
const [INITIAL, HOVER, UPLOADING, ERROR] = [0, 1, 2, 3];

/** Whoever signs in again can send the same file. */
const refusesFile = ({ status }: XMLHttpRequest) => status >= 400 && status < 500 && status !== 401;

/** The page's pastes go to the uploader that was drawn last. */
let pasting: Owner | undefined;

const stateNode = (className: string, content: Html) =>
  createNode(html`<div class="dropzone-container ${className}">${content}</div>`);

/** Uploads one file that is dropped, chosen or pasted, and hands the server's answer to its creator. */
export class DDFileUploader {
  readonly baseName = 'dd-file-uploader';
  readonly key: string;
  readonly labels: Labels;
  readonly baseUrl: string;
  readonly requestParams: Fields;
  readonly fileInputName: string;
  uploadCallback: UploaderOptions['uploadCallback'];
  errorCallback: UploaderOptions['errorCallback'];
  /**
   * Empty until a drop zone is drawn. With the plain field it stays so, and setState then merely
   * records the number.
   */
  states: HTMLElement[] = [];
  currentState = -1;
  dropZone?: HTMLElement;
  progressBar?: HTMLProgressElement;

  private form?: HTMLFormElement;
  private input?: HTMLInputElement;
  /** What didn't get through: "Try again" sends it once more. A refused file makes way for another. */
  private unsent?: File;
  /**
   * Kept for the notice of a failure, which may appear far from the field.
   */
  private fileName = '';

  constructor(cfg: Partial<UploaderOptions> = {}) {
    if (!cfg.url)
      throw new Error(
        "[MISSING URL] There's no point in instantiating a file uploader without a URL to upload the file to.",
      );
    // Becomes the id of the form, so two uploaders in one page need different suffixes.
    this.key = cfg.suffix ? `${this.baseName}-${cfg.suffix}` : this.baseName;
    // Labels can be replaced one by one; those not given keep their defaults.
    this.labels = { ...defaultLabels(), ...cfg.labels };
    this.baseUrl = cfg.url;
    this.requestParams = cfg.requestParams ?? {};
    this.fileInputName = cfg.fileInputName ?? 'file';
    // Bound to the uploader, so that a callback written as a plain function can call this.onError
    // to refuse an answer.
    this.uploadCallback = cfg.uploadCallback?.bind(this);
    this.errorCallback = cfg.errorCallback?.bind(this);
  }

  render(): HTMLFormElement {
    return this.renderDragAndDropUpload();
  }

  renderDragAndDropUpload(): HTMLFormElement {
    const form = this.createForm(this.key);
    const input = form.appendChild(this.renderInputField());
    // The field only serves to open the file picker. Being hidden also tells uploadFileFromInput
    // to empty it after use.
    input.hidden = true;
    input.addEventListener('change', (event) => this.uploadFileFromInput(event));
    form.append(this.renderDropzone());
    // Needs the nodes that renderDropzone has just made.
    this.setState(INITIAL);
    // Ends the paste listener of the uploader drawn before, or one paste would start two uploads.
    pasting?.end();
    pasting = new Owner(ownerOf(form).signal);
    document.addEventListener('paste', (event) => this.onPaste(event), { signal: pasting.signal });
    return form;
  }

  /** A plain field, which sends only by its button. */
  renderInputFieldUpload(): HTMLFormElement {
    const form = this.createForm(this.key);
    const button = createNode(
      html`<button type="button" class="mdc-button">${T('ddupload_submit')}</button>`,
    );
    button.addEventListener('click', (event) => this.uploadFileFromInput(event));
    const kind = createNode(html`<input type="hidden" name="content_type" value="text" />`);
    form.append(this.renderInputField(), button, kind);
    return form;
  }

  renderInitialState(): HTMLElement {
    return stateNode(
      '',
      html`<button type="button" class="dropzone-label-button upload__select">
          ${asHtml(this.labels.select_computer)}
        </button>
        <div class="dropzone-label-small upload__drop">${asHtml(this.labels.or_browse_short)}</div>`,
    );
  }

  renderOnHoverState(): HTMLElement {
    return stateNode('', html`<div class="dropzone-label-main">${asHtml(this.labels.can_release)}</div>`);
  }

  renderUploadingState(): HTMLElement {
    // The node of this state is reused for each upload, so the bar has to be set back to 0 at
    // every start.
    const node = stateNode(
      'dragover',
      html`<progress max="100" value="0" aria-label="${T('ddupload_uploading')}">0</progress>
        <div class="dropzone-label-main">${asHtml(this.labels.uploading)}</div>`,
    );
    this.progressBar = node.querySelector('progress')!;
    return node;
  }

  renderErrorState(): HTMLElement {
    // The small line is empty until onError fills it with the reason.
    return stateNode(
      'error',
      html`<i class="dropzone-icon icon-warning" aria-hidden="true"></i>
        <div class="dropzone-label-main">${asHtml(this.labels.error_sorry)}</div>
        <div class="dropzone-label-small"></div>
        <button type="submit" class="btn-dd-error-retry mdc-button">
          ${asHtml(this.labels.error_retry)}
        </button>`,
    );
  }

  setState(state: number): void {
    const zone = this.dropZone;
    // Must be asked before the nodes are hidden, as hiding the focused button can lose the focus.
    // It then moves to the button of the new state, or to the zone where there is none, as during
    // an upload.
    const hadFocus = zone?.contains(document.activeElement);
    this.currentState = state;
    zone?.setAttribute('aria-busy', String(state === UPLOADING));
    for (const [index, node] of this.states.entries()) node.hidden = index !== state;
    zone?.classList.toggle('error', state === ERROR);
    zone?.classList.toggle('upload__zone--over', state === HOVER);
    if (hadFocus) (this.states[state]?.querySelector('button') ?? zone)?.focus();
  }

  uploadFileFromInput(event: Event): void {
    event.preventDefault();
    event.stopPropagation();
    // Without a chosen file this leads back to the initial state.
    this.uploadFileWithXHR(this.input?.files?.[0]);
    // Else the same file couldn't be chosen again.
    if (this.input?.hidden) this.input.value = '';
  }

  uploadFileWithXHR(file?: File | null): void {
    // A retry has already handed over its file as the argument, so forgetting it here loses
    // nothing. If this attempt fails too, the file is kept anew.
    this.unsent = undefined;
    if (!file) return this.setState(INITIAL);
    this.fileName = file.name;
    // A failure must be told without a connection, too.
    loadNotice.preload();
    this.setState(UPLOADING);
    this.showProgress(0);
    const body = new FormData();
    body.append(this.fileInputName, file);
    const request = new XMLHttpRequest();
    // Rounded down, so 1999 of 2000 bytes show 99, and 100 means that everything has been sent.
    request.upload.addEventListener('progress', ({ lengthComputable, loaded, total }) => {
      if (lengthComputable) this.showProgress(Math.floor((loaded * 100) / total));
    });
    // "loadend" follows success, failure and abort alike, so the guard against leaving the page
    // ends in each case. The outcome is read from the status afterwards.
    const arrival = new Promise((resolve) => request.addEventListener('loadend', resolve));
    void sendGuarded(arrival).then(async () => {
      // Any other status, even another one of success, is handled as a failure.
      if (request.status === 200)
        return this.onUploadComplete(request.responseText, file.name, file.size, file.type);
      // Status 0 means that no answer came, for which a file changed since it was chosen can be
      // the reason. That is looked up only in this case.
      const changedFile = request.status ? undefined : await findChangedFile(body);
      // After 0, 500 or 401 the same file can be sent again. After 422, or if the file has
      // changed, nothing is kept, and "Try again" leads back to the initial state.
      if (!refusesFile(request) && !changedFile) this.unsent = file;
      const response = Object.assign(request, { changedFile });
      this.onError(describeFailure(new RequestFailure(request.status ? 'status' : 'unreachable', response)));
    });
    // An address that begins with two slashes would be read as the name of another host:
    // "//ajax.php" becomes "/ajax.php".
    const address = platformUrl(this.baseUrl).replace(/^\/{2,}/, '/');
    request.open('POST', addQuery(address, stringifyRequest(this.requestParams)));
    request.send(body);
  }

  async onUploadComplete(response: string, name: string, size: number, type: string): Promise<void> {
    // Comes before the callback, so it also happens when the callback then refuses the answer.
    noteChange();
    try {
      // Awaited, so that a rejected promise counts as a refusal just like a thrown error. The
      // error itself goes to the console; the user sees the general label.
      await this.uploadCallback?.(response, name, size, type);
    } catch (error) {
      console.warn(error);
      this.onError();
    }
    // The callback may have called onError and returned normally; the error must then stay in
    // sight, without a notice of success.
    if (this.currentState === ERROR) return;
    this.setState(INITIAL);
    // The file has arrived, whether or not that can be said.
    await loadNotice()
      .then((tell) => tell())
      .catch(console.warn);
  }

  /** Without a reason of the server's, the labels say what may be wrong. */
  onError(said?: Html): void {
    const reason = said ?? asHtml(this.labels.error_details);
    const details = this.states[ERROR]?.querySelector('.dropzone-label-small');
    // The reason is filled in while its node may still be hidden, so the error state appears
    // complete.
    if (details) showFragment(details, reason);
    this.setState(ERROR);
    // The user has gone on, maybe to another document, or the page has drawn the zone anew.
    if (this.form?.isConnected === false || this.form?.checkVisibility?.() === false) {
      // The notice takes plain text, so the markup of the labels and the reason is removed.
      const texts = [this.labels.error_sorry, reason].map((text) => textOf(text.toString()));
      void loadNotice()
        .then((tell) => tell([this.fileName, ...texts].join('\n'), true))
        .catch(console.warn);
    }
    // Gets what was passed in, not the label that stands in for it, so undefined means that no
    // reason is known.
    this.errorCallback?.(said);
  }

  createForm(key: string): HTMLFormElement {
    this.form = createNode<HTMLFormElement>(
      html`<form id="${key}" class="dd-file-uploader-container"></form>`,
    );
    // The retry button is of the submit type, and Enter can submit a form as well; either would
    // load another page.
    this.form.addEventListener('submit', (event) => event.preventDefault());
    return this.form;
  }

  renderInputField(): HTMLInputElement {
    this.input = createNode<HTMLInputElement>(
      html`<input type="file" name="${this.fileInputName}" aria-label="${T('ddupload_select_computer')}" />`,
    );
    return this.input;
  }

  renderDropzone(): HTMLElement {
    // Can be focused by code but not by the Tab key, which setState needs for states without a
    // button.
    const zone = createNode(html`<div class="dropzone upload__zone" tabindex="-1" aria-live="polite"></div>`);
    zone.title = textOf(`${this.labels.drop_here.toString()} ${this.labels.or_browse.toString()}`);
    // In the order of the state numbers.
    this.states = [
      this.renderInitialState(),
      this.renderOnHoverState(),
      this.renderUploadingState(),
      this.renderErrorState(),
    ];
    zone.append(...this.states, createNode(html`<div class="dropzone-mask"></div>`));
    zone.addEventListener('click', (event) => {
      event.preventDefault();
      const isRetry = (event.target as Element).closest('.btn-dd-error-retry');
      // After a failure, a press anywhere in the zone leaves the error. Only the retry button
      // passes the kept file on; otherwise the missing file brings back the initial state. In the
      // other states a press opens the picker, whose field stands beside the zone, so its own
      // click doesn't come back here.
      if (this.currentState === ERROR) this.uploadFileWithXHR(isRetry && this.unsent);
      else if (this.isFree()) this.input?.click();
    });
    zone.addEventListener('dragover', (event) => {
      // Without this the browser wouldn't allow a drop here. It is also done while an upload runs,
      // so that a file dropped then is ignored instead of opened.
      event.preventDefault();
      if (this.isFree()) this.setState(HOVER);
    });
    zone.addEventListener('dragleave', () => {
      // Other states stay: a drag that passes over a running upload must not hide its progress.
      if (this.currentState === HOVER) this.setState(INITIAL);
    });
    zone.addEventListener('drop', (event) => {
      event.preventDefault();
      if (!this.isFree()) return;
      // A chosen file tells it by itself.
      noteInput(zone);
      // Dropped text has no file, which sets the zone back from its hover state.
      this.uploadFileWithXHR(event.dataTransfer?.files[0]);
    });
    return (this.dropZone = zone);
  }

  isUploading(): boolean {
    return this.currentState === UPLOADING;
  }

  hasFailed(): boolean {
    return this.currentState === ERROR;
  }

  /** A document's list of media switches its uploader off by that class. */
  private isFree(): boolean {
    // A failed upload doesn't count as busy, so another file can be dropped straight onto the
    // error.
    return !this.isUploading() && !this.form?.classList.contains('disable_file_uploader');
  }

  private onPaste(event: ClipboardEvent): void {
    const file = event.clipboardData?.files[0];
    const area = byId(`attach_${String(this.requestParams.id_art)}`);
    // A paste without a file is left to the page, and so is one while the matching attachment area
    // is absent or out of sight. Only a paste that is taken has its default action stopped.
    if (!file || !area?.checkVisibility() || !this.isFree()) return;
    event.preventDefault();
    this.uploadFileWithXHR(file);
  }

  private showProgress(percentage: number): void {
    // The plain field has no bar. The number is also written as the element's text.
    if (this.progressBar) Object.assign(this.progressBar, { value: percentage, textContent: percentage });
  }
}
