/*
 * Loads the newsletter skins and looks up single style values in them. The first request goes out
 * as soon as the store is created, and calls of `loadSkins` share its answer until the count of
 * changes moves. Two tables translate the editor's names of sections and fields into parts of a
 * skin's configuration keys.
 */
import { defineStore } from 'pinia';
import { ref, shallowRef } from 'vue';
import { countChanges, parseId, restUrl, type Id } from '@/lib/mvc';
import { askForList } from '@/lib/server';
import type { SkinRecord } from '@/corvex/helpers/newsletter-model';

/** How a skin's keys name the sections of the editor. */
export const sectionNamesAssociation: Record<string, string> = {
  background: 'content_general',
  section: 'content_section_title',
  title: 'header_newsletter_title',
  articleTitle: 'content_articles_title',
  articleContent: 'content_article_content',
  headerSubtitle: 'header_subtitle',
  footerTitle: 'footer_title',
  footerSubtitle: 'footer_subtitle',
  summaryTitle: 'summary_title',
  summaryContent: 'summary_articles',
  summary: 'summary',
  header: 'header',
  body: 'content',
  footer: 'footer',
};

export const fieldNamesAssociation: Record<string, string> = {
  backgroundColor: 'background',
  fontSelector: 'font',
  fontSize: 'size',
  bold: 'bold',
  italic: 'italic',
  textColor: 'color',
  textAlign: 'align',
};

type ServerSkin = Omit<SkinRecord, 'id'> & { '@id': Id; '@type': string };

/**
 * A failure becomes undefined and not an empty list, so that `loadSkins` can tell it from a server
 * without skins.
 */
async function fetchSkins(): Promise<SkinRecord[] | undefined> {
  try {
    const members = await askForList<ServerSkin>(restUrl('/newsletter-skins'));
    return members.map(({ '@id': id, '@type': type, ...skin }) => ({ ...skin, id: parseId(id), type }));
  } catch (failure) {
    console.warn('The skins could not be read', failure);
    return undefined;
  }
}

export const useNewsletterSkinsStore = defineStore('newsletter-skins', () => {
  const skins = shallowRef<SkinRecord[]>([]);
  const isLoading = ref(false);
  // The count is taken as the request goes out, so a save during the wait makes the next call ask
  // again.
  const ask = () => ({ answer: fetchSkins(), changes: countChanges() });
  let asked: ReturnType<typeof ask> | undefined = ask();

  /** An answer holds until anything is saved; a failure doesn't. */
  async function loadSkins(): Promise<void> {
    if (asked?.changes !== countChanges()) asked = ask();
    isLoading.value = true;
    const answer = await asked.answer;
    // After a failure the skins read before stay, and the next call asks anew.
    if (answer) skins.value = answer;
    else asked = undefined;
    isLoading.value = false;
  }

  const getModel = (id: Id) => skins.value.find((skin) => skin.id === id);

  function getConfigurationValue(skin: SkinRecord | undefined, sectionKey: string, fieldKey: string) {
    // Section `title` and field `textColor` give the key `skin_header_newsletter_title_color`.
    // Unknown names and empty values both end as undefined, so callers can fall back with `??`.
    const [section, field] = [sectionNamesAssociation[sectionKey], fieldNamesAssociation[fieldKey]];
    return (section && field && skin?.configuration?.[`skin_${section}_${field}`]) || undefined;
  }

  return { skins, isLoading, loadSkins, getModel, getConfigurationValue };
});
