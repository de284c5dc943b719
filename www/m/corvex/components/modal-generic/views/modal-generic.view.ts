import { Consts } from '@/consts';
import AlertActionsView from '@/corvex/components/alert-generic/views/alert-generic-actions.view';
import AlertView from '@/corvex/components/alert-generic/views/alert-generic.view';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { registerModules } from '@/lib/modules';
import { View } from '@/lib/mvc';
import type { ModalOptions } from '@/lib/shell/errors';
import { loadView, type ViewSource } from '@/lib/view-source';
import { ventChannel } from '@/message-channels';
import DialogLife from '@/ui/core/dialog-life';
import { trapFocus } from '@/ui/core/focus';
import { iconButton } from '@/ui/core/icon-button';
import { isHeldIn } from '@/ui/core/input-guard';
import { openLayer } from '@/ui/core/layers';
import { lockScroll } from '@/ui/core/scroll-lock';
import ModalButtonConfirm from './modal-button-confirm.view';

// Whoever asks can only name these. The alert comes with the modal, since it has to show when the connection is lost.
registerModules({
  'corvex/components/alert-generic/views/alert-generic.view': lazy(async () => ({ default: AlertView })),
  'corvex/components/alert-generic/views/alert-generic-actions.view': lazy(async () => ({
    default: AlertActionsView,
  })),
  'corvex/components/form-error-generic/views/form-error-generic.view': lazy(
    () => import('@/corvex/components/form-error-generic/views/form-error-generic.view'),
  ),
  'corvex/components/form-error-generic/views/form-error-generic-actions.view': lazy(
    () => import('@/corvex/components/form-error-generic/views/form-error-generic-actions.view'),
  ),
  'corvex/components/upload/views/upload-avatar.view': lazy(
    () => import('@/corvex/components/upload/views/upload-avatar.view'),
  ),
});

/** What a content may offer: where "Cancel" leads, with all that stands in it. */
interface StepContent {
  goBack?(): void;
}

/** What closes the modal when it is pressed itself. */
const CLOSES = '.qiv-modal, .qiv-modal-overlay, .qiv-modal-close';

/**
 * A modal that any part asks for by one record (`SHOW_MODAL`). Whoever asked hears the answer on the channel, with
 * the same record. It removes itself.
 */
export default class ModalView extends View<ModalOptions> {
  /** What was asked for, as it was given. */
  declare private record: ModalOptions;
  declare private pressed?: EventTarget | null;
  declare private release?: (() => void)[];
  declare private life: DialogLife;

  preinitialize(record: ModalOptions) {
    this.record = record;
  }

  className() {
    return 'generic-modal';
  }

  regions() {
    return { body: '.generic-modal__body', actions: '.generic-modal__actions' };
  }

  events() {
    return { mousedown: 'startPress', click: 'endPress' };
  }

  template() {
    const { title, contentText, footerClass } = this.record;
    return html`<div class="qiv-modal displayed">
      <div class="qiv-modal-overlay qiv-modal-close">
        <div class="dialog" role="dialog" aria-modal="true" aria-labelledby="${this.cid}-title" tabindex="-1">
          <div class="dialog_title">
            <h2 id="${this.cid}-title">${t(title)}</h2>
            ${iconButton('icon-close', t('main:dialog.close'), { class: 'qiv-modal-close' })}
          </div>
          <div class="dialog_content generic-modal__body">${contentText && t(contentText)}</div>
          <div class="mdc-dialog__actions generic-modal__actions ${footerClass}"></div>
        </div>
      </div>
    </div>`;
  }

  onRender() {
    const { record } = this;
    // Listeners are called in their order, so those below have looked before the topmost one goes.
    this.listenTo(ventChannel, Events.BUTTON_CONFIRM_MODAL, (values?: unknown) => {
      if (!this.isTopmost() || this.life.isSending) return;
      const validate = () => {
        ventChannel.trigger(Events.VALIDATE_MODAL, record, values);
        this.destroy();
      };
      // What the server refuses is told here, and can be mended.
      if (record.save) this.life.send(record.save(values)).then(validate, () => undefined);
      else validate();
    });
    this.listenTo(ventChannel, Events.BUTTON_CANCEL_MODAL, () => {
      if (!this.isTopmost()) return;
      ventChannel.trigger(Events.CANCEL_MODAL, record);
      this.destroy();
    });
    this.listenTo(ventChannel, Events.HIDE_MODAL, () => this.isTopmost() && this.destroy());

    const { contentView, actionsView, params, buttonPositiveLabel, buttonNegativeLabel } = record;
    if (contentView) {
      record.type = Consts.MODAL_VIEW;
      void this.showModule('body', contentView, { params });
    }
    if (record.type === Consts.MODAL_CONFIRM) {
      this.showChildView('actions', new ModalButtonConfirm({ buttonPositiveLabel, buttonNegativeLabel }));
    }
    if (actionsView) void this.showModule('actions', actionsView, params);
  }

  onAttach() {
    // What comes last in the page lies on top: an alert tells of whatever is open.
    document.body.append(this.el);
    const dialog = this.el.querySelector<HTMLElement>('.dialog')!;
    const trap = trapFocus(dialog, () => dialog);
    trap.activate();
    const escape = () => this.dismiss(() => this.destroy());
    this.life = new DialogLife(dialog, escape);
    this.release = [
      // What its form has sent goes on when "Cancel" takes the modal away.
      () => this.life.abandon(() => this.life.end()),
      openLayer({ onEscape: () => void escape() }),
      lockScroll(),
      () => trap.deactivate(),
    ];
  }

  onBeforeDestroy() {
    for (const end of this.release ?? []) end();
  }

  startPress(event: MouseEvent) {
    this.pressed = event.target;
  }

  endPress({ target }: { target: Element }) {
    // Whoever selects text and lets go beside the modal doesn't want to close it.
    const isWhole = !this.pressed || this.pressed === target;
    this.pressed = undefined;
    if (!isWhole || !target.matches(CLOSES)) return;
    void this.dismiss(() => {
      this.record.params?.onConfirm?.();
      this.destroy();
    });
  }

  /** Nobody needs to be asked about input that the content takes back with it. */
  private dismiss(close: () => unknown): boolean | Promise<boolean> {
    const content = this.getChildView('body') as StepContent | undefined;
    if (!content?.goBack || this.life.isSending || !isHeldIn(this.el)) return this.life.dismiss(close);
    content.goBack();
    return true;
  }

  /** Forms in dialogs speak on the same channel: what they say isn't meant for an alert that lies below them. */
  private isTopmost(): boolean {
    return [...document.querySelectorAll('.generic-modal, .dialog-viewport .dialog')].at(-1) === this.el;
  }

  private async showModule(region: 'body' | 'actions', source: ViewSource, options?: object): Promise<void> {
    const Content = await this.whileAlive(loadView(source));
    this.showChildView(region, new Content(options));
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Takes the modal away. */
    [Events.HIDE_MODAL](): void;
    /** The user confirmed; a form gives its values. */
    [Events.BUTTON_CONFIRM_MODAL](values?: unknown): void;
    [Events.BUTTON_CANCEL_MODAL](): void;
    /** Tells whoever asked for the modal the answer. */
    [Events.VALIDATE_MODAL](record: ModalOptions, values?: unknown): void;
    [Events.CANCEL_MODAL](record: ModalOptions): void;
  }
}
