import { getQivConfigValue } from '@/lib/helpers/helpers-config';

/** The fonts of titles and of texts that go together. A pair is known by its place in the configuration. */
export interface FontPair {
  title: string;
  title_weight?: number | string;
  content: string;
  content_weight?: number | string;
}

export interface SelectedFont {
  title: string;
  content: string;
  id: number;
}

export function configuredFonts(): FontPair[] {
  const pairs = getQivConfigValue('diff', 'newsletter_fonts');
  return Array.isArray(pairs) ? pairs : [];
}

const named = (family: string, weight?: number | string) => (weight ? `${family} ${weight}` : family);

export const describeFont = (pair: FontPair, id: number): SelectedFont => ({
  title: named(pair.title, pair.title_weight),
  content: named(pair.content, pair.content_weight),
  id,
});

declare module '@/lib/server-config' {
  interface ServerConfig {
    'diff.newsletter_fonts': FontPair[];
  }
}
