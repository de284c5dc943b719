/*
 * Finds the document by its ID, wraps it in a controller and draws the badge from what that
 * answers. A press opens a menu that works on the same controller. When the model's `truth`
 * changes the badge is drawn again, while the controller's own event fills the form field. The
 * view also holds the single tooltip that the menu asks for through `rootView`.
 */
import FakeLevelSelectorController, { type FakeLevelRoot } from '@/corvex/helpers/fake-levels';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import Menu from '@/ui/Menu/Menu.view';
import RichTooltip from '@/ui/Tooltip/RichTooltip.view';
import FakeLevelSelectorMenuView from './fake-level-selector-menu.view';

interface FakeLevelSelectorOptions {
  documentId: Id;
  editable?: boolean;
  /** Saves each change at once; else it stands on the page until its form is sent. */
  remoteProcess?: boolean;
  /** The level that a classic page shows. */
  value?: number | string;
  /** The field of the classic page's form that takes the level. */
  hiddenFormID?: string | false;
}

/** A document's truth level as a badge, by which those who may edit the document change it. */
export default class FakeLevelSelector
  extends View<FakeLevelSelectorOptions, CapitalizedDocument>
  implements FakeLevelRoot
{
  declare private controller: FakeLevelSelectorController;
  declare private tooltip?: RichTooltip;

  initialize({ documentId, editable, value }: FakeLevelSelectorOptions) {
    const model = CapitalizedDocument.findOrCreate({ id: documentId });
    // An absent or empty value leaves the document's level as it is, while 0 or "0" counts as a
    // level. This comes before the listeners below, so it doesn't trigger a render.
    if (value !== undefined && value !== '') model.set({ truth: Number(value) });
    this.model = model;
    this.controller = new FakeLevelSelectorController({ model, editable, rootView: this });
    this.listenTo(model, 'change:truth', this.render);
    this.listenTo(this.controller, 'changeFakeLevel', this.fillForm);
  }

  className() {
    return 'fake-level-selector';
  }

  regions() {
    return { menu: '.fake-level-selector__menu' };
  }

  events() {
    return { 'click button': 'openMenu' };
  }

  template() {
    const { controller } = this;
    const level = controller.getFakeLevelValue();
    // A document without a level gets the class `color-none`.
    const { color, textColor } = level?.attributes ?? {};
    const classes = `fake-level fake-level--badge color-${color ?? 'none'} ${textColor ?? ''}`;
    const label = controller.getFakeLevelLabel(level).toUpperCase();
    // Without the button there is nothing to press, so the menu can't be opened from here.
    if (!controller.isEditable()) return html`<span class="${classes}">${label}</span>`;
    return html`<button
        type="button"
        class="${classes}"
        aria-haspopup="menu"
        title="${t('main:fake-level.change')}"
      >
        ${label}<i class="icon icon-angle-down" aria-hidden="true"></i>
      </button>
      <div class="fake-level-selector__menu"></div>`;
  }

  /**
   * The tooltip is in no region, so it has to be destroyed by hand.
   */
  onBeforeDestroy() {
    this.hideTooltip();
    this.controller.destroy();
  }

  openMenu(): void {
    const { controller } = this;
    const { remoteProcess } = this.options;
    const content = new FakeLevelSelectorMenuView({ controller, rootView: this, remoteProcess });
    const menu = new Menu({
      content,
      referenceElement: this.el,
      overlapReferenceElement: false,
      width: '180px',
    });
    this.listenTo(content, 'popup:close', () => menu.closeMenu());
    // A menu that closes under the pointer may send no `mouseleave`, which would leave the tooltip
    // behind.
    this.listenTo(menu, 'closed', this.hideTooltip);
    this.showChildView('menu', menu);
    menu.openMenu();
  }

  showTooltip({ key, parentElement, position }: Parameters<FakeLevelRoot['showTooltip']>[0]): void {
    // Removes the one before, so that there is at most one. The new one is put into the item
    // before its position is computed.
    this.hideTooltip();
    this.tooltip = new RichTooltip({ position, primaryHtml: t(`main:fake-level.descriptions.${key}`) });
    parentElement.append(this.tooltip.render().el);
    this.tooltip.computePosition();
  }

  hideTooltip(): void {
    this.tooltip?.destroy();
    this.tooltip = undefined;
  }

  private fillForm({ fakeLevelValue }: { fakeLevelValue: number }): void {
    const field = document.getElementById(this.options.hiddenFormID || '');
    // Without an ID, or when it belongs to something other than an input, the page is left alone.
    if (field instanceof HTMLInputElement) field.value = String(fakeLevelValue);
  }
}
