import { createView } from '@classic/bridges/views';
import { isOn, settings } from '@classic/shell/settings';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { Events } from '@/events';
import type { Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { displayedLang, i18nElements, isEditing, isSame, OWN_LANGUAGE, rootOf, setShown } from './elements';
import { savedPreferences } from './preferences';
import { switcherOf } from './view-switcher';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** Documents may have translations. */
    QIV_DIFF_TRANSLATE?: Flag;
  }
}

export interface LanguageChoice {
  id: Id;
  selected: string;
}

/** The language that the user chose last, where the document has it. */
export function getDocumentLangForDisplay(model: CapitalizedDocument): string {
  const wanted = String(savedPreferences().i18n ?? '');
  return Object.hasOwn(model.get('translations') ?? {}, wanted) ? wanted : OWN_LANGUAGE;
}

/** They stay locked until the last of the document's editors has closed. */
export function toggleActiveI18nButtons(id: Id, wanted: boolean): void {
  const state = wanted && !isEditing(id);
  ventChannel.trigger(Events.DOCUMENT_VIEWER_TOGGLE_ACTIVE_I18N, { id, state });
}

/** Answers the language that shows: the document's own where it has nothing in the wanted one. */
export function showLanguage(id: Id, wanted: string): string {
  const hasContent = i18nElements(id, undefined, wanted).some(
    ({ dataset }) => dataset.emptyContent !== 'true',
  );
  const lang = hasContent ? wanted : OWN_LANGUAGE;
  const isRead = switcherOf(id)?.checkStateById(`read${id}`) ?? true;
  const keepsSummary = isEditing(id, 'summary');
  for (const element of i18nElements(id)) {
    const { contentType: type, i18n } = element.dataset;
    if (type === 'summary' && keepsSummary) continue;
    setShown(element, i18n === lang && (isRead || type === 'title' || type === 'summary'));
  }
  rootOf(id)?.setAttribute('data-shown-lang', lang);
  return lang;
}

/** The user has chosen a language. */
export function onI18nToggle(choice: LanguageChoice, id: Id): void {
  if (!isSame(choice.id, id) || switcherOf(id)?.checkStateById(`edit${id}`)) return;
  window.viewerPreferences?.setPref('i18n', showLanguage(id, choice.selected.toLowerCase()));
}

export function createLanguageToggleButtons(model: CapitalizedDocument): void {
  const id = model.id!;
  void createView({
    target: rootOf(id)?.querySelector<HTMLElement>('.viewer_toolbar_langSelector'),
    where: 'replace',
    component: 'i18n-toggle-button',
    regionId: `language_toggle_button_${id}`,
    viewOptions: { model, docId: id, defaultLang: displayedLang(id) },
    onRender(view) {
      toggleActiveI18nButtons(id, true);
      view.on(Events.DOCUMENT_VIEWER_TOGGLE_I18N, (choice: LanguageChoice) => {
        onI18nToggle(choice, id);
        model.set({ lastDisplayedLanguage: shownCode(model) });
      });
    },
  });
}

/** Exports and recommendations take the model's language. */
function shownCode(model: CapitalizedDocument): string {
  const lang = displayedLang(model.id!);
  return lang === OWN_LANGUAGE ? model.get('lang') : lang;
}

/** Nothing is saved here: a document without a translation must not take the user's language from him. */
export function i18nToggle(model: CapitalizedDocument): void {
  const id = model.id!;
  if (!isOn(settings.QIV_DIFF_TRANSLATE) || Object.keys(model.get('translations') ?? {}).length === 0) return;
  if (!isEditing(id)) showLanguage(id, getDocumentLangForDisplay(model));
  model.set({ lastDisplayedLanguage: shownCode(model) });
  createLanguageToggleButtons(model);
}
