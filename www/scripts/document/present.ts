import { contentOf, restUrl, type Id } from '@/lib/mvc';
import { ask } from '@/lib/server';
import { mayReplace } from '@/ui/core/may-replace';
import { numberOf, OWN_LANGUAGE } from './elements';
import { reloadDocument, returnToArticle } from './list-link';

interface Texts {
  title?: string;
  summary?: string;
  body?: string;
}

interface Present extends Texts {
  url?: string;
  authorComment?: string;
  translations?: Record<string, Texts>;
}

/** A document's texts as the server has them now. Its record is far smaller than the page that shows it. */
export async function readPresent(id: Id, lang = OWN_LANGUAGE): Promise<Present> {
  const record = await ask<Present>(restUrl(`/capitalized-documents/${numberOf(id)}`));
  return lang === OWN_LANGUAGE ? record : { ...record.translations?.[lang] };
}

/**
 * Whether a text may take the place of the one that the server has now, which `read` answers, in whatever markup. If not,
 * the document shows that one once the user has done with his own, which is kept even where its editor has gone.
 */
export async function mayReplaceText(
  id: Id,
  opened: string,
  sent: string,
  read: () => PromiseLike<string | undefined>,
): Promise<boolean> {
  const readContent = async () => {
    const present = await read();
    return present === undefined ? undefined : { text: contentOf(present) };
  };
  const may = await mayReplace({ text: contentOf(opened) }, { text: contentOf(sent) }, readContent, null);
  if (may) return true;
  returnToArticle(id);
  // His editor comes back first: the new document waits for it.
  setTimeout(() => reloadDocument(id));
  return false;
}
