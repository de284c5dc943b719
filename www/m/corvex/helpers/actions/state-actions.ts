import type { TypeName } from '@/consts';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import { Model, type AnyModel } from '@/lib/mvc';
import type { MenuAction, StateAction } from '@/lib/navigation/definitions';
import { mainChannel, ventChannel } from '@/message-channels';
import IconButton from '@/ui/Button/IconButton.view';
import FontIcon from '@/ui/Icon/FontIcon.view';
import type { IconOptions } from '@/ui/Icon/Icon.view';
import Screen from '@/ui/zelk/plugins/Screen';
import { createActionsBtnMenu, type ButtonMenuProps, type MenuHandle, type MenuItem } from './menus';

/** What a model may tell about the actions of its state. */
interface ActionModel extends AnyModel {
  getActionMenuLabelByAttribute?(attribute: string): string;
  getIconActionButtonStyleByAttribute?(attribute: string): IconOptions['styleType'] | '';
}

const definitionOf = (type: TypeName) => mainChannel.request('states:getRoutingDefinitionGraph')?.[type];

/** Actions run by the navigation, on the model or on the view of its state. */
function trigger(type: TypeName, { callback, location }: StateAction, model: AnyModel): void {
  ventChannel.trigger(Events.STATES_TRIGGER_STATE_ACTION, { type, callback, location, model });
}

function labelOf({ label = '', modelLabel }: MenuAction, model: ActionModel): string {
  return t((modelLabel && model.getActionMenuLabelByAttribute?.(modelLabel)) || label);
}

function isOffered(action: MenuAction, model: ActionModel): boolean {
  const { hiddenOnScreenSize, rights, modelCondition } = action;
  if (hiddenOnScreenSize && Screen[hiddenOnScreenSize]) return false;
  if (action.rightsFromCallback && !action.rightsFromCallback()) return false;
  if (rights && !checkUserRight(rights.module, rights.type)) return false;
  if (action.condition && !action.condition()) return false;
  const check: unknown = modelCondition && Reflect.get(model, modelCondition);
  return typeof check !== 'function' || Boolean(check.call(model));
}

/** The entries of a state's menu that the user can choose for a model now. */
export function getStateMenuItems(type: TypeName, model: ActionModel): MenuItem[] {
  const items: MenuItem[] = [];
  // A line stands only between two entries.
  let separator: MenuItem | undefined;
  for (const action of definitionOf(type)?.menuActions ?? []) {
    if ('separator' in action) {
      separator = items.length > 0 ? action : undefined;
    } else if (isOffered(action, model)) {
      if (separator) items.push(separator);
      separator = undefined;
      items.push({ label: labelOf(action, model), fn: () => trigger(type, action, model) });
    }
  }
  return items;
}

/** The menu of a state for a model, wherever the model is shown. */
export function buildStateActionMenu(
  type: TypeName,
  model: ActionModel,
  props: ButtonMenuProps = {},
): MenuHandle | undefined {
  return createActionsBtnMenu(getStateMenuItems(type, model), { ...props, end: props.end ?? true });
}

/** The button for the one action that a state shows beside its model's name; false when there is none now. */
export function buildStateIconAction(type: TypeName, model: unknown): IconButton | false | undefined {
  if (!(model instanceof Model)) return undefined;
  const owner = model as ActionModel;
  const { iconAction, menuActions = [] } = definitionOf(type) ?? {};
  if (!iconAction) return false;
  const { icon: iconName, modelStyle, requiredModelValue } = iconAction;
  if (requiredModelValue && !owner.get(requiredModelValue)) return false;

  // The same action in the menu has a name, which the icon alone lacks.
  const named = menuActions.find((action) => 'callback' in action && action.callback === iconAction.callback);
  const icon = new FontIcon({ iconName });
  const button = new IconButton({ icon, onClick: () => trigger(type, iconAction, owner) });
  const update = () => {
    const style = modelStyle && owner.getIconActionButtonStyleByAttribute?.(modelStyle);
    icon.setStyleType(style || null);
    button.setTitle(labelOf((named as MenuAction | undefined) ?? iconAction, owner));
    if (modelStyle && !named) button.el.ariaPressed = String(Boolean(style));
  };
  update();
  button.listenTo(owner, 'change', update);
  return button;
}
