/** The rules of this house that no ready-made linter knows. */
import floors from './floors.js';
import formEditors from './form-editors.js';
import frameworkFields from './framework-fields.js';
import importPaths from './import-paths.js';
import noBlindCasts from './no-blind-casts.js';
import typedLoading from './typed-loading.js';

/**
 * Configuration and disable comments address a rule by plugin name and key, as in
 * `korvane/import-paths`, so a change to either has to be matched there.
 */
export default {
  meta: { name: 'korvane' },
  rules: {
    floors,
    'form-editors': formEditors,
    'framework-fields': frameworkFields,
    'import-paths': importPaths,
    'no-blind-casts': noBlindCasts,
    'typed-loading': typedLoading,
  },
};
