import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { removeNode, type Owner } from '@classic/shell/owner';
import { html, type Html } from '@/lib/html';
import DialogLife from '@/ui/core/dialog-life';
import { makeDraggable, makeResizable, moveTo, type Place, type Size } from '@/ui/core/drag';
import { borrowFocus, trapFocus } from '@/ui/core/focus';
import { iconButton } from '@/ui/core/icon-button';
import { openLayer } from '@/ui/core/layers';
import { lockScroll } from '@/ui/core/scroll-lock';

interface FrameOptions {
  modal: boolean;
  resizable: boolean;
  closable: boolean;
  /** The name under which its place and size are remembered. */
  memory?: string;
  /** By the close box or Escape, which do nothing without it. False when it stays. */
  onClose?(): unknown;
  /** For what comes by itself, Enter is left out: the user may be writing. */
  onEnter?(): void;
}

export interface DialogButton {
  /** Part of its id; "Validate" is the main one. */
  name: 'Cancel' | 'Validate';
  label: Html;
  press(): void;
}

const SMALLEST = { width: 300, height: 200 };
/** Where Enter means something of its own. */
const OWN_ENTER =
  'textarea, button, a[href], summary, [role="tab"], [role="button"], [contenteditable], .nosubmit, input:is([type="button"], [type="submit"], [type="reset"], [type="file"])';
const FIELD =
  'input:not([type="hidden"], [readonly], :disabled), select:not(:disabled), textarea:not([readonly], :disabled)';

/** The elements of a classic dialog: the kit's dialog under the ids and classes that the server's pages know. */
export class DialogFrame {
  readonly container: HTMLElement;
  readonly surface: HTMLElement;
  readonly title: HTMLElement;
  readonly body: HTMLElement;
  readonly footer: HTMLElement;
  /** Begins when it opens. */
  life?: DialogLife;

  constructor(private readonly id: string) {
    this.container = createNode(
      html`<div id="${id}_c" class="dialogQIV mdc-dialog mdc-dialog--open">
        <div id="${id}" class="mdc-dialog__surface" role="dialog" aria-labelledby="${id}_h" tabindex="-1">
          <div class="hd mdc-dialog__title">
            <h2 id="${id}_h" class="dialogTitle"></h2>
            ${iconButton('zelk-icon icon-close', T('main_close'), { class: 'container-close mdc-dialog__close-icon' })}
          </div>
          <div class="bd mdc-dialog__content"></div>
          <div class="ft"></div>
        </div>
      </div>`,
    );
    const part = (selector: string) => this.container.querySelector<HTMLElement>(selector)!;
    this.surface = part('.mdc-dialog__surface');
    this.title = part('.dialogTitle');
    this.body = part('.bd');
    this.footer = part('.ft');
  }

  setButtons(buttons: DialogButton[]): void {
    const group = createNode(html`<div id="gActionDialog${this.id}" class="mdc-dialog__actions"></div>`);
    for (const { name, label, press } of buttons) {
      const isDeletion = label.text === htmlLabel('main_delete').text;
      const look =
        name === 'Validate' &&
        `mdc-dialog__button--default ${isDeletion ? 'mdc-dialog__button--deletes' : ''}`;
      const button = createNode(
        html`<button type="button" id="button${name}${this.id}" class="mdc-button ${look}">${label}</button>`,
      );
      button.addEventListener('click', () => press());
      group.append(button);
    }
    showFragment(this.footer, buttons.length > 0 ? group : html``);
  }

  /** Has its body read out when it opens: for a dialog that is nothing but a message. */
  announce(): void {
    this.body.id = `${this.id}_b`;
    this.surface.setAttribute('role', 'alertdialog');
    this.surface.setAttribute('aria-describedby', this.body.id);
  }

  /** Lays it over the page until its owner ends. It is in the page already, with its content. */
  open(owner: Owner, options: FrameOptions): void {
    const { container, surface } = this;
    const closer = surface.querySelector('.container-close')!;
    const dismiss = () => options.onClose !== undefined && life.dismiss(options.onClose);
    const life: DialogLife = (this.life = new DialogLife(surface, dismiss));
    if (options.closable) closer.addEventListener('click', () => void dismiss());
    else closer.remove();
    surface.addEventListener('keydown', (event) => {
      if (!options.onEnter || event.key !== 'Enter' || event.defaultPrevented || event.isComposing) return;
      if (event.target instanceof Element && event.target.closest(OWN_ENTER)) return;
      event.preventDefault();
      const button = this.footer.querySelector<HTMLElement>('.mdc-dialog__button--default');
      if (event.repeat) return;
      if (button) button.click();
      else options.onEnter();
    });
    this.letMove(options);
    owner.onEnd(openLayer({ element: container, onEscape: () => void dismiss() }));
    owner.onEnd(() => life.end());
    owner.onEnd(options.modal ? this.holdFocus() : borrowFocus(surface, this.firstFocus()));
    owner.onEnd(() => removeNode(container));
    this.keepReachable();
  }

  /** Keeps a dialog that was moved inside the window; the others are centred by their style. */
  fit(): void {
    if (this.surface.style.position === 'fixed') moveTo(this.surface, this.surface.getBoundingClientRect());
    this.keepReachable();
  }

  /** The keyboard must be able to scroll a long text. */
  private keepReachable(): void {
    if (this.body.scrollHeight > this.body.clientHeight) this.body.tabIndex = 0;
  }

  private firstFocus(): HTMLElement {
    const fields = [...this.body.querySelectorAll<HTMLElement>(FIELD)];
    const first =
      this.body.querySelector<HTMLElement>('[autofocus]') ??
      fields.find((field) => field.offsetParent !== null) ??
      this.surface;
    // Whoever changes a text writes on behind it; browsers begin before it.
    if (first instanceof HTMLTextAreaElement) first.setSelectionRange(first.value.length, first.value.length);
    return first;
  }

  private holdFocus(): () => void {
    this.surface.setAttribute('aria-modal', 'true');
    this.container.append(createNode(html`<div id="${this.id}_mask" class="mdc-dialog__scrim"></div>`));
    const unlock = lockScroll();
    const trap = trapFocus(this.surface, () => this.firstFocus()).activate();
    return () => {
      trap.deactivate();
      unlock();
    };
  }

  private letMove({ resizable, memory }: FrameOptions): void {
    const { surface } = this;
    const known = memory ? recall(memory) : {};
    const remember = (change: Place | Size) => memory && store(memory, Object.assign(known, change));
    makeDraggable(surface, this.title.parentElement!, remember);
    if (resizable) {
      makeResizable(surface, remember, SMALLEST);
      // Centred, it would grow to both sides and run away under the pointer.
      const pin = () => moveTo(surface, surface.getBoundingClientRect());
      for (const handle of surface.querySelectorAll('.resize-handle'))
        handle.addEventListener('pointerdown', pin);
    }
    const { width, height, left, top } = known;
    if (width && height) Object.assign(surface.style, { width: `${width}px`, height: `${height}px` });
    if (left !== undefined && top !== undefined) moveTo(surface, { left, top });
  }
}

function recall(name: string): Partial<Place & Size> {
  try {
    return { ...JSON.parse(localStorage.getItem(`classic-dialog.${name}`) ?? '{}') };
  } catch {
    return {};
  }
}

function store(name: string, box: Partial<Place & Size>): void {
  try {
    localStorage.setItem(`classic-dialog.${name}`, JSON.stringify(box));
  } catch {
    // A full or forbidden storage only forgets the dialog's place.
  }
}
