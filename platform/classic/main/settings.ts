import type { ClassicModule } from '../../core/classic-module';
import { configuration } from '../../config';
import type { User } from '../../data/types';
import { mapSettings } from '../../maps';
import { labelLanguage } from '../pieces/labels';
import { js } from '../pieces/script';
import { THEMES } from './themes';

/** The configuration of the classic screens: what the front-end knows of it, and what only they read. */
export function classicSettings(user: User) {
  const { publishedConfig, GLOBAL } = configuration(user);
  return {
    ...GLOBAL,
    ...publishedConfig.main,
    ...mapSettings(user),
    lang: labelLanguage(user.lang),
    user_id: user.id,
    QIV_FEATURE_OFFICE_EXPORT: true,
    QIV_FEATURE_KM: true,
    QIV_FEATURE_IMPORT_EXPORT_DATA: true,
    QIV_FEATURE_SOCIAL: true,
    QIV_HTML5_CHART: true,
    THEMES,
    QIV_DIFF_TRANSLATE: true,
    SOURCES_MASSIVE_SAVE: true,
    QIV_FEATURE_SHOW_INDEX_MONITORING: true,
    QIV_USE_INDEX_TEST: true,
    showDPU: user.role === 'admin',
    QIV_EXTENSIONS_DIR: 'extensions',
    docPref: { ...publishedConfig.main.docPref, summary_open: true, ...user.preferences.viewer },
    mod: { main: { preferences: { toggle_non_mandatory_fields: true } } },
  };
}

/** The labels of the classic shell as a guest of the front-end. */
export const labelsOf = ({ lang }: User) => `labels.php?lang=${labelLanguage(lang)}`;

export const userRecord = ({ id, login, name, email, avatar }: User) => ({ id, login, name, email, avatar });

export default {
  /** What classic code needs inside the front-end. */
  getconfig: ({ user }) => ({
    jsFiles: [labelsOf(user)],
    js: js`Qiv.updateConfig(${classicSettings(user)});`,
    YUIParam: { user: userRecord(user) },
  }),
} satisfies ClassicModule;
