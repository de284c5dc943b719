/*
 * Gathers the shell's parts, services and settings on one object, for scripts that reach them by
 * name. Most members pass on what other files export, so state such as the settings and the user
 * lives there and is shared with code that imports it directly. The object itself keeps the
 * section in view and whether it has started. It exists as soon as this file is loaded, but
 * listens to the page only after init.
 */
import {
  showAdvancedRecommendationDialog,
  showSharepointFoldersTreeView,
  showUserProfile,
} from './front-end-dialogs';
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { DialogPanel } from '@classic/dialogs/dialog-panel';
import { qWindow } from '@classic/dialogs/jobs';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { lazy } from '@/lib/lazy';
import { noteChange } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import {
  drawTimedMessage,
  logout,
  setCurrentAccount,
  switchToFrontEnd,
  toggleDisplayAccountSelector,
} from './band';
import { IOTOOLS } from './iotools';
import type { showPreferences } from './preferences-dialog';
import { followKeys, KeyboardEventTools, keys } from '@classic/shell/keyboard';
import { localization, T, TF } from '@classic/shell/labels';
import { asHtml, createNode, type Markup } from '@classic/shell/markup/fragments';
import { menuManager } from '@classic/shell/menus/menu-manager';
import {
  removeClosableBridgedViews,
  removeClosableComponentViews,
  setCurrentModule,
  setCurrentModuleInView,
} from './registry';
import { moduleInAdmin, modules, resolvePublicModule } from './sections';
import { all, one, toNode } from '@classic/shell/nodes';
import { Owner } from '@classic/shell/owner';
import { inVelquorContext, TMP } from '@classic/shell/page-state';
import { pageView } from './page-view';
import { sandbox } from '@classic/shell/sandbox';
import {
  currentUser,
  getFeatureRight,
  getGroupRight,
  getModuleRight,
  isArticlePropertyVisible,
  isOn,
  settings,
  type ClassicSettings,
  type ClassicUser,
} from '@classic/shell/settings';
import { subscribe } from '@classic/shell/subscribe';
import { TOOLS } from '@classic/shell/tools';
import { widgetManager } from '@classic/shell/widget-manager';
import { followWindowFocus } from '@classic/shell/window-focus';

/**
 * The import at the top takes just a type, so the dialog's code is fetched when somebody asks for
 * it.
 */
const loadPreferences = lazy(() => import('./preferences-dialog'));

/**
 * The fields that setCurrentUserConfig copies; others in its argument are ignored, apart from
 * docPrefs.
 */
const USER_FIELDS = ['id', 'name', 'login', 'email', 'avatar'] as const;

/**
 * Stores text whatever it is given, so the number 2 becomes the string 2, and answers nothing.
 */
const setterOf = (field: keyof ClassicUser) => (value: string | number) =>
  void (currentUser[field] = String(value));

/**
 * `Qiv`: the shell under the names that the server's pages call. Our own code imports the same things from their
 * files. A screen that keeps a slot on it declares that by merging into this interface.
 */
export class Controller {
  private static instance?: Controller;

  readonly I18N = localization;
  readonly TOOLS = TOOLS;
  readonly QIV_INTERFACE = pageView;
  readonly QIV_DIALOGSMANAGER = dialogManager;
  readonly QIV_MENUSMANAGER = menuManager;
  readonly QIV_WIDGETMANAGER = widgetManager;
  readonly IOTOOLS = IOTOOLS;
  /**
   * The very object that the shell reads: a page that writes to it changes the settings for
   * everyone.
   */
  readonly CONFIG = settings;
  readonly TMP = TMP;
  readonly keys = keys;
  readonly permissions = { getModuleRight, getFeatureRight, getGroupRight };
  readonly KeyboardEventTools = KeyboardEventTools;
  readonly modules = modules;
  readonly moduleInAdmin = moduleInAdmin;
  readonly Node = { create: (markup: Markup) => createNode(asHtml(markup)) };
  readonly UA = { ie: 0 };
  /**
   * Inside this object and the next, Array and Object still mean the language's own, as a class
   * field is reached only through its instance.
   */
  readonly Array = {
    // Works on a copy, so a visitor may remove items from a live list without making the loop skip
    // any.
    each: <Item>(list: ArrayLike<Item>, visit: (item: Item, index: number) => void, receiver?: unknown) =>
      Array.from(list).forEach(visit, receiver),
    // Compares strictly, and answers -1 when the item isn't there.
    indexOf: <Item>(list: ArrayLike<Item>, item: Item) => Array.from(list).indexOf(item),
  };
  readonly Object = {
    // Visits the record's own entries, the value before the key.
    each(record: object, visit: (value: unknown, key: string) => void, receiver?: unknown) {
      for (const [key, value] of Object.entries(record)) visit.call(receiver, value, key);
    },
    keys: Object.keys,
    values: Object.values,
    size: (record: object) => Object.keys(record).length,
  };
  readonly Lang = {
    isUndefined: (value: unknown) => value === undefined,
    // Takes finite numbers: 3 passes, while NaN, Infinity and the string 3 don't.
    isNumber: (value: unknown) => Number.isFinite(value),
    isString: (value: unknown) => typeof value === 'string',
    // A new Owner for each timer, so it hangs on no content's owner; the caller stops it with
    // cancel.
    later: (delay: number, receiver: unknown, run: () => void) => ({
      cancel: new Owner().later(delay, () => run.call(receiver)),
    }),
  };
  /** The tabs of the contexts, where the page makes some. */
  contexts?: object;
  private section?: object;
  private isStarted = false;

  /** A page has one, however often it asks. */
  constructor() {
    // Returning an object replaces the one under construction. The first call stores itself; a
    // later one still sets up its fields, then is dropped in favour of the first, so a field's
    // initial value must have no side effects.
    return (Controller.instance ??= this);
  }

  /**
   * The flag is set before anything else, so a second call can't add the listeners twice.
   */
  init(): void {
    if (this.isStarted) return;
    this.isStarted = true;
    dialogManager.addListenerEvent();
    // Fires when the pointer leaves the whole page, not when it moves between elements.
    document.documentElement.addEventListener('mouseleave', () => menuManager.hideAll());
    followKeys();
    followWindowFocus();
    this.initCookieMonster();
  }

  /**
   * Writes into the shared object, so code that imported it sees the change. It goes one level
   * deep: new perms replace the old ones whole, rights of modules that they don't name included.
   */
  updateConfig(values: Partial<ClassicSettings>): void {
    Object.assign(settings, values);
  }

  setCurrentUserConfig(user: Partial<ClassicUser> & { docPrefs?: ClassicSettings['docPref'] }): void {
    // A field that is missing or null keeps its value, while an empty string overwrites it.
    for (const field of USER_FIELDS) currentUser[field] = String(user[field] ?? currentUser[field]);
    if (user.docPrefs) this.setDocumentPreferences(user.docPrefs);
  }

  /**
   * Merges by key: with a and b set, giving b and c keeps a, replaces b and adds c. The result is
   * a new object, so a reference to the former docPref goes stale.
   */
  setDocumentPreferences(preferences: ClassicSettings['docPref']): void {
    settings.docPref = { ...settings.docPref, ...preferences };
  }

  // The parts of the shell
  getY = () => sandbox;
  /**
   * These are arrow functions that read no receiver, so a page may pass them on detached from Qiv.
   */
  getView = () => pageView;
  getIOTOOLS = () => IOTOOLS;
  getLocalization = () => localization;
  getDialogManager = () => dialogManager;
  getMenuManager = () => menuManager;
  getWidgetManager = () => widgetManager;
  getConfig = () => settings;
  getNLYZ = () => settings.nlyzTab;

  // Labels, nodes, events
  T = T;
  TF = TF;
  /**
   * The word document stands for the document itself; anything else is a selector, searched in the
   * given context.
   */
  one = (selector: string, context?: string) => (selector === 'document' ? document : one(selector, context));
  all = all;
  /**
   * Takes an event, a handler and a target; with the option contextAtach the subscription ends
   * with the content.
   */
  on = subscribe;
  getQivNode = toNode;

  // The user
  setUserId = setterOf('id');
  setUserName = setterOf('name');
  setUserLogin = setterOf('login');
  setUserEmail = setterOf('email');
  setUserAvatar = setterOf('avatar');
  /**
   * Reads the user at each call, so an answer follows later changes by the setters or
   * setCurrentUserConfig.
   */
  getUserId = () => currentUser.id;
  getUserName = () => currentUser.name;
  getUserLogin = () => currentUser.login;
  getUserEmail = () => currentUser.email;
  getUserAvatar = () => currentUser.avatar;
  getModuleRight = getModuleRight;
  getFeatureRight = getFeatureRight;
  getGroupRight = getGroupRight;
  hasRightToPublish = () => getFeatureRight('space_publish');
  isArticlePropertyVisible = isArticlePropertyVisible;

  // The platform
  showDPU = () => isOn(settings.showDPU);
  /**
   * The three questions about the edition compare one setting, so at most one of them is true.
   */
  isCairnel = () => settings.edition === 'cairnel';
  isSP = () => settings.edition === 'sp';
  isQivCloud = () => settings.edition === 'cloud';
  isIE = () => false;
  inVelquorContext = inVelquorContext;

  // Modules
  setCurrentModule = setCurrentModule;
  setCurrentModuleInView = setCurrentModuleInView;
  resolvePublicModule = resolvePublicModule;
  removeClosableBridgedViews = removeClosableBridgedViews;
  removeClosableComponentViews = removeClosableComponentViews;
  getCurrentModule = () => settings.CURRENT_MODULE;
  getCurrentPublicModule = () => settings.publicCurrentModule;
  /** The section in view, through which the server's forms reach its operations. */
  getSection = () => this.section;
  /**
   * Replaces the former section, so operations called through getSection go to the latest one set.
   */
  setSection = (section: object) => void (this.section = section);

  // Services of the whole page
  setCurrentAccount = setCurrentAccount;
  toggleDisplayAccountSelector = toggleDisplayAccountSelector;
  drawTimedMessage = drawTimedMessage;
  switchToFrontEnd = switchToFrontEnd;
  logout = logout;
  qWindow = qWindow;
  /** For other windows: what the front-end remembers here is out of date. */
  noteChange = noteChange;
  /**
   * The opening waits for the code to load, and a failure is shown to the user, as callers get no
   * promise back.
   */
  showPreferences = (...given: Parameters<typeof showPreferences>) =>
    void openLate(loadPreferences(), (preferences) => preferences.showPreferences(...given)).catch(
      tellFailure,
    );
  showUserProfile = showUserProfile;
  showSharepointFoldersTreeView = showSharepointFoldersTreeView;
  showAdvancedRecommendationDialog = showAdvancedRecommendationDialog;

  /** The shell keeps nothing in cookies, so there are none to look after. */
  initCookieMonster(): void {}

  /** Messages lay themselves out by their style. */
  handleMessages(): void {}

  /** A callback of the preferences dialog, which closes once the server has accepted. */
  onSavePreferences(this: unknown, data?: Record<string, string | string[]>): false {
    // Called as a dialog's callback, this is that dialog. Called on Qiv, it isn't a panel, so the
    // dialog is looked up by its id; if that isn't open either, nothing is saved.
    const dialog = this instanceof DialogPanel ? this : dialogManager.getDialogWithId('EditUser');
    if (dialog)
      loadPreferences()
        .then((preferences) => preferences.savePreferences(dialog, data))
        .catch((error: unknown) => dialog.onFailure(error));
    // Answers before the saving is done, so the dialog stays open for now. A failure, of loading
    // the code or of saving, goes to the dialog's own handler.
    return false;
  }

  /**
   * These hold the console's functions as they were when Qiv was made; replacing console.warn
   * later, as a spy does, leaves Qiv.warn unchanged.
   */
  log = console.log;
  dir = console.dir;
  warn = console.warn;
  error = console.error;
}

/**
 * Made while the file loads, so it is the first, and the one that every later new Controller()
 * answers.
 */
export const Qiv = new Controller();
