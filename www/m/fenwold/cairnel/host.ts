/** What the catalogue tells the classic page around its frame, and the moves that this page must follow. */
import App from '@/app';
import { Consts, type TypeName } from '@/consts';
// It answers for this window, and has to do so before the answer below takes its place.
import '@/ui/core/input-guard';
import { isInCurrentContext, type FilterInput } from '@/corvex/helpers/source-catalogue';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { leavePage } from '@/lib/navigation/leaving';
import { mainChannel, uiChannel, ventChannel } from '@/message-channels';
import { userCanCreate } from './distant-config';

declare module '@/events' {
  interface EventPayloads {
    [Events.CAIRN_SHOW_SNACKBAR](notice: { message: string; type: 'success' | 'error' }): void;
  }
}

declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    /** The type of the source in the form. */
    sourceTypeKey?: string;
  }
}

type Host = Pick<Window, 'mainChannel' | 'ventChannel' | 'korvaneChannel' | 'uiChannel'>;

export const host = (): Host | undefined => (App.isEmbeddedApp() ? window.parent : undefined);

// The page adds a step to the browser's history for what the user does, and hears nothing of what he does in its frame.
for (const type of ['click', 'keydown'])
  document.addEventListener(type, () => window.frameElement?.dispatchEvent(new Event('change')), true);

/** Whether another of the page's parallel views shows. What is told to the page is heard by that view. */
export const isAside = (): boolean =>
  window.frameElement !== null && !isInCurrentContext(window.frameElement);

// Most ways out of a form lie in the page, so the page asks for those of the frame too. It would ask about the view that
// shows, while only a form that has saved moves on by itself in another.
mainChannel.reply('states:confirmLeaving', (ending) =>
  isAside() ? undefined : host()?.mainChannel.request('states:confirmLeaving', ending),
);

/** Tells the page whether a form holds unsaved input. */
export function noteInput(isUnsaved: boolean): void {
  const name = `formChanged_${App.getEmbeddedAppId()}` as const;
  host()?.korvaneChannel.trigger(name, isUnsaved, window.frameElement);
}

/** Tells the page that what the form holds is being saved. */
export function noteSending(saving: Promise<unknown>): void {
  host()?.korvaneChannel.trigger(`formSent_${App.getEmbeddedAppId()}`, saving, window.frameElement);
}

/** The form is left without a save; unless the user stays, upon the question that its navigation asks. */
export function tellCancel(): void {
  leavePage(() => host()?.ventChannel.trigger(Events.SOURCE_EDIT_CANCEL));
}

/** Whether the page shows the catalogue of another server in the place of this one, or something else altogether. */
export const isPutAway = (): boolean =>
  Boolean(window.frameElement?.matches('.cairnel-menu.hidden *, [hidden]'));

/** A save has failed whose form is gone. The user may have turned to another part of the page. */
export function tellLateFailure(message: string): void {
  (host()?.uiChannel ?? uiChannel).trigger('notice:error', message);
}

const SUBTYPES: Partial<Record<TypeName, FilterInput['subtype']>> = {
  [Consts.TYPE_SOURCE_CATEGORY]: 'category',
  [Consts.TYPE_SOURCE_TYPE]: 'type',
};

/** Has the page's tree and list follow to a state. A form has no node. */
export function tellTree(state: TypeName, key?: Id | null): void {
  if (state === Consts.TYPE_SOURCE_FORM) return;
  const subtype = SUBTYPES[state];
  const move: FilterInput = {
    type: 'mode',
    ...(subtype && { value: key ?? '', subtype, server: App.getEmbeddedAppServerId() ?? 'none' }),
    navigateInCairnelMenu: false,
  };
  leavePage(() => host()?.ventChannel.trigger(Events.SOURCE_TREE_NAVIGATE, move));
}

/** Opens the categories, one of them, or a type. */
export function browse(state: TypeName, key?: Id): void {
  ventChannel.trigger(Events.STATES_NAVIGATE, {
    route: [state],
    ids: key === undefined ? {} : { [state]: key },
  });
  tellTree(state, key);
}

export function refuseCreation(): void {
  ventChannel.trigger(Events.CAIRN_SHOW_SNACKBAR, { type: 'error', message: t('cairnel:cannot-create') });
}

export function openNewSourceForm(sourceTypeKey: string): void {
  if (!userCanCreate()) return refuseCreation();
  ventChannel.trigger(Events.STATES_NAVIGATE, {
    route: [Consts.TYPE_SOURCE_FORM],
    cfg: { sourceTypeKey, useCache: false },
  });
  host()?.ventChannel.trigger(Events.SOURCE_EDIT);
}
