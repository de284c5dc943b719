import {
  hasHashtags,
  inPresentation,
  languageFields,
  PRESENTATION_FIELDS,
  sendingCode,
  valuesToSave,
} from '@/corvex/helpers/newsletter-modes';
import type { DeepModel } from '@/lib/mvc';

const SELECTION = ['name', 'lastSend', 'query', 'hashtagsQuery', 'docType', 'rubriques'];

const PRESENTATION = [
  ...PRESENTATION_FIELDS,
  ...inPresentation([
    'footer_logo',
    'date_format',
    'skin_font',
    'exportMode',
    'layout_header',
    'layout_summary',
    'layout_body',
    'layout_footer',
    'layout_display_back_to_website',
    'layout_display_contact',
    'layout_display_unsubscribe_link',
    'with_previously_sent_articles',
  ]),
];

/** All of a working copy that decides what its newsletter looks like. */
export function previewPayload(newsletter: DeepModel): Record<string, unknown> {
  const status = newsletter.get('status');
  const configurations = ['template_configuration', 'skin_configuration'].filter((name) =>
    newsletter.get(name),
  );
  return {
    ...valuesToSave(newsletter, [
      ...SELECTION,
      ...(hasHashtags() ? [] : ['tagValues']),
      ...PRESENTATION,
      ...languageFields(),
      ...configurations,
    ]),
    // Tells the server whether to take the basket's articles, also before it is saved.
    frequency: sendingCode(newsletter),
    status: typeof status === 'string' ? [status] : status,
  };
}
