/*
 * Draws a menu from one table of commands and runs the command that is clicked. The template
 * writes a command's name into `data-command`, and the click handler finds it in the same table by
 * that name. Afterwards the handler asks the navbar to close its panel.
 */
import { Consts } from '@/consts';
import { Events } from '@/events';
import { getConfig } from '@/lib/helpers/helpers';
import { canGoToKorvane } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

interface Command {
  name: string;
  icon: string;
  /** Without it, everybody has the command. */
  isOffered?(): boolean;
  run(): void;
}

/**
 * The order here is the order in the menu. A name serves as CSS class, as `data-command` and as
 * translation key, so it must be unique and have a text under `harrowby:navbar`.
 */
const COMMANDS: Command[] = [
  {
    name: 'edit-profile',
    icon: 'user',
    run: () => ventChannel.trigger(Events.EDIT_PROFILE),
  },
  {
    name: 'edit-notifications',
    icon: 'bell',
    run: () => ventChannel.trigger(Events.EDIT_NOTIFICATIONS),
  },
  {
    name: 'help',
    icon: 'help',
    run: () => ventChannel.trigger(Events.STATES_NAVIGATE, { route: [Consts.TYPE_HELP] }),
  },
  {
    name: 'go-to-korvane',
    icon: 'launch',
    isOffered: canGoToKorvane,
    run: () => mainChannel.request('controller:goToKorvane'),
  },
  {
    name: 'go-to-lanternel',
    icon: 'newspaper',
    isOffered: () => Boolean(getConfig('rights.featurePennet')),
    run: () => mainChannel.request('controller:goToLanternel'),
  },
  {
    name: 'logout',
    icon: 'logout-1',
    run: () => mainChannel.request('controller:doLogout'),
  },
];

/** What concerns the user himself: his profile, help, the other applications, and the way out. */
export default class UserDropdownMenuView extends View {
  className() {
    return 'user-panel';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    return { click: 'onClickPanel' };
  }

  template() {
    // Without `isOffered` the call gives undefined and `??` turns that into true, while an
    // explicit false stays false and drops the row.
    return html`${COMMANDS.filter(({ isOffered }) => isOffered?.() ?? true).map(
      ({ name, icon }) =>
        html`<div mdc-list-item class="${name}" data-command="${name}">
          <i class="icon icon-${icon}"></i> ${t(`harrowby:navbar.${name}`)}
        </div>`,
    )}`;
  }

  onClickPanel(event: MouseEvent): void {
    event.preventDefault();
    // A click on the icon climbs to its row. Beside the rows the name is undefined, no command
    // matches, and the panel still closes.
    const name = (event.target as Element).closest<HTMLElement>('[data-command]')?.dataset.command;
    COMMANDS.find((command) => command.name === name)?.run();
    // Without a type no panel is wanted, so the navbar hides the open one instead of switching it.
    ventChannel.trigger(Events.TOGGLE_NAVBAR_DROPDOWN);
  }
}
