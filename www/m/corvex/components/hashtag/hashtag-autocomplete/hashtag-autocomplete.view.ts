import App from '@/app';
import { html } from '@/lib/html';
import type { AnyView } from '@/lib/mvc';
import InputGuard from '@/ui/core/input-guard';
import { offerTyped } from '@/ui/core/typed-parts';
import popupProxy from '@/ui/popups/popup-proxy';
import ZELKComponent from '@/ui/zelk/core/component';
import HashtagAutocompleteController, { type HashtagPickerProps } from './hashtag-autocomplete.controller';
import QueryFieldView from './query-field.view';
import QueryPopupView from './query-popup.view';
import SelectorFieldView from './selector-field.view';
import SelectorPopupView from './selector-popup.view';

/** The floating window is one for the whole page: it follows the user from document to document until he closes it. */
let isFloatingOpen = false;
let lastFloating: HashtagAutocompleteController | undefined;

/**
 * Chooses hashtags, or edits a query for them. All events of its `controller` are triggered on it, too: "input" tells
 * a changed value.
 */
export default class HashtagAutocomplete extends ZELKComponent<HashtagPickerProps> {
  declare readonly controller: HashtagAutocompleteController;
  declare private popupView?: AnyView;

  className() {
    return 'hashtag-autocomplete';
  }

  regions() {
    return { field: '.hashtag-autocomplete__field', search: '.hashtag-autocomplete__search' };
  }

  zelkDefaults(): HashtagPickerProps {
    return {
      canView: true,
      canAdd: false,
      canRemove: false,
      canCreateNew: false,
      canSelectGroup: false,
      readonly: false,
      multiple: true,
      noField: false,
      expandedSearch: false,
      dataType: 'collection',
      floatingWindow: false,
      value: undefined,
      specificHashtagKey: undefined,
      dialogTitle: undefined,
      showIcon: true,
      canRequestRemove: false,
      save: undefined,
      f_doc: undefined,
    };
  }

  template() {
    return html`<div class="hashtag-autocomplete__field"></div>
      <div class="hashtag-autocomplete__search"></div>`;
  }

  onCreated() {
    const controller = new HashtagAutocompleteController(this.zelkModel_.values);
    Object.assign(this, { controller });
    this.listenTo(controller, 'all', (name: string, ...args: unknown[]) => this.trigger(name, ...args));
    this.listenTo(controller, 'request-show-popup', this.openPopup);
    this.listenTo(controller, 'request-hide-popup', this.closePopup);
    this.listenTo(controller, 'request-move-popup', this.movePopup);
  }

  onAttach() {
    this.own(offerTyped({ element: this.el, take: () => this.takeInput() }), 'typed');
  }

  onRender() {
    const { controller } = this;
    const isQuery = controller.isTypeAHashtagQuery();
    if (!controller.options.noField) {
      this.showChildView('field', new (isQuery ? QueryFieldView : SelectorFieldView)({ controller }));
    }
    if (controller.getFrame() === 'inline') this.showChildView('search', this.createPopupView());
  }

  onBeforeDestroy() {
    // The next document's picker opens the window again.
    this.movePopup();
    if (lastFloating === this.controller) lastFloating = undefined;
    this.controller.destroy();
  }

  isOpen(): boolean {
    return this.popupView !== undefined;
  }

  /** Lets an open floating window change to this picker, or closes this one's. */
  autoOpenFloating(openIt = true): void {
    if (!this.getProp('floatingWindow')) return;
    if (!openIt) return this.movePopup();
    if (isFloatingOpen && lastFloating !== this.controller) lastFloating?.trigger('request-move-popup');
    if (isFloatingOpen && !this.popupView) this.controller.showPopup();
  }

  /** The window goes on to another document, where it opens again. What was picked or typed in it counts for this one. */
  private movePopup(): void {
    const { controller } = this;
    const wasOpen = isFloatingOpen;
    if (this.popupView && controller.options.floatingWindow && controller.holdsInput())
      controller.validate({ hide: true, creates: false });
    this.closePopup();
    isFloatingOpen = wasOpen;
  }

  /** The form around it is saved while its popup is open, or its search holds a text. */
  private takeInput(): Promise<boolean> | undefined {
    const { controller } = this;
    if (!this.popupView || !controller.holdsInput()) return undefined;
    const [yes, no] = [() => true, () => false];
    if (controller.getFrame() === 'inline') return controller.takeTyped().then(yes, no);
    return new Promise((resolve) => {
      controller.once('validation-success', () => resolve(true));
      controller.once('validation-error', () => resolve(false));
      controller.once('saving', (saving: Promise<unknown>) => saving.catch(() => resolve(false)));
      // The popup has a button that creates a hashtag: whoever saves the form may only have searched.
      controller.validate({ hide: true, creates: false });
    });
  }

  private openPopup(): void {
    if (this.popupView) {
      // Whoever asks for an open one wants to type there.
      this.popupView.el.querySelector<HTMLElement>('[data-autofocus]')?.focus();
      return;
    }
    const { controller } = this;
    const follows = controller.options.floatingWindow;
    const floatingWindow = follows && !App.isMobileSize();
    controller.clearFilter();
    controller.clearFilterGroup();
    const view = this.createPopupView();
    popupProxy({
      menu: {
        anchorElement: this.el.querySelector('.hashtag-field') ?? this.el,
        contentClass: 'hashtag-autocomplete-popup',
        noBackdropDismiss: true,
      },
      dialog: {
        noBackdropDismiss: true,
        isFullScreen: !floatingWindow,
        floatingWindow,
        storeWindowPosition: 'hashtag-popup-list',
        closeIconClickAction: () => controller.hidePopup(),
      },
      behavior: controller.getFrame() === 'menu' ? 'desktop' : 'mobile',
      view,
    });
    if (follows) {
      isFloatingOpen = true;
      lastFloating = controller;
    }
  }

  private closePopup(): void {
    // What surrounds it gives the focus back before it goes.
    if (this.controller.getFrame() === 'inline') this.popupView?.destroy();
    else this.popupView?.triggerMethod('popup:close');
  }

  private createPopupView(): AnyView {
    const { controller } = this;
    const view = new (controller.isTypeAHashtagQuery() ? QueryPopupView : SelectorPopupView)({ controller });
    this.popupView = view;
    // Within the page the popup has its own ways out. A reload would take it along.
    if (controller.getFrame() !== 'inline') view.own(new InputGuard(null, () => !controller.isUnchanged()));
    view.once('destroy', () => {
      this.popupView = undefined;
      if (controller.options.floatingWindow) isFloatingOpen = false;
      controller.trigger('popup-hide');
    });
    return view;
  }
}
