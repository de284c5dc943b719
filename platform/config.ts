/*
 * Builds the settings that the front-end gets for one person. The role decides the rights and
 * features, the language picks the labels, and the person's stored preferences are laid over the
 * result as the last step. Rights go out in two shapes, as rightsOf gives them and in the
 * underscored form of classicRights, both made from one value so that they agree. A new object is
 * built at every call, so a changed role or preference shows at the next one.
 */
import { CONTRIBUTION_STATUS } from './domain/contributions';
import { CUSTOM_DAYS } from './domain/saved-searches';
import { asText } from './core/form';
import { spoken, words } from './core/words';
import { blankNewsletter } from './data/newsletters';
import type { User } from './data/types';
import { EMAIL_LIMIT } from './newsletters/checks';
import { NEWSLETTER_FONTS } from './newsletters/look';
import { rightsOf } from './rights';

/**
 * The search filter and the contribution form both offer this list, the filter with "all" in
 * front, so a status added here appears in both.
 */
const STATUSES = ['prepa', 'collect', 'prop', 'validated', 'publie', 'refuse'];
/**
 * 'language concept domain' becomes { language: true, concept: true, domain: true }. Names must be
 * parted by exactly one space, since a second one would add an empty key.
 */
const allOf = (names: string) => Object.fromEntries(names.split(' ').map((name) => [name, true]));

/** The properties that a person's documents show: the basic ones, "|", the advanced ones. */
export const docPropertiesOf = ({ preferences }: User) =>
  asText(preferences.classic?.doc_prop) || 'source,date_article,author|language,truth,relevance';

/**
 * Derived from the function, so a section added there is part of the type at once. Sections that
 * exist solely in somebody's preferences are not in it.
 */
export type PlatformConfig = ReturnType<typeof configuration>;

/** The configuration that the front-end reads by dotted path, with the person's own preferences in it. */
export function configuration(user: User) {
  // `rights` feeds both `userRights` and `perms.modules` below. There classicRights turns a
  // granted `view` into `_view: 1` and a withheld one into `_view: 0`. It is a const declared
  // further down, so `configuration` can't be called while this module is still loading.
  const rights = rightsOf(user.role);
  // The names are taken by position, so the two texts must stay in the order of the variables.
  // Both labels are used twice, for the search and for `orbelle`.
  const [press, patents] = [words('Press', 'Presse'), words('Patents', 'Brevets')].map(
    (text) => text[spoken(user.lang)],
  );
  // Features are the texts '1' and '0', not numbers or booleans. In JavaScript '0' counts as true,
  // so code that reads them has to compare the value and not just test it.
  const demoRight = user.role === 'admin' ? '1' : '0';
  // The same object goes into `rights.userFeatures` and `publishedConfig.main.perms`, so the two
  // can't differ. A reader gets '0' for tags, filters and publishing, and `main_edit_prefs` is '1'
  // for everybody.
  const features = {
    diff_manage_tags: user.role === 'reader' ? '0' : '1',
    diff_manage_filters: user.role === 'reader' ? '0' : '1',
    main_access_demo_features: demoRight,
    main_edit_prefs: '1',
    space_publish: user.role === 'reader' ? '0' : '1',
  };
  // These are the values before preferences are applied. The top-level keys are also the category
  // names by which preferences find their section: what `setPreference` stores under
  // `documentViewer` ends up in the section of that name, so renaming a section cuts it off from
  // stored preferences.
  const sections = {
    global: {
      'app-name': 'Korvane',
      SSOUser: false,
      isNewUser: false,
      emailLimit: EMAIL_LIMIT,
      emailSender: 'watch@korvane.example',
      mobileEnabled: true,
      notif_email: 1,
      notif_push: 1,
      videoDownload: true,
      QivCairnelIsReadonly: false,
    },
    GLOBAL: {
      QIV_HAS_HASHTAGS: true,
      QIV_RELEVANCE: true,
      QIV_FEATURE_TAGS: true,
      QIV_FEATURE_BATTLECARDS: true,
    },
    rights: {
      featureCompanies: true,
      featurePennet: true,
      featurePortal: true,
      canCapitalize: user.role !== 'reader',
      hasAtLeastOneRubEditRight: user.role !== 'reader',
      userRights: rights,
      userFeatures: features,
    },
    metasearch: {
      global: { homepage: true },
      allowedSearchType: { _default: true },
      allowedFilterBank: { _default: true },
      datasources: {
        web: { label: 'Web', type: 'web' },
        press: { label: press, type: 'press' },
        patents: { label: patents, type: 'patents' },
      },
      filters: {
        documents: allOf(
          'status section hashtag source doctype language relevance truth author concept domain filetype scenario',
        ),
        indexed: allOf('language concept domain'),
        entities: allOf('entityType hashtag entityCategory entityCompletenessLevel'),
      },
      sorts: { documents: { default_sort: 'dateArticle', default_direction: 1 }, status: true },
      statusOptions: ['all', ...STATUSES],
      languagesList: {
        Language: {
          label: '',
          options: [
            { value: '', label: '' },
            { value: 'en', label: 'English' },
            { value: 'fr', label: 'Français' },
          ],
        },
      },
      currentSort: {},
    },
    documentViewer: {
      archive_query: { sliderValue: 'oneYear', from: null, to: null, since: null },
      archive_restriction: ['oneDay', 'oneMonth', 'custom', 'sixMonth', 'oneYear', 'all', 'advanced'],
      docTimeRestriction: CUSTOM_DAYS,
      // A document's own address says nothing to whoever skims a list.
      fields: { permalink: [1] },
      defaultHighlight: { searchTerms: true },
      inboxRecommendations: true,
      recommendInMailer: true,
      recommendInQiv: true,
      replaceRecommandWithMailer: false,
      relevanceVoteActivated: true,
      fakeLevelActivated: false,
      shareOnSocialNetworks: ['email', 'linkedin'],
      showEditorOptions: false,
      showExifData: true,
      image_search_tineye: { enabled: true },
      actionPositions: {},
    },
    documentsI18n: {
      I18nMode: 'FULL',
      preferredLanguage: user.lang === 'fr' ? 'fr' : 'en',
      chooseLanguagesBeforeTranslation: false,
      langCouples: [
        { source: 'en', target: 'fr' },
        { source: 'fr', target: 'en' },
      ],
      forceLanguageDetection: false,
    },
    contribute: {
      contributeEntities: true,
      status: { enabled: true, options: STATUSES, default_value: CONTRIBUTION_STATUS },
      default_section: 'select',
    },
    diff: {
      include_subsections: true,
      spreedsheetPivot: true,
      templateVersion: '9_3',
      availableTplsPics: ['qiv-simple', 'qiv-summary', 'modern'],
      newsletter_fonts: NEWSLETTER_FONTS,
      newsletter_presentation_default: blankNewsletter().presentation,
    },
    tags: { hasHashtags: true, specificHashtagsComponents: {} },
    graphs: {
      templatesList: ['korvane', 'silver', 'moonlight'],
      defaultTemplate: 'korvane',
      templateQivName: 'korvane',
    },
    synthesis: { default_status: 'prepa' },
    sharepoint_servers: { main: { basename: 'main', label: 'SharePoint', export: true } },
    orbelle: {
      defaultSource: 'web',
      datasources: { web: { label: 'Web' }, press: { label: press }, patents: { label: patents } },
    },
    publishedConfig: {
      main: {
        QIV_WEB_HTTP_PATH: '/',
        velquor_path: '/m/',
        QIV_MAIN_TITLE: 'Korvane',
        lang: user.lang,
        isDemo: false,
        customNavbarButtons: [],
        perms: { modules: classicRights(rights), features },
        docPref: { doc_prop: docPropertiesOf(user) },
        help_content: { modal: false, url: '' },
      },
      user: {
        id: user.id,
        name: user.name,
        login: user.login,
        email: user.email,
        avatar: user.avatar,
        docPrefs: {},
      },
    },
  };
  // This comes last so that the person's values win over those above. It reaches every section,
  // including the ones worked out from the role.
  return withPreferences(sections, user.preferences);
}

/** The classic screens read the same rights as "_view", "_edit" and so on. */
const classicRights = (rights: ReturnType<typeof rightsOf>) =>
  Object.fromEntries(
    Object.entries(rights).map(([module, granted]) => [
      module,
      Object.fromEntries(Object.entries(granted).map(([right, value]) => [`_${right}`, value ? 1 : 0])),
    ]),
  );

/**
 * Merges one level deep. A preference { documentViewer: { showExifData: false } } changes that one
 * setting and keeps the others. But { documentViewer: { archive_query: { sliderValue: 'oneMonth' }
 * } } replaces the whole `archive_query`, so its `from`, `to` and `since` are gone.
 */
function withPreferences<T extends Record<string, object>>(sections: T, preferences: User['preferences']): T {
  // A category without a section, such as `classic`, spreads undefined, which adds nothing, and
  // becomes a section of its own made of the stored values.
  const entries = Object.entries(preferences).map(([category, values]) => [
    category,
    { ...sections[category], ...values },
  ]);
  // Both spreads make new objects, so neither `sections` nor the stored preferences are changed.
  // With no preferences the sections come out as they went in. The cast keeps the type T, which
  // doesn't show the sections that preferences have added.
  return { ...sections, ...(Object.fromEntries(entries) as Partial<T>) };
}
