/**
 * The platform's settings by their dotted paths, as `getConfig` and `getQivConfigValue` read them. Any may be missing.
 * Whoever reads one that isn't here declares it beside that code.
 */
export interface ServerConfig {
  /** How many addresses a newsletter or an import may have. */
  'global.emailLimit': number;
  /** Who came by his company's sign-in for the first time completes his profile first. */
  'global.SSOUser': boolean;
  'global.isNewUser': boolean;
  'global.myLastDashboard': string | number;
  'global.videoDownload': boolean;
  /** The portal's first page has a search of its own. */
  'metasearch.global.homepage': boolean;
  /** The truth of documents has six named levels. */
  'documentViewer.fakeLevelActivated': boolean;
  /** Readers vote on the relevance of documents. */
  'documentViewer.relevanceVoteActivated': boolean;
  /** Recommending a document opens the reader's own mail program. */
  'documentViewer.replaceRecommandWithMailer': boolean;
  'documentViewer.shareOnSocialNetworks': string[];
  'rights.featureCompanies': boolean;
  'rights.featurePennet': boolean;
  'synthesis.default_status': string;
  /** Documents have hashtags; without them, the older tags. */
  'tags.hasHashtags': boolean;
}

export type SettingPath = keyof ServerConfig;

/** What a missing setting means where it isn't false. */
export const settingDefaults = {
  'metasearch.global.homepage': true,
  'global.emailLimit': 1000,
  statusOptions: true,
};

/** What a missing setting means. */
export type SettingDefault<Path> = Path extends keyof typeof settingDefaults
  ? (typeof settingDefaults)[Path]
  : false;
