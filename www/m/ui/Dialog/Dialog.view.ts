import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Region, View, type AnyModel, type AnyView, type ViewClass } from '@/lib/mvc';
import DialogLife from '@/ui/core/dialog-life';
import { div } from '@/ui/core/div';
import { makeDraggable } from '@/ui/core/drag';
import { pressOnEnter } from '@/ui/core/enter';
import { trapFocus } from '@/ui/core/focus';
import { openLayer } from '@/ui/core/layers';
import { lockScroll } from '@/ui/core/scroll-lock';
import MDCButton from '@/ui/mdc-button/mdc-button.view';
import UIView from '@/ui/UIView/UIView.view';
import { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import WaitingMessageView from './WaitingMessage.view';

/** The view inside a dialog. When its work is done it closes the dialog, or triggers "dialog:close". */
export interface DialogContent extends AnyView {
  parentDialog?: Dialog;
  /**
   * Runs when the user confirms. A dialog that waits can be used again when this answers false or a promise that
   * fails, or when the view triggers "errors".
   */
  onSubmit?(): unknown;
}

export interface DialogOptions {
  title?: string | null;
  /** A text; markup only as `html`. */
  message?: string | Html | null;
  childView?: ViewClass | AnyView | null;
  childViewOptions?: { onSuccess?: unknown; model?: unknown };
  confirmButton?: boolean;
  cancelButton?: boolean;
  confirmLabel?: string | null;
  cancelLabel?: string | null;
  waitLabel?: string | null;
  /** The class of both buttons. */
  actionButtonClass?: string;
  /** Answering false keeps the dialog open. */
  onConfirm?(this: Dialog): unknown;
  onCancel?(): void;
  /** Called however the dialog closes. */
  onClose?(this: Dialog): void;
  /** Shows that something is under way from the moment when the user confirms. */
  waitOnConfirm?: boolean;
  /** Pixels, or any width. */
  maxWidth?: number | string;
  draggable?: boolean;
  /** Leaves the page shaded for the dialog that follows at once. */
  keepOverlay?: boolean;
  /** Raises it above the dialogs of classic pages. */
  containerZIndex?: number | null;
  customClassName?: string;
  /** False leaves the first focus to the content; of a question, to the button that changes nothing. */
  confirmAutofocus?: boolean;
}

const FADE = 220;
const FIELDS = 'input:not([type="hidden"]), select, textarea, [contenteditable="true"]';

class MessageView extends View<{ message: string | Html }> {
  className() {
    return 'dialog_message';
  }

  template() {
    return html`${this.options.message}`;
  }
}

const isPromise = (value: unknown): value is PromiseLike<unknown> =>
  typeof (value as PromiseLike<unknown> | undefined)?.then === 'function';

/** Where dialogs lie. A new one is made when something else has been opened above the one before. */
function dialogLayer(): HTMLElement {
  const last = document.body.lastElementChild as HTMLElement;
  if (last.matches('.dialog-viewport')) return last;
  const layer = div('dialog-viewport');
  document.body.append(layer);
  return layer;
}

/** A question or a view over the shaded page. It opens when it is created, and is gone when it closes. */
export default class Dialog extends UIView<DialogOptions> {
  declare childView?: DialogContent;
  declare private layer: HTMLElement;
  declare private shade: HTMLElement;
  declare private wrapper: HTMLElement;
  declare private closeIcon: ZELKBtn;
  declare private life: DialogLife;
  declare private release: (() => void)[];

  constructor(options?: DialogOptions) {
    super(options);
    this.on('dialog:close', () => this.close());
    this.open();
  }

  defaultOptions(): Partial<DialogOptions> {
    return { confirmButton: true, cancelButton: true, actionButtonClass: 'mdc-button--secondary' };
  }

  className() {
    return `dialog ${this.options.customClassName ?? ''}`.trim();
  }

  attributes() {
    return { role: 'dialog', 'aria-modal': 'true', tabindex: '-1' };
  }

  regions() {
    return {
      content: '.dialog_content',
      cancel: '.dialog_cancel',
      confirm: '.dialog_confirm',
      wait: '.dialog_waitLabel',
    };
  }

  template() {
    const { title } = this.options;
    return html`<h2 class="dialog_title" id="${this.cid}-title" ${!title && html`hidden`}>${title}</h2>
      <div class="dialog_content"></div>
      <div class="dialog_wait" hidden>
        ${waitingBar()}
        <div class="dialog_waitLabel"></div>
      </div>
      <div class="dialog_footer mdc-dialog__actions">
        <div class="dialog_cancel"></div>
        <div class="dialog_confirm"></div>
      </div>`;
  }

  onRender() {
    const { title, maxWidth, confirmButton, cancelButton, confirmLabel, cancelLabel, waitLabel } =
      this.options;
    if (title) this.el.setAttribute('aria-labelledby', `${this.cid}-title`);
    if (maxWidth) this.el.style.maxWidth = typeof maxWidth === 'number' ? `${maxWidth}px` : maxWidth;
    const leave = () => this.life.abandon(() => this.cancel());
    if (cancelButton) this.addButton('cancel', cancelLabel ?? t('main:dialog.cancel'), leave);
    if (confirmButton)
      this.addButton('confirm', confirmLabel ?? t('main:dialog.confirm'), () => this.confirm());
    this.$('.dialog_footer').toggleClass('hidden', !(cancelButton || confirmButton) || !this.hasFooter());
    this.showChildView('wait', new WaitingMessageView({ msg: waitLabel ?? t('main:dialog.wait') }));
    this.addCloseIcon();
    this.showContent();
  }

  /** The button that confirms, which a form disables while it is incomplete. */
  getConfirmButton(): MDCButton | undefined {
    return this.getChildView('confirm') as MDCButton | undefined;
  }

  confirm(): void {
    const { waitOnConfirm, onConfirm, childViewOptions } = this.options;
    if (waitOnConfirm) this.setWaiting(true);
    if (onConfirm?.call(this) === false) {
      this.setWaiting(false);
      return;
    }
    const { childView } = this;
    if (!childView?.onSubmit) {
      this.close();
      return;
    }
    if (childViewOptions?.onSuccess != null) {
      Object.assign(childView.options, { onSuccess: childViewOptions.onSuccess });
    }
    void this.submit(childView);
  }

  cancel(): void {
    this.options.onCancel?.();
    this.close();
  }

  /** `destroyOverlay` takes the shade away even from a dialog that should leave it. */
  close(destroyOverlay = false): void {
    if (this.isDestroyed()) return;
    if (destroyOverlay) this.options.keepOverlay = false;
    this.options.onClose?.call(this);
    this.destroy();
  }

  /** Shows that something is under way; what was filled in stays. */
  setWaiting(waiting: boolean): void {
    if (this.isDestroyed()) return;
    this.$('.dialog_wait').prop('hidden', !waiting);
    this.life.setSending(waiting);
  }

  onBeforeDestroy() {
    this.life.end();
    for (const end of this.release) end();
    this.closeIcon.destroy();
  }

  onDestroy() {
    this.wrapper.remove();
    if (!this.options.keepOverlay) this.shade.classList.add('dialog-overlay--closing');
    setTimeout(() => {
      this.shade.remove();
      if (!this.layer.childElementCount) this.layer.remove();
    }, FADE);
  }

  private open(): void {
    const { containerZIndex, draggable } = this.options;
    const escape = () => this.life.dismiss(() => this.cancel());
    this.life = new DialogLife(this.el, escape);
    this.layer = dialogLayer();
    if (containerZIndex != null) this.layer.style.zIndex = String(containerZIndex);
    this.shade = div('dialog-overlay');
    this.shade.addEventListener('click', () => void this.life.dismiss(() => this.close()));
    this.wrapper = div('dialog-wrapper');
    this.wrapper.classList.toggle('draggable', Boolean(draggable));
    const place = document.createElement('div');
    this.wrapper.append(place);
    this.layer.append(this.shade, this.wrapper);
    new Region({ el: place, replaceElement: true }).show(this);
    if (draggable) makeDraggable(this.el, this.el.querySelector<HTMLElement>('.dialog_title')!);

    this.el.addEventListener('keydown', (event) => pressOnEnter(event, this.el, this.getConfirmButton()?.el));
    const trap = trapFocus(this.el, () => this.firstFocus());
    trap.activate();
    this.release = [openLayer({ onEscape: () => void escape() }), lockScroll(), () => trap.deactivate()];
  }

  private firstFocus(): HTMLElement {
    const content = this.el.querySelector('.dialog_content')!;
    return (
      content.querySelector<HTMLElement>('[autofocus], [data-autofocus]') ??
      content.querySelector<HTMLElement>(FIELDS) ??
      this.firstButton()?.el ??
      this.el
    );
  }

  private firstButton(): AnyView | undefined {
    const { confirmAutofocus, message } = this.options;
    if (confirmAutofocus !== false) return this.getConfirmButton();
    return message ? this.getChildView('cancel') : undefined;
  }

  private async submit(childView: DialogContent): Promise<void> {
    const result: unknown = childView.triggerMethod('submit');
    if (result === false) this.setWaiting(false);
    if (!isPromise(result)) return;
    this.setWaiting(true);
    try {
      await this.life.send(result);
    } finally {
      this.setWaiting(false);
    }
  }

  private showContent(): void {
    const { message, childView, childViewOptions } = this.options;
    if (message) {
      this.showChildView('content', new MessageView({ message }));
      // It is read out with the title.
      const content = this.el.querySelector('.dialog_content')!;
      content.id = `${this.cid}-message`;
      this.el.setAttribute('aria-describedby', content.id);
    } else if (childView) {
      const view: DialogContent =
        typeof childView === 'function' ? new childView(childViewOptions) : childView;
      view.parentDialog = this;
      this.childView = view;
      this.listenTo(view, 'errors', () => this.setWaiting(false));
      this.listenTo(view, 'dialog:close', () => this.close());
      this.showChildView('content', view);
    }
  }

  private hasFooter(): boolean {
    const model = this.options.childViewOptions?.model as Partial<AnyModel> | undefined;
    return model?.get?.('showFooter') !== false;
  }

  private addButton(region: 'cancel' | 'confirm', label: string, action: () => void): void {
    const isDeletion = label === t('main:common.delete');
    const look = `mdc-dialog__button--default ${isDeletion ? 'mdc-dialog__button--deletes' : ''}`;
    const button = new MDCButton({
      className: `${this.options.actionButtonClass} ${region === 'confirm' ? look : ''}`,
      attributes: { type: 'submit', tabindex: '0' },
      template: () => html`${label}`,
    });
    this.listenTo(button, 'MDCButton:interaction', action);
    this.showChildView(region, button);
  }

  private addCloseIcon(): void {
    this.closeIcon = new ZELKBtn({
      className: 'dialog_close',
      attributes: { 'aria-label': t('main:dialog.close') },
      icon: 'close',
      size: 'sm',
      round: true,
      flat: true,
    });
    this.closeIcon.on('click', () => void this.life.dismiss(() => this.close()));
    this.el.prepend(this.closeIcon.render().el);
  }
}
