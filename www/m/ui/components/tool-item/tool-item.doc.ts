/*
 * Describes the tool bar components as a `WidgetDoc`, with examples that differ in the component
 * and the props they pass. `item` makes the sample records, and `share` is one of them that
 * several examples reuse. Each example holds a function, so its view isn't made until that is
 * called.
 */
import ComponentView from '@/lib/component-view';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import ActionsBtnInline from './ActionsBtnInline.vue';
import BtnDropdownToolItem from './BtnDropdownToolItem.vue';
import BtnToolItem from './BtnToolItem.vue';
import type { ToolItemRecord } from './mixins';

/**
 * `more` is spread last, so an example can add `disabled` or replace any of the defaults, the
 * handler included.
 */
const item = (label: string, icon: string, more: ToolItemRecord = {}): ToolItemRecord => ({
  name: label,
  label,
  icon,
  // The module is asked for on the press, not when the record is made.
  handler: () => SnackBarModule().success(label),
  ...more,
});
const share = item('Share', 'share');

export default {
  name: 'Tool items',
  set: 'In-house',
  text: 'Components: the buttons of a tool bar, each of which can be hidden or disabled by its record.',
  examples: [
    {
      title: 'An icon, named by its label',
      view: () => new ComponentView({ component: BtnToolItem, props: { toolItem: share } }),
    },
    {
      title: 'A button',
      view: () => new ComponentView({ component: BtnToolItem, props: { toolItem: share, showAs: 'button' } }),
    },
    {
      title: 'Disabled',
      view: () =>
        new ComponentView({
          component: BtnToolItem,
          props: { toolItem: item('Share', 'share', { disabled: true }), showAs: 'button' },
        }),
    },
    {
      title: 'The first one, and a menu of the others',
      // Share comes first and is visible, so it becomes the button; Edit and Print go to the menu,
      // where Print is disabled.
      view: () =>
        new ComponentView({
          component: BtnDropdownToolItem,
          props: { toolItems: [share, item('Edit', 'pencil'), item('Print', 'print', { disabled: true })] },
        }),
    },
    {
      title: 'Small buttons in a row',
      // These actions have another shape than the records: `fn` in place of `handler`, or a nested
      // list of `actions`, as under Add.
      view: () =>
        new ComponentView({
          component: ActionsBtnInline,
          props: {
            actions: [
              { icon: 'pencil', tooltip: 'Edit', fn: item('Edit', 'pencil').handler },
              { icon: 'plus', tooltip: 'Add', actions: [{ label: 'A note' }, { label: 'A file' }] },
            ],
          },
        }),
    },
  ],
  options: [
    { name: 'toolItem', text: '{ name, label, icon, tooltip, visible, disabled, handler, btnProps }.' },
    { name: 'showAs, hideIcon', text: 'iconButton or button, and a button without its icon.' },
    { name: 'btnProps', text: 'Settings of the buttons, over those of the items.' },
    { name: 'actions', text: 'Of ActionsBtnInline: { icon, tooltip, fn or value, actions }.' },
  ],
  events: [
    { name: 'click', text: 'Of BtnToolItem, after its handler.' },
    { name: 'action-click', text: 'The value of a pressed button, or the name of a chosen item.' },
  ],
} satisfies WidgetDoc;
