/*
 * Exports the WidgetDoc record of the actions menu. Its examples show a Vue component,
 * ActionsBtnMenu, through ComponentView, so that view() returns a view as it does for other
 * widgets. Both examples share one list of actions, and choosing an entry tells its name in a
 * snack bar.
 */
import ComponentView from '@/lib/component-view';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type { ActionDescriptor } from './actions';
import ActionsBtnMenu from './ActionsBtnMenu.vue';

/**
 * Returns a function, so the message appears when the entry is chosen and not while the list is
 * built.
 */
const tell = (what: string) => () => SnackBarModule().success(what);
/**
 * The separator has neither label nor function, and itemClass colours only the entry that deletes.
 */
const actions: ActionDescriptor[] = [
  { label: 'Edit', fn: tell('Edit') },
  { label: 'Share', fn: tell('Share') },
  { separator: true },
  { label: 'Delete', itemClass: 'text-negative', fn: tell('Delete') },
];

export default {
  name: 'Actions menu',
  set: 'In-house',
  text: 'A component: a menu of actions at the element around it. ActionsBtnMenu brings its button along.',
  examples: [
    {
      title: 'With its button',
      // Nothing is said about the button, so it keeps its default look and only gets a tooltip.
      view: () => new ComponentView({ component: ActionsBtnMenu, props: { actions, tooltip: 'Actions' } }),
    },
    {
      title: 'Another button, another side',
      // Here end moves the menu to the other edge of its button, and btnProps change the button
      // itself.
      view: () =>
        new ComponentView({
          component: ActionsBtnMenu,
          props: { actions, end: true, btnProps: { icon: 'plus', size: 'md' } },
        }),
    },
  ],
  options: [
    {
      name: 'actions',
      text: 'The entries: { label, fn } or { label, value }, { separator }, { customContent }.',
    },
    { name: 'end', text: 'Aligns the menu with the end of its element.' },
    { name: 'btnProps, tooltip', text: 'Of ActionsBtnMenu: settings of the button, and its tooltip.' },
  ],
  events: [
    { name: 'action-click', text: 'The value of the chosen entry, unless it has a function.' },
    { name: 'show, hide', text: 'It opens, it has closed.' },
  ],
  methods: [{ name: 'show, hide, toggle, selectAction(index)', text: 'Do by code what a press does.' }],
} satisfies WidgetDoc;
