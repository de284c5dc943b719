import { getClassicController } from '@/lib/classic';
import { getConfig } from '@/lib/helpers/helpers';

/** What the classic page around calls them: a platform has hashtags, or the older tags. */
export const hashtagsLabel = (): string =>
  getClassicController()?.T(getConfig('GLOBAL.QIV_HAS_HASHTAGS') ? 'bm_hashtags' : 'bm_tags') ?? '';

declare module '@/lib/server-config' {
  interface ServerConfig {
    'GLOBAL.QIV_HAS_HASHTAGS': boolean;
  }
}
