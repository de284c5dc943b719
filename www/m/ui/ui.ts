/**
 * The whole kit, for classic pages, which find it as the global `UI`. Everything else imports a widget from its folder.
 */
import { vueApp } from '@/lib/vue';
import LineClamp from './components/line-clamp/LineClamp.vue';
import Platform from './zelk/plugins/Platform';
import Screen from './zelk/plugins/Screen';
import tooltip from './zelk/plugins/tooltip';
import TooltipPlugin from './zelk/plugins/TooltipPlugin.vue';
import copyToClipboard from './zelk/utils/copy-to-clipboard';
import dialog from './popups/dialog';
import popupProxy from './popups/popup-proxy';
import * as UI from './ui';

export * as ViewFramework from '@/lib/mvc';

/**
 * The same object as the default export of the plugin, under the lower-case name that pages use:
 * UI.platform.
 */
export const platform = Platform;
/**
 * Inside this module the name hides the browser's own window.screen; code here that wants the
 * display's measures has to write window.screen.
 */
export const screen = Screen;
/**
 * These three are reached by way of the group, as UI.plugins.dialog, and not directly on UI. The
 * tooltip here is the plugin's module; the component TooltipPlugin is no member and is only
 * registered with Vue at the end.
 */
export const plugins = { dialog, popupProxy, tooltip };
/**
 * Grouped like the plugins, so a page calls UI.utils.copyToClipboard.
 */
export const utils = { copyToClipboard };

export { default as ActionMenu } from './Menu/ActionMenu.view';
export { default as ActionsBtnMenu } from './zelk/components/menu/ActionsBtnMenu.vue';
export { default as ActionsMenu } from './zelk/components/menu/ActionsMenu.vue';
export { default as AutoInstanciateUi } from './behaviors/AutoInstanciateUi';
export { default as Chip } from './Chip/Chip.view';
export { default as ChipList } from './Chip/ChipList.view';
export { default as ComponentAdapter } from './behaviors/ComponentAdapter';
export { default as ComponentInstanciate } from './behaviors/ComponentInstanciate';
export { default as CircleRipple } from './internal/CircleRipple.view';
export { default as Dialog } from './Dialog/Dialog.view';
export { default as DropdownMenu } from './Menu/DropdownMenu.view';
export { default as Expand } from './Expand/Expand.view';
export { default as FileInput } from './Input/FileInput.view';
export { default as FilterInput } from './Input/FilterInput.view';
export { default as FlatButton } from './Button/FlatButton.view';
export { default as FontIcon } from './Icon/FontIcon.view';
export { default as HeaderPanel } from './HeaderPanel/HeaderPanel.view';
export { default as IconButton } from './Button/IconButton.view';
export { default as List } from './List/List.view';
export { default as ListItem } from './List/ListItem.view';
export { default as MDCButton } from './mdc-button/mdc-button.view';
export { default as MDCCard } from './mdc-card/mdc-card.view';
export { default as MDCCheckbox } from './mdc-checkbox/mdc-checkbox.view';
export { default as MDCChip } from './mdc-chips/mdc-chip.view';
export { default as MDCChipSet } from './mdc-chips/mdc-chip-set.view';
export { default as MDCDialog } from './mdc-dialog/mdc-dialog.view';
export { default as MdChip } from './Chip/md-chip.behavior';
export { default as MdChipList } from './Chip/md-chip-list.behavior';
export { default as MDCListItem } from './mdc-list/mdc-list-item.view';
export { default as MDCMenu } from './mdc-menu/mdc-menu.view';
export { default as MDCSelect } from './mdc-select/mdc-select.view';
export { default as MDCSlider } from './mdc-slider/mdc-slider.view';
export { default as mdCheckbox } from './Checkbox/md-checkbox.behavior';
export { default as MDCTextField } from './mdc-text-field/mdc-text-field.view';
export { default as MDCToolbar } from './mdc-toolbar/mdc-toolbar.view';
export { default as MDCTopAppBar } from './mdc-top-app-bar/mdc-top-app-bar.view';
export { default as MdFeebackMessage } from './feedback-message/feedback-message.behavior';
export { default as MdIcon } from './Icon/md-icon.behavior';
export { default as MdList } from './List/md-list.behavior';
export { default as MdListItem } from './List/md-list-item.behavior';
export { default as MdSwitch } from './switch/md-switch.behavior';
export { default as MdToolbar } from './Toolbar/md-toolbar.behavior';
export { default as Menu } from './Menu/Menu.view';
export { default as MenuItem } from './Menu/MenuItem.view';
export { default as MenuOld } from './Menu/MenuOld.view';
export { default as Overlay, OverlayRef, OverlayState } from './core/overlay';
export { default as Pagination } from './Pagination/Pagination.view';
export { default as RaisedButton } from './Button/RaisedButton.view';
export { default as RichTooltip } from './Tooltip/RichTooltip.view';
export { default as ScrollTop } from './ScrollTop/ScrollTop.view';
export { default as Select } from './Select/Select.view';
export { default as SidePopupModule } from './SidePopup/SidePopup.module';
export { default as SideToolbar } from './SideToolbar/views/SideToolbar.view';
export { default as SideToolbarSection } from './SideToolbar/views/SideToolbarSection.view';
export { default as SnackBarModule } from './SnackBar/SnackBar.module';
export { default as TabGroup } from './Tab/TabGroup.view';
export { default as ToggleButtonGroup } from './ToggleButton/ToggleButtonGroup.view';
export * as ZELKAvatarModule from './zelk/components/avatar/ZELKAvatar';
export * as ZELKBannerModule from './zelk/components/banner/ZELKBanner';
export * as ZELKBtnModule from './zelk/components/btn/ZELKBtn';
export * as ZELKChipModule from './zelk/components/chip/ZELKChip';
export * as ZELKIconModule from './zelk/components/icon/ZELKIcon';
export * as ZELKItemModule from './zelk/components/item/ZELKItem';
export * as ZELKLayoutModule from './zelk/components/layout/ZELKLayout';
export * as ZELKSkeletonModule from './zelk/components/skeleton/ZELKSkeleton';
export * as ZELKToolbarModule from './zelk/components/toolbar/ZELKToolbar';

/**
 * Allowed only because the file is a module. The declaration merges with the DOM's own Window and
 * emits no code; the assignment below is what makes the global exist.
 */
declare global {
  interface Window {
    /**
     * The type is taken from the module's own namespace, so a new export appears on window.UI for
     * TypeScript without a change here.
     */
    UI: typeof UI;
  }
}

// The module imports itself to get one object with all its exports, ViewFramework and the groups
// above included. A name that is only imported, such as LineClamp, is not on it. The constants
// above must have been set before anyone reads them through UI, or the read throws, so this stays
// below them. Scripts cannot add or replace members of a module namespace; whoever removes or
// renames an export changes what classic pages find.
window.UI = UI;

// Components that find them by their names rely on it.
const { ActionsBtnMenu, ActionsMenu } = UI;
// The two menus are taken from UI because an export with "from" makes no local name, while
// LineClamp and TooltipPlugin are imported directly. The shorthand keys double as the names for
// Vue: renaming one of these variables also renames the component, and templates that use the old
// name no longer find it.
for (const [name, component] of Object.entries({ ActionsBtnMenu, ActionsMenu, LineClamp, TooltipPlugin })) {
  // Registers for the whole app, so a template can use the component without importing it. Vue
  // looks the name up when it renders; a component that is drawn before this has run gets an
  // unknown element instead.
  vueApp.component(name, component);
}
