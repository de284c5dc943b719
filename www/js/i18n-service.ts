import { MobilePersistenceService } from '@/lib/mobile-services/mobile-persistence-service';
import en from './texts/en.json';

export type TextKey = keyof typeof en;

const LANGUAGES = import.meta.glob<typeof en>('./texts/*.json', { eager: true, import: 'default' });

const textsIn = (language: string) => LANGUAGES[`./texts/${language}.json`];

let texts = en;

/** The values that an element can name in "data-text-str". */
const VALUES: Record<string, () => string> = {
  app_name: () => 'Korvane',
  server_url: MobilePersistenceService.getServerUrl,
};

/** The texts of the start page. They come with the app, in the device's language: nobody is signed in yet. */
export const I18nService = {
  async initialize(): Promise<void> {
    const spoken = navigator.languages.map((tag) => tag.split('-')[0]!);
    const language = spoken.find(textsIn) ?? 'en';
    texts = textsIn(language)!;
    document.documentElement.lang = language;
    this.replaceStrings();
  },

  t: (key: TextKey) => texts[key],

  /** Each "%s" takes the next value. */
  tr: (key: TextKey, ...values: (string | number)[]) =>
    texts[key].replace(/%s/g, () => String(values.shift() ?? '')),

  /** Fills what names a key: "data-text" an element's text, "data-label" the name of one that shows an icon. */
  replaceStrings(within: ParentNode = document): void {
    for (const element of within.querySelectorAll<HTMLElement>('[data-text], [data-label]')) {
      const { text, label, textStr = '' } = element.dataset;
      const value = VALUES[textStr]?.() ?? textStr;
      if (text) element.textContent = this.tr(text as TextKey, value);
      if (label) element.ariaLabel = this.tr(label as TextKey, value);
    }
  },
};
