import { Events } from '@/events';
import { leavePage } from '@/lib/navigation/leaving';
import { korvaneChannel, mainChannel } from '@/message-channels';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { settings } from '@classic/shell/settings';
import type { Module } from './modules/module';
import {
  getModuleAttribut,
  moduleInAdmin,
  modules,
  resolvePublicModule,
  type NavigationRequest,
} from './sections';

declare module '@/message-channels' {
  interface KorvaneNotifications {
    /** The classic page shows something else: the views that were opened over it close. */
    [Events.VIEW_CANCEL](): void;
  }
}

/** Before that it has no texts to name the page with. */
const frontEndStarted = new Promise((resolve) => window.addEventListener('frontEndLoaded', resolve));

export const findModule = (key = ''): Module | undefined => modules[key] ?? moduleInAdmin[key];

/** Shows the place that a request names; one of a module that the user doesn't have is ignored. */
export function setCurrentModule(request: NavigationRequest, initial = false): void {
  // The user's tools leave the page as it is, and so does a command.
  if (request.mod === 'tools' || getModuleAttribut(request)?.isCommand) showModule(request, initial);
  else leavePage(() => showModule(request, initial));
}

function showModule(request: NavigationRequest, initial: boolean): void {
  const { mod, section, sub_section: inner, url } = request;
  if (mod === 'admin')
    return modules.admin?.display({ mod: section, section: inner, ...(url && { url }) }, initial);
  const module = modules[mod ?? ''];
  // The administration draws some pages of its modules itself.
  if (!module) return modules.admin?.display(request, initial);
  module.currentSection = section ?? false;
  module.display(request, initial);
}

/** Closes the front-end's views that were opened for as long as the page stays as it is. */
export function removeClosableBridgedViews(): void {
  korvaneChannel.trigger(Events.VIEW_CANCEL);
}

export function removeClosableComponentViews(): void {
  hub.fire(ClassicEvents.ON_CLOSE_COMPONENT_VIEWS);
}

/** Notes which module the panes show. The one that is left ends its work, but what another context goes on showing stays. */
export function setCurrentModuleInView(key: string, isSetAside = false): void {
  removeClosableBridgedViews();
  removeClosableComponentViews();
  const old = settings.CURRENT_MODULE;
  if (key === old) return;
  settings.CURRENT_MODULE = key;
  settings.publicCurrentModule = resolvePublicModule(key);
  findModule(old)?.removeModule(isSetAside);
  hub.fire(ClassicEvents.ON_MODULE_CHANGED, old, key);
  // The first one comes with a title of the server's, such as that of a document in a window of its own.
  if (old) void frontEndStarted.then(() => mainChannel.trigger('controller:setPageTitle'));
}
