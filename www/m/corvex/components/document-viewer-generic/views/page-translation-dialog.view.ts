import { cleanHtml, html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import MDCDialog, { type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';
import { getTranslationSettings } from '@/corvex/components/document-viewer-generic/translation';

interface TranslationDialogOptions extends MDCDialogOptions {
  title: string;
  body: string;
}

type TranslationElement = new (settings: object, containerId: string) => unknown;

const LANGUAGE_BAR = 'page-translation-languages';
/** The service leaves elements of this class as they are, and gives it to its own. */
const UNTRANSLATED = 'skiptranslate';

const findGlobal = (path: string) =>
  path
    .split('.')
    .reduce<unknown>((owner, name) => (owner as Record<string, unknown> | undefined)?.[name], window);

/** A document that an outside service translates on the page. */
export default class PageTranslationDialog extends MDCDialog<TranslationDialogOptions> {
  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    const { title, body } = this.options;
    return html`<h2 class="mdc-dialog__title ${UNTRANSLATED}">
        ${t('main:document-viewer.translation.title')}
      </h2>
      <div class="mdc-dialog__content page-translation">
        <div id="${LANGUAGE_BAR}"></div>
        <div class="page-translation__text reading">
          <h1>${cleanHtml(title)}</h1>
          ${cleanHtml(body)}
        </div>
      </div>`;
  }

  onAttach() {
    this.on(this.strings.CLOSED_EVENT, restorePage);
    loadTranslator().catch((error: unknown) => {
      console.warn(error);
      const bar = this.el.querySelector(`#${LANGUAGE_BAR}`);
      if (bar) bar.textContent = t('main:document-viewer.translation.no-service');
    });
  }
}

/** Each time that its script arrives, the service calls this. */
window.outsidePageTranslatorInit = () => {
  const Element = findGlobal(getTranslationSettings()?.pageTranslator?.element ?? '') as
    (TranslationElement & { InlineLayout?: { HORIZONTAL?: unknown } }) | undefined;
  if (!Element || !document.getElementById(LANGUAGE_BAR)) return;
  new Element({ pageLanguage: 'auto', layout: Element.InlineLayout?.HORIZONTAL }, LANGUAGE_BAR);
};

function loadTranslator(): Promise<void> {
  return new Promise((resolve, reject) => {
    const src = safeUrl(getTranslationSettings()?.pageTranslator?.script);
    if (!src) {
      reject(new Error('The address of the translation service isn’t configured'));
      return;
    }
    const script = document.createElement('script');
    script.src = src;
    script.onload = () => resolve();
    script.onerror = () => reject(new Error('The translation service doesn’t answer'));
    document.head.append(script);
    script.remove();
  });
}

/** The service's own banner has the link that puts the page back. */
function restorePage(): void {
  for (const banner of document.querySelectorAll<HTMLIFrameElement>(`iframe.${UNTRANSLATED}`)) {
    banner.contentDocument?.querySelector<HTMLElement>('a[class*="close"]')?.click();
  }
}

declare global {
  interface Window {
    /** The outside translation service calls it by this name. */
    outsidePageTranslatorInit(): void;
  }
}
