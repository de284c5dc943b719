/*
 * Builds the user's menu from plain commands, each a label and a click handler, with no page of
 * its own. The constructor reads the rights and the edition once and hands the resulting sections
 * to Module. Some commands call Qiv, some show a server page in a dialog, and the help view is
 * imported on demand.
 */
import { tellBridgeFailure } from '@classic/bridges/place';
import { showQIVDialog } from '@classic/dialogs/form-dialog';
import { Qiv } from '@classic/page/controller';
import { T } from '@classic/shell/labels';
import { Module } from '@classic/page/modules/module';
import { getFeatureRight, getModuleRight } from '@classic/shell/settings';
import { lazy } from '@/lib/lazy';

const loadHelp = lazy(() => import('@classic/page/help/help-view'));

/**
 * The failure handler is the second argument of then, so it hears of a failed load and not of an
 * error while rendering.
 */
const showHelp = () => void loadHelp().then(({ Helpview }) => new Helpview().render(), tellBridgeFailure);

const command = (text: string, onclick: () => void, separator = false) => ({
  text: `${text}...`,
  onclick,
  separator,
  isSplitted: false,
});

/** A command that shows a page of the server, to be read and closed. */
const notice = (text: string, action: string) =>
  command(text, () =>
    showQIVDialog(`mod.php?mod=main&action=${action}`, null, `tools_${action}`, text, {
      editable: false,
      modal: true,
    }),
  );

/** The user's own menu: commands, and no page. */
export class ToolsModule extends Module {
  static readonly NAME = 'ToolsModule';

  /**
   * A refused right makes its operand false, and spreading false adds no key, so the command is
   * simply absent.
   */
  constructor() {
    super({
      key: 'tools',
      text: T('configuration'),
      isSplitted: false,
      noclick: true,
      sections: {
        ...(getFeatureRight('main_edit_prefs') && {
          edit_profile: command(T('edit_profile'), () => Qiv.showUserProfile()),
          user_pref: command(T('user_pref'), () => Qiv.showPreferences(), true),
        }),
        ...(getModuleRight('diff', 'access') && { extensions: notice(T('extensions'), 'browser_ext') }),
        ...(!Qiv.isSP() && { qjob: command(T('qjob_handler_window'), () => Qiv.qWindow(), true) }),
        help_doc: command(T('main_help_menu'), showHelp, true),
        ...(getModuleRight('setup', 'view') && { about: notice(T('main_about_menu'), 'about') }),
      },
    });
    // None of the sections above has this key, so no command counts as the current one.
    this.currentSection = 'main';
  }
}
