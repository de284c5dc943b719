import { defineStore } from 'pinia';
import { markRaw, type Raw } from 'vue';
import type NewsletterTemplates from '@/corvex/collections/newsletter-templates.coll';
import type Newsletters from '@/corvex/collections/newsletters.coll';
import { configuredFonts, type FontPair } from '@/corvex/helpers/fonts';
import { giveBasket } from '@/corvex/helpers/give-basket';
import {
  contextFor,
  deriveMode,
  isBasketMode,
  modeOfOpener,
  openAs,
  type NewsletterMode,
} from '@/corvex/helpers/newsletter-modes';
import type Basket from '@/corvex/models/basket.model';
import NewsletterTemplate from '@/corvex/models/newsletter-template.model';
import type Newsletter from '@/corvex/models/newsletter.model';
import { violationsOf } from '@/lib/server';
import {
  defaultTemplateId,
  standardLayout,
  type Layout,
  type SkinRecord,
  type StyleValues,
} from '@/corvex/helpers/newsletter-model';
import '@/corvex/stores/basket.store';
import '@/corvex/stores/newsletter-skin.store';
import '@/corvex/stores/newsletter-template.store';
import '@/corvex/stores/newsletter.store';
import { QUIETLY } from '@/lib/quietly';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { t } from '@/lib/i18n';
import { DeepModel, type AnyModel, type Id, type Model, type Opening } from '@/lib/mvc';
import { pinia } from '@/lib/vue';
import { mainChannel } from '@/message-channels';
import { whenChangesEnd } from '@/corvex/stores/store';
import type { FormContext } from '@/ui/form/context';
import store from './store';

type Values = Record<string, unknown>;

interface Selection {
  id?: Id;
  layout?: Layout;
  skin?: { id: Id };
  /** The place of the pair among the configured fonts. */
  font?: number;
}

interface NewsletterData {
  model: DeepModel;
  collection: Newsletters;
  newsletterTemplates: NewsletterTemplates;
  context: FormContext;
  newsletterMode?: NewsletterMode;
  /** The application that has opened the editor. */
  origin?: string;
  skins: SkinRecord[];
}

interface NewsletterSave {
  data: Values;
  /** What the working copy held at the beginning. */
  opening?: Opening;
  testMode?: boolean;
}

interface State {
  templates?: Raw<NewsletterTemplates>;
  skins: SkinRecord[];
  availableFonts: FontPair[];
  showLoading: boolean;
  selectedModel?: Id;
  selectedSkin?: { id: Id };
  selectedFont?: number;
  layoutValues?: Layout;
  inlineChanges?: StyleValues;
  hasInlineChanges: boolean;
  /** The user has chosen another layout, skin or font than the template brought. */
  hasChangesToSaveInModel: boolean;
  /** The working copy; its `originalModel` is what the server has. */
  newsletter?: Raw<DeepModel>;
  /** The working copy as it was at the beginning, or when it was saved last. */
  opened?: Raw<DeepModel>;
  /** The one that the user came from, when he named no newsletter. */
  basket?: Raw<Basket>;
  context?: FormContext;
  collection?: Raw<Newsletters>;
  newsletterMode?: NewsletterMode;
  origin?: string;
  isLoaded: boolean;
  nbArticles?: number;
}

/** Where a newsletter keeps each member of its layout. */
export const LAYOUT_FIELDS: Record<keyof Layout, string> = {
  header: 'presentation.layout_header',
  summary: 'presentation.layout_summary',
  body: 'presentation.layout_body',
  footer: 'presentation.layout_footer',
  displayBackToWebsite: 'presentation.layout_display_back_to_website',
  displayContact: 'presentation.layout_display_contact',
  displayUnsubscribeLink: 'presentation.layout_display_unsubscribe_link',
};

const WHOLE = {
  withBasket: true,
  withArticles: true,
  withOwners: true,
  withTemplateModel: true,
  withRubriques: true,
  withSubscribersList: true,
  useCache: false,
};

const AS_TEST = {
  useCache: false,
  withPreview: true,
  temporaryModel: true,
  limit: 50,
  sendmailOptions: { justRefresh: false, testMode: true },
};

/** A basket that feeds a newsletter opens that one. */
async function fetchNewsletter({ id, basketId }: { id?: Id; basketId?: Id }) {
  // Somebody may have put documents into its basket right before.
  await whenChangesEnd();
  const basket =
    !Number(id) && basketId
      ? await mainChannel.request('store:basket:getItem', { ...QUIETLY, id: basketId, withArticles: true })
      : undefined;
  const request = { id: Number(id) ? id! : (basket?.get('newsletter')?.id ?? ''), ...WHOLE, ...QUIETLY };
  return { basket, fetched: await mainChannel.request('store:newsletter:getItem', request) };
}

/** Its fields are named by dotted paths, which no interface describes. */
const workingCopyOf = (newsletter: AnyModel) => DeepModel.copyOf(newsletter as Model);

function firstValues(skins: SkinRecord[]): Values {
  const presentation = {
    ...getQivConfigValue('diff', 'newsletter_presentation_default'),
  };
  if (!skins.some(({ id }) => String(id) === String(presentation.skin_source)))
    presentation.skin_source = skins[0]?.id;
  return { name: t('korvane:newsletter-wizard.newsletter'), frequency: '0', presentation, programmation: {} };
}

/** What a newsletter doesn't say of its look, its template does. */
function selectionOf(newsletter: DeepModel, template?: NewsletterTemplate): Selection {
  const own = Object.entries(LAYOUT_FIELDS)
    .map(([member, field]) => [member, newsletter.get(field)] as const)
    .filter(([, value]) => value !== undefined && value !== null);
  const font = (newsletter.get('presentation.skin_font') as Id | undefined) ?? template?.get('font')?.id;
  return {
    id: newsletter.get('presentation.template_source') as Id | undefined,
    layout: Object.assign(standardLayout(), template?.get('layout'), Object.fromEntries(own)),
    skin: { id: newsletter.get('presentation.skin_source') as Id },
    font: font === undefined ? undefined : Number(font),
  };
}

/** Of two editors that open in turn, only the later one may fill the state. */
let lastOpening = 0;

/** The newsletter that the one-page editor has open, with all that it can choose from. */
export const useNewslettersAdmin = defineStore('newsletters-admin', {
  state: (): State => ({
    templates: undefined,
    skins: [],
    availableFonts: configuredFonts(),
    showLoading: false,
    selectedModel: undefined,
    selectedSkin: undefined,
    selectedFont: undefined,
    layoutValues: undefined,
    inlineChanges: undefined,
    hasInlineChanges: false,
    hasChangesToSaveInModel: false,
    newsletter: undefined,
    opened: undefined,
    basket: undefined,
    context: undefined,
    collection: undefined,
    newsletterMode: undefined,
    origin: undefined,
    isLoaded: false,
    nbArticles: undefined,
  }),

  getters: {
    savedNewsletter: (state) => state.newsletter?.originalModel as Newsletter | undefined,
  },

  actions: {
    SET_SELECTED({ id, layout, skin, font }: Selection) {
      Object.assign(this, {
        selectedModel: id,
        layoutValues: layout,
        selectedSkin: skin,
        selectedFont: font,
      });
    },

    SET_NEWSLETTER_DATA({
      model,
      collection,
      newsletterTemplates,
      context,
      newsletterMode,
      origin,
      skins,
    }: NewsletterData) {
      this.newsletter = markRaw(model);
      this.opened = markRaw(DeepModel.copyOf(model));
      this.collection = markRaw(collection);
      this.templates = markRaw(newsletterTemplates);
      Object.assign(this, { context: markRaw(context), newsletterMode, origin, skins });
    },

    SET_HAS_CHANGES_TO_SAVE_IN_MODEL(hasChanges: boolean) {
      this.hasChangesToSaveInModel = hasChanges;
    },

    async init(opening: { id?: Id; basketId?: Id; docList?: string; origin?: string }): Promise<void> {
      const { origin } = opening;
      const turn = ++lastOpening;
      this.$reset();
      this.showLoading = true;
      const [{ fetched, basket }, collection, newsletterTemplates, skinList, description] = await Promise.all(
        [
          fetchNewsletter(opening),
          mainChannel.request('store:newsletter:getCollection', QUIETLY),
          mainChannel.request('store:newsletter-template:getCollection', { ...QUIETLY, useCache: false }),
          mainChannel.request('store:newsletter-skin:getCollection', { ...QUIETLY, useCache: false }),
          mainChannel.request('store:newsletter:getContext', QUIETLY),
        ],
      ).finally(() => (this.showLoading = turn !== lastOpening && this.showLoading));
      if (turn !== lastOpening) return;

      const skins = skinList.map((skin) => ({ ...skin.attributes }));
      const model = workingCopyOf(fetched);
      const newsletterMode = deriveMode(fetched, modeOfOpener(opening));
      const articles = fetched.get('basket')?.get('articles');
      if (fetched.isNew()) model.set(firstValues(skins));
      else openAs(model, newsletterMode);
      if (articles && isBasketMode(fetched.get('frequency'), newsletterMode)) model.set({ articles });
      const context = contextFor(newsletterMode, description?.get('@context')['@form'] ?? {});
      this.SET_NEWSLETTER_DATA({
        model,
        collection,
        newsletterTemplates,
        context,
        newsletterMode,
        origin,
        skins,
      });
      this.basket = basket && markRaw(basket);
      if (fetched.isNew()) this.readSelection();
    },

    /** Makes the selection that of the working copy. */
    readSelection() {
      if (!this.newsletter) return;
      const template = this.templates?.get(this.newsletter.get('presentation.template_source') as Id);
      this.SET_SELECTED(selectionOf(this.newsletter, template));
      this.inlineChanges = Object.assign({}, template?.get('inlineChanges')) as StyleValues;
      this.hasInlineChanges = Object.keys(this.inlineChanges).length > 0;
    },

    updateModel({ data }: { data: Values }) {
      if (!this.isLoaded) return;
      for (const [key, value] of Object.entries(data)) {
        if (key === 'basket_name') this.savedNewsletter?.get('basket')?.set({ name: value as string });
        else this.newsletter?.set(key.split('.', 2).join('.'), value);
      }
      this.readSelection();
    },

    /** Takes a template with the look that it brings. */
    selectTemplate(id: Id) {
      const skin = this.templates?.get(id)?.get('skin')?.id;
      const look = ['presentation.skin_font', ...Object.values(LAYOUT_FIELDS)].map(
        (name) => [name, null] as const,
      );
      const data = { ...Object.fromEntries(look), ...(skin && { 'presentation.skin_source': skin }) };
      this.updateModel({ data: { ...data, 'presentation.template_source': id } });
      this.SET_HAS_CHANGES_TO_SAVE_IN_MODEL(false);
    },

    /** Rejects with the server's response. Values that it refuses are left to the caller to show. */
    updateNewsletter({ data, opening, testMode }: NewsletterSave): Promise<void> {
      const copy = this.newsletter!;
      return new Promise((resolve, reject) => {
        void mainChannel.request('store:newsletter:update', {
          // The answer to a test would be written over what was entered.
          model: testMode ? DeepModel.copyOf(copy) : copy,
          collection: this.collection,
          data,
          ...(testMode ? AS_TEST : { opening }),
          success: () => {
            // The sending that follows may be refused, and the user goes on from here.
            if (!testMode && this.newsletter === copy) this.opened = markRaw(DeepModel.copyOf(copy));
            resolve();
          },
          error(_newsletter, response, event) {
            if (violationsOf(response).length > 0) event.preventDefault();
            reject(response);
          },
        });
      });
    },

    /** The basket that the user came from becomes the newsletter's, if there is one. */
    async createBasketFromNewsletter(saved: Newsletter, origin?: Basket): Promise<void> {
      await giveBasket(saved, origin);
    },

    async createTemplate({ values }: { values: Values }): Promise<void> {
      const { newsletter } = this;
      const request = { data: values, model: new NewsletterTemplate(), collection: this.templates };
      const { id } = await mainChannel.request('store:newsletter-template:create', request);
      newsletter?.set('presentation.template_source', id);
      // The user may have gone on to another one.
      if (this.newsletter === newsletter) this.selectedModel = id;
    },

    async editTemplate({ data, model }: { data: Values; model: NewsletterTemplate }): Promise<void> {
      const look = () => JSON.stringify([this.layoutValues, this.selectedSkin, this.selectedFont]);
      const sent = look();
      await mainChannel.request('store:newsletter-template:update', {
        data,
        model,
        collection: this.templates,
      });
      // What was chosen while it was being saved isn't in the template yet.
      if (look() === sent) this.SET_HAS_CHANGES_TO_SAVE_IN_MODEL(false);
    },

    /** A newsletter that had another template keeps it. */
    async deleteTemplate({ id, context }: { id: Id; context?: object }): Promise<void> {
      await mainChannel.request('store:newsletter-template:delete', { id, context });
      if (this.selectedModel !== undefined && String(this.selectedModel) !== String(id)) return;
      this.selectedModel = defaultTemplateId();
      this.newsletter?.set('presentation.template_source', this.selectedModel);
    },

    setLoaded(isLoaded: boolean) {
      this.isLoaded = isLoaded;
    },

    setNbArticles(count?: number) {
      this.nbArticles = count;
    },
  },
});

store.registerModule(useNewslettersAdmin, pinia);

declare module './store' {
  interface StateModules {
    'newsletters-admin': typeof useNewslettersAdmin;
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** How a new newsletter looks. */
    'diff.newsletter_presentation_default': Values;
  }
}
