import App from '@/app';
import {
  createActionsMenu,
  type MenuHandle,
  type MenuItem,
  type MenuProps,
} from '@/corvex/helpers/actions/menus';
import { colon } from '@/lib/helpers/formats';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel } from '@/lib/mvc';
import FlatButton from '@/ui/Button/FlatButton.view';
import FontIcon from '@/ui/Icon/FontIcon.view';
import {
  applyConfiguredPositions,
  getDefaultPositions,
  type ActionKey,
  type ActionPositions,
} from '@/corvex/components/document-viewer-generic/toolbar-positions';

/** An entry that an action adds to a menu. */
export interface CustomMenuEntry {
  label?: string;
  callback?(): unknown;
  /** A line comes before the entry. */
  separator?: boolean;
  customContent?: Html;
  customContentOnShow?(): void;
}

/** All functions run with the toolbar as `this`. */
export interface ToolbarAction {
  iconName: string;
  label: string;
  /** Stays in the bar on a small screen. */
  isPrimary?: boolean;
  condition?(): boolean;
  isDisabled?(): boolean;
  /** Shown beside the icon. */
  count?(): number | undefined;
  callback?(): unknown;
  customDotMenu?(): CustomMenuEntry[];
  /** Runs after the button was drawn. */
  updateCallback?(): void;
}

export const DOT_MENU = 'dotMenu';

/** A bar of actions, whose places the platform's configuration can change. What finds no room stands in a menu. */
export default abstract class ActionToolbar<O extends object, M extends AnyModel> extends View<O, M> {
  declare actions: Record<ActionKey, ToolbarAction>;
  declare actionPositions: ActionPositions;
  declare dotMenuActions: MenuItem[];
  declare icons: Record<string, FontIcon>;
  declare buttons: Partial<Record<ActionKey | typeof DOT_MENU, FlatButton>>;
  declare protected alreadyBuiltActions: Set<ActionKey>;
  /** What the bar has no room for on a small screen. */
  declare protected mobileSecondaryActions: ActionKey[];
  declare private sides: Record<'left' | 'right', Html>;
  declare private menus: Map<string, MenuHandle>;

  preinitialize(_options?: O) {
    this.mobileSecondaryActions = [];
    this.icons = {};
    this.buttons = {};
    this.menus = new Map();
  }

  className() {
    return 'document-toolbar';
  }

  initialize() {
    this._initActions();
  }

  /** Fills `actions`. */
  abstract _buildActionObject(): void;

  _initActions(): void {
    this._buildActionObject();
    this.actionPositions = this._getActionPositions();
    this.alreadyBuiltActions = new Set();
    this.dotMenuActions = this._buildDotMenuActions();
    this.sides = { left: this._buildToolbarActions('left'), right: this._buildToolbarActions('right') };
  }

  template() {
    return html`<div class="document-toolbar__row">
        ${this.sides.left}
        <span class="document-toolbar__spacer"></span>
        ${this.sides.right}
        <div class="toolbar_item ${DOT_MENU}"></div>
      </div>
      <p class="document-toolbar__status" role="status"></p>
      <div class="js-toolbar-popups"></div>`;
  }

  onBeforeRender() {
    this.forgetMenus();
  }

  onRender() {
    for (const key of this.actionKeys()) this.displayToolbarButton(this.actions[key], key);
    if (this.getDotMenuItems().length > 0) this.displayDotMenu();
  }

  onBeforeDestroy() {
    this.forgetMenus();
  }

  _getDefaultActionPositions(): ActionPositions {
    return getDefaultPositions();
  }

  _getActionPositions(): ActionPositions {
    return applyConfiguredPositions(this._getDefaultActionPositions());
  }

  /** Whether it has room for its primary actions alone. */
  protected isSmall(): boolean {
    return App.isMobileSize();
  }

  _buildToolbarActions(side: 'left' | 'right'): Html {
    const isSmall = this.isSmall();
    const places: Html[] = [];
    for (const key of this.actionPositions[`toolbar_${side}`]) {
      const action = this.actions[key];
      if (!action || this.alreadyBuiltActions.has(key)) continue;
      if (isSmall && !action.isPrimary) {
        this.mobileSecondaryActions.push(key);
        continue;
      }
      this.alreadyBuiltActions.add(key);
      places.push(html`<div class="toolbar_item ${selectorOf(key)}"></div>`);
    }
    return html`${places}`;
  }

  _buildDotMenuActions(): MenuItem[] {
    const keys = this.actionPositions.menu.filter(
      (key) => this.actions[key] && !this.alreadyBuiltActions.has(key),
    );
    return keys.flatMap((key) => {
      if (!this.isAvailable(key)) return [];
      this.alreadyBuiltActions.add(key);
      return this.getMenuItems(key);
    });
  }

  /** The dot menu also takes what a small screen leaves out of the bar. */
  getDotMenuItems(): MenuItem[] {
    const secondary = this.mobileSecondaryActions
      .filter((key) => this.isAvailable(key))
      .flatMap((key) => this.getMenuItems(key));
    const items = [...secondary, ...this.dotMenuActions];
    // Lines only between entries, and one at a time
    return items.filter(
      (item, index) =>
        !('separator' in item) ||
        (index > 0 && index < items.length - 1 && !('separator' in items[index - 1]!)),
    );
  }

  private getMenuItems(key: ActionKey): MenuItem[] {
    const { customDotMenu, label } = this.actions[key];
    return customDotMenu ? this.__createActionsForMenu(key, true) : [{ label, fn: () => this.run(key) }];
  }

  __createActionsForMenu(key: ActionKey, isDotMenu = false): MenuItem[] {
    const items = (this.actions[key].customDotMenu?.call(this) ?? []).flatMap((entry): MenuItem[] => {
      const { callback, customContent, customContentOnShow, label, separator } = entry;
      const fn = () => this.perform(callback);
      const item: MenuItem = customContent
        ? { customContent, onShow: customContentOnShow?.bind(this) ?? (() => {}) }
        : { label: label!, fn };
      return separator ? [{ separator }, item] : [item];
    });
    return isDotMenu ? [{ separator: true }, ...items, { separator: true }] : items;
  }

  /** Tells what is under way; without a text, that it is over. */
  protected showStatus(text = ''): void {
    this.$('.document-toolbar__status').text(text);
  }

  // Buttons

  displayToolbarButton(entry: ToolbarAction, key: ActionKey): void {
    const place = this.el.querySelector(`.${selectorOf(key)}`);
    if (!place) return;
    place.classList.toggle('hidden', !this.isAvailable(key));
    if (!this.isAvailable(key)) return;
    this._displayOneButton(key);
    entry.updateCallback?.call(this);
  }

  _displayOneButton(key: ActionKey): void {
    const { iconName, isDisabled, label } = this.actions[key];
    const icon = new FontIcon({ iconName, styleType: 'primary' });
    const button = new FlatButton({
      icon,
      tooltip: label,
      disabled: isDisabled?.call(this),
      onClick: () => this.press(key),
    });
    this.icons[iconName] = icon;
    this.buttons[key] = button;
    this.showButton(key, selectorOf(key), button);
    this.showCount(key);
  }

  private displayDotMenu(): void {
    const label = t('main:document-viewer.toolbar.more');
    const button = new FlatButton({
      icon: new FontIcon({ iconName: 'dots-vertical' }),
      tooltip: label,
      attr: { 'aria-label': label, 'aria-haspopup': 'menu' },
      onClick: () => this.openMenuOnce(DOT_MENU, this.getDotMenuItems()),
    });
    this.buttons[DOT_MENU] = button;
    this.showButton(DOT_MENU, DOT_MENU, button);
  }

  private showButton(region: string, place: string, button: FlatButton): void {
    if (!this.hasRegion(region)) this.addRegion(region, `.${place}`);
    this.showChildView(region, button);
  }

  private press(key: ActionKey): void {
    if (this.actions[key].customDotMenu) this.openMenuOnce(key);
    else this.run(key);
  }

  /** Once made, the menu follows the clicks on the element around it by itself. */
  private openMenuOnce(key: ActionKey | typeof DOT_MENU, items?: MenuItem[]): void {
    if (this.menus.has(`${key}Menu`)) return;
    // Made at once, it would hear this very click, and close again.
    setTimeout(() => this.isDestroyed() || this.createOnceAndShowMenu(key, items));
  }

  /** Opens the menu of an action, and makes it the first time. */
  createOnceAndShowMenu(key: ActionKey | typeof DOT_MENU, items?: MenuItem[]): MenuHandle {
    const name = `${key}Menu`;
    let menu = this.menus.get(name);
    if (!menu) {
      const entries = items ?? this.__createActionsForMenu(key as ActionKey);
      const end = !this.actionPositions.toolbar_left.includes(key as ActionKey);
      menu = createActionsMenu(entries, {
        menuProps: { end, ...placeOfMenu(key, end) },
        onShow: () => {
          for (const entry of entries) if ('customContent' in entry) entry.onShow?.();
        },
      });
      this.menus.set(name, menu);
      menu.mount(this.el.querySelector(`.${key === DOT_MENU ? DOT_MENU : selectorOf(key)}`)!);
    }
    menu.show().catch((error: unknown) => {
      // Without its code it follows no clicks: the next one makes it anew.
      this.menus.delete(name);
      console.error(error);
    });
    return menu;
  }

  private forgetMenus(): void {
    for (const menu of this.menus.values()) menu.destroy();
    this.menus.clear();
  }

  private run(key: ActionKey): void {
    this.perform(this.actions[key].callback);
  }

  private perform(callback?: () => unknown): void {
    Promise.resolve(callback?.call(this)).catch(console.error);
  }

  private actionKeys(): ActionKey[] {
    return Object.keys(this.actions) as ActionKey[];
  }

  private isAvailable(key: ActionKey): boolean {
    const { callback, condition, customDotMenu, isDisabled } = this.actions[key];
    if (!callback && !customDotMenu) return false;
    return condition?.call(this) !== false && !isDisabled?.call(this);
  }

  updateCounts(): void {
    for (const key of this.actionKeys()) this.showCount(key);
  }

  private showCount(key: ActionKey): void {
    const button = this.buttons[key];
    if (!button || button.isDestroyed()) return;
    const { count, label } = this.actions[key];
    const number = count?.call(this);
    if (count) button.setLabel(String(number || ''));
    button.el.ariaLabel = number ? `${label}${colon()}${number}` : label;
  }
}

/** Below its button, which stays in sight. On a phone the dot menu has too many entries for that: it may fill the height. */
function placeOfMenu(key: ActionKey | typeof DOT_MENU, end: boolean): MenuProps['menuProps'] {
  if (key === DOT_MENU && App.isMobileSize()) return { anchor: 'center end', self: 'center end' };
  return { anchor: end ? 'bottom end' : 'bottom start' };
}

/** Classic pages look for buttons by this class. */
export function selectorOf(key: string): string {
  return `article-viewer-header-button-${key}`;
}
